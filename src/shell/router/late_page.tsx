import {
  type ComponentType,
  type ReactNode,
  useEffectEvent,
  useLayoutEffect,
  useState,
} from 'react';
import { loadCode } from '../../toolkit/load_code';
import { useSingleRun } from '../../toolkit/use_single_run';
import type { RouteParams } from './route_tree';

/** Loads the code of a page, which gets the parameters of its path. Any of them may be missing. */
export type LoadPage<Params = RouteParams> = () => Promise<(params: Params) => ReactNode>;

/** For the view that stands for a page whose code can't be loaded. */
export interface PageErrorProps {
  retry: () => void;
  isRetrying: boolean;
}

/** Gives a page once its code is there, or else a view that can load it later. */
export async function openLatePage(
  load: LoadPage,
  params: RouteParams,
  ErrorView: ComponentType<PageErrorProps>,
) {
  const open = async () => {
    const Page = await loadCode(load);
    return <Page {...params} />;
  };
  const first = open();
  const isSlow = new Promise<undefined>((resolve) => setTimeout(resolve, longestWait));
  try {
    const page = await Promise.race([first, isSlow]);
    return page ?? <MissingPage first={first} open={open} ErrorView={ErrorView} />;
  } catch (error) {
    reportError(error);
    return <MissingPage open={open} ErrorView={ErrorView} />;
  }
}

/** How long a tap may show nothing, in milliseconds. Then the user sees that the page is loading. */
const longestWait = 1000;

interface MissingPageProps {
  /** Still on its way. */
  first?: Promise<ReactNode>;
  open: () => Promise<ReactNode>;
  ErrorView: ComponentType<PageErrorProps>;
}

function MissingPage({ first, open, ErrorView }: MissingPageProps) {
  const [page, setPage] = useState<ReactNode>();
  const [load, isLoading] = useSingleRun(async (coming: Promise<ReactNode>) =>
    setPage(await coming),
  );
  const waitForFirst = useEffectEvent(() => first && load(first));
  useLayoutEffect(() => void waitForFirst(), []);
  return page ?? <ErrorView retry={() => load(open())} isRetrying={isLoading} />;
}
