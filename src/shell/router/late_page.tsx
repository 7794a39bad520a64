import { type ComponentType, type ReactNode, useState } from 'react';
import { loadCode } from '../../toolkit/load_code';
import { useSingleRun } from '../../toolkit/use_single_run';
import type { RouteParams } from './route_tree';

/** Loads the code of a page, which gets the parameters of its path. Any of them may be missing. */
export type LoadPage = () => Promise<(params: RouteParams) => ReactNode>;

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
  try {
    return await open();
  } catch (error) {
    reportError(error);
    return <MissingPage open={open} ErrorView={ErrorView} />;
  }
}

interface MissingPageProps {
  open: () => Promise<ReactNode>;
  ErrorView: ComponentType<PageErrorProps>;
}

function MissingPage({ open, ErrorView }: MissingPageProps) {
  const [page, setPage] = useState<ReactNode>();
  const [retry, isRetrying] = useSingleRun(async () => setPage(await open()));
  return page ?? <ErrorView retry={retry} isRetrying={isRetrying} />;
}
