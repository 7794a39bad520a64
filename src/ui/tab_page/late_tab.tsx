import { type ReactNode, useLayoutEffect, useState } from 'react';
import { loadCode } from '../../toolkit/load_code';
import { useSingleRun } from '../../toolkit/use_single_run';
import { ErrorPage } from '../page_states/error_page';
import { Loading } from '../page_states/loading';

/** A tab whose code loads when the tab is first shown. */
export function LateTab({ load }: { load: () => Promise<ReactNode> }) {
  const [tab, setTab] = useState<ReactNode>();
  const [open, isLoading] = useSingleRun(async () => setTab(await loadCode(load)));
  // biome-ignore lint/correctness/useExhaustiveDependencies: the button loads it again
  useLayoutEffect(() => void open(), []);

  if (tab) return tab;
  return isLoading ? <Loading /> : <ErrorPage retryTap={open} />;
}
