import { NavigatorInfoData, type PageInfoData } from './page_info_data';

/** Keeps the stack of containers and pages, so that what is measured can name its page. */
export class PageInfoCenter {
  readonly #containers: NavigatorInfoData[] = [];

  pushPageInfo(page: PageInfoData = { pageName: 'default' }) {
    if (this.#containers.length === 0) this.pushPageNavigator();
    const container = this.#containers.at(-1);
    page.navigatorName = container?.name;
    container?.pageList.push(page);
  }

  popPageInfo() {
    return this.#containers.at(-1)?.pageList.pop();
  }

  removePageInfo(page: PageInfoData) {
    const place = this.#find(page);
    place?.pageList.splice(place.index, 1);
    this.updatePageCount();
  }

  /** Puts a page in the place of another. */
  replacePageInfo(page: PageInfoData, oldPage: PageInfoData) {
    const place = this.#find(oldPage);
    if (!place) return;
    const [{ navigatorName, pageCount } = {}] = place.pageList.splice(place.index, 1, page);
    Object.assign(page, { navigatorName, pageCount });
  }

  pushPageNavigator(container = new NavigatorInfoData()) {
    this.#containers.push(container);
  }

  /** Drops a container with all its pages: the one with that id, or the top one. */
  popPageNavigator(uniqueId = this.#containers.at(-1)?.uniqueId) {
    const index = this.#containers.findLastIndex((container) => container.uniqueId === uniqueId);
    if (index < 0) return;
    this.#containers.splice(index, 1);
    this.updatePageCount();
  }

  getCurPageInfo() {
    return this.#containers.at(-1)?.pageList.at(-1);
  }

  /** The page that lies so many places below the current one, in whichever container. */
  getLastPageInfo(distance: number) {
    return this.#pages.at(-1 - distance);
  }

  getCurPageCount() {
    return this.#pages.length;
  }

  /** Counts anew how many pages lie beneath each. */
  updatePageCount() {
    for (const [index, page] of this.#pages.entries()) page.pageCount = index;
  }

  /** The pages of all containers, from the bottom up. */
  get #pages() {
    return this.#containers.flatMap(({ pageList }) => pageList);
  }

  /** The page may also go from a container that is covered. */
  #find({ uniqueId, pageName }: PageInfoData) {
    const isSame = (page: PageInfoData) => page.uniqueId === uniqueId && page.pageName === pageName;
    for (const { pageList } of this.#containers.toReversed()) {
      const index = pageList.findLastIndex(isSame);
      if (index >= 0) return { pageList, index };
    }
    return undefined;
  }
}

export const pageInfoCenter = new PageInfoCenter();
