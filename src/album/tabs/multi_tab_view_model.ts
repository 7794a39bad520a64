import type { MomentFeedsState } from '../../album_state/album_state';
import { addTabId, getTabIds } from '../../album_state/album_tabs';
import type { FamilyItem } from '../../family/family_item';
import { getFamilies, getFamily } from '../../family/get_families';
import { encodeJson } from '../../platform/encode_json';
import type { Store } from '../../toolkit/store';
import type { FeedsTabItem, TabType } from './feeds_tab_item';

/** What the album's tabs show of its store. */
export interface MultiTabViewModel {
  readonly tabs: readonly FeedsTabItem[];
  readonly tabType: TabType;
  /** The tab in front. */
  readonly activeTab: FeedsTabItem | undefined;
  readonly showPublishBtn: boolean;
}

function buildViewModel(state: MomentFeedsState): MultiTabViewModel {
  const { familyData, familyFlowUnreadMsg, activeId } = state;
  const families = getFamilies(familyData);
  const tabs = getTabIds(familyData).flatMap((id): FeedsTabItem | [] => {
    if (id === addTabId) return { type: 'add', id, title: '我的宝贝' };
    const familyItem = getFamily(familyData, id);
    if (!familyItem) return [];
    const unreadItem = familyFlowUnreadMsg.get(id);
    return { type: 'family', id, title: familyItem.kidsName, familyItem, unreadItem };
  });
  const activeTab = tabs.find(({ id }) => id === activeId);
  return {
    tabs,
    tabType: getTabType(families, familyData?.getMaxGroupType()),
    activeTab,
    showPublishBtn: activeTab?.type === 'family' && checkShowPublishBtn(activeTab.familyItem),
  };
}

function getTabType(families: readonly FamilyItem[], role: { level: number } | undefined): TabType {
  const [family, ...others] = families;
  const isSingle = others.length === 0 && family?.kids?.length === 1;
  return isSingle && role && isPublisher(role) ? 'Big' : 'Normal';
}

function checkShowPublishBtn(family: FamilyItem) {
  return isPublisher(family.getRoleType());
}

/** Parents and grandparents, who are above the other relatives. */
function isPublisher({ level }: { level: number }) {
  return level > 1;
}

/** Gives the same view model until something that it shows has changed. */
export function createViewModelReader(store: Store<MomentFeedsState>) {
  let state: MomentFeedsState | undefined;
  let model = buildViewModel(store.state);
  return () => {
    const last = state;
    state = store.state;
    const isSame =
      last &&
      last.familyData === state.familyData &&
      last.familyFlowUnreadMsg === state.familyFlowUnreadMsg &&
      last.activeId === state.activeId;
    if (isSame) return model;
    const next = buildViewModel(state);
    if (encodeJson(next) !== encodeJson(model)) model = next;
    return model;
  };
}
