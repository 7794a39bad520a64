import { type ComponentType, useLayoutEffect } from 'react';
import { loadCode } from '../../toolkit/load_code';
import type { PageController } from '../../toolkit/page_controller';
import { useSingleRun } from '../../toolkit/use_single_run';
import { ErrorPage } from '../page_states/error_page';
import { Loading } from '../page_states/loading';

interface TabProps {
  /** Of the tabs below, one of which is this one. */
  pageController: PageController;
}

/** The code of a tab, which loads when the tab is first shown, if nobody has loaded it before. */
export class TabCode {
  #view: ComponentType<TabProps> | undefined;

  constructor(private readonly importView: () => Promise<ComponentType<TabProps>>) {}

  get view() {
    return this.#view;
  }

  readonly load = async () => {
    this.#view ??= await loadCode(this.importView);
  };
}

export function LateTab({ code, pageController }: TabProps & { code: TabCode }) {
  const [open, isLoading] = useSingleRun(code.load);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the button loads it again
  useLayoutEffect(() => void open(), []);

  if (code.view) return <code.view pageController={pageController} />;
  return isLoading ? <Loading /> : <ErrorPage retryTap={open} />;
}
