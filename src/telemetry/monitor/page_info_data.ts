/** A page of the app, as the performance monitor sees it. Dialogs and sheets count as pages. */
export interface PageInfoData {
  /** Tells pages of the same name apart. */
  readonly uniqueId?: string;
  readonly pageName?: string;
  /** The name of the container that the page was opened in. */
  navigatorName?: string;
  /** How many pages lay beneath it. */
  pageCount?: number;
}

/** Ends the name of a dialog or sheet, after that of the page it lies on. */
export const popupSuffix = '/_/Popup';

/** A page container of the host, with its pages from the bottom up. */
export class NavigatorInfoData {
  readonly pageList: PageInfoData[] = [];

  constructor(
    readonly name = 'default',
    readonly uniqueId?: string,
  ) {}
}
