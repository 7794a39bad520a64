import { useState } from 'react';
import { SwitchFamilyAction } from '../../album_state/album_actions';
import { addTabId } from '../../album_state/album_tabs';
import { FeedsStoreInstance } from '../../album_state/feeds_store_instance';
import { PageAlbumStat } from '../../album_state/page_album_stat';
import { FloatBtn } from '../../backup/publish/float_btn';
import { getFamily } from '../../family/get_families';
import { appRouter } from '../../shell/router/router';
import { EmptyMoment } from '../../timeline/list/empty_moment';
import { MomentPage } from '../../timeline/list/moment_page';
import { whenOpened } from '../../timeline/list/when_opened';
import { LatestRun } from '../../toolkit/latest_run';
import { loadCode } from '../../toolkit/load_code';
import type { PageController } from '../../toolkit/page_controller';
import { useChanges } from '../../toolkit/use_changes';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { CustomTabIndicator } from '../../ui/widgets/custom_tab_indicator';
import { FeedsKids } from '../kids/feeds_kids';
import { FeedTab } from './feed_tab';
import type { FeedsTabItem, TabType } from './feeds_tab_item';
import styles from './multi_tab_channel.module.css';
import { createViewModelReader } from './multi_tab_view_model';
import { useAlbumTrack } from './use_album_track';

const addKidIcon = { asset: 'assets/add_baby.svg', package: 'scan_detect' };
const addIcon = { asset: 'assets/empty_moment_add.svg', package: 'scan_detect' };

interface MultiTabChannelProps {
  /** Of the tabs below, the first of which is the album. */
  pageController: PageController;
}

/** The album: a tab for each family, and one to create a family for those who are a parent in none. */
export function MultiTabChannel({ pageController }: MultiTabChannelProps) {
  const store = FeedsStoreInstance.getStore();
  const [read] = useState(() => createViewModelReader(store));
  const model = useChanges(store, read);
  const { tabs, tabType, activeTab, showPublishBtn } = model;
  useAlbumTrack(pageController, model);

  return (
    <div className={styles.album}>
      <div className={styles.publish}>
        <FloatBtn
          family={showPublishBtn && activeTab?.type === 'family' ? activeTab.familyItem : undefined}
        />
      </div>
      <FeedTab
        tabType={tabType}
        feedsTabItems={tabs}
        activeId={activeTab?.id}
        indicator={<CustomTabIndicator color="var(--jux-blue)" width={4} top={134} />}
        feedsTabBarBuilder={buildTabBar}
        feedsTabViewBuilder={buildTabView}
        onPositionChange={showTab}
        onTabTap={openFamily}
      />
    </div>
  );
}

function buildTabBar(item: FeedsTabItem, tabType: TabType) {
  if (item.type === 'family') {
    const { familyItem, unreadItem } = item;
    return <FeedsKids tabType={tabType} familyItem={familyItem} unreadItem={unreadItem} />;
  }
  return (
    <div className={styles.add}>
      <span className={styles.disc}>
        <AssetIcon item={addKidIcon} />
      </span>
      {item.title}
    </div>
  );
}

function buildTabView(id: string, scroller: HTMLElement | null) {
  if (id !== addTabId) return <MomentPage familyId={id} scroller={scroller} />;
  const icon = <AssetIcon item={addIcon} color="var(--emphasis80)" />;
  return <EmptyMoment buttonText="创建我的宝贝" buttonIcon={icon} onTap={createFamily} />;
}

function createFamily() {
  void appRouter.navigateTo('/flarn/createFamilyPage', { removeUtil: '/' });
  PageAlbumStat.statEmptyCreateBabyBtnClick();
}

function showTab(id: string) {
  FeedsStoreInstance.getStore().dispatch(new SwitchFamilyAction(id));
}

/** Another tap counts in place of the last one. */
const taps = new LatestRun();

/** A tap on the tab in front opens what waits for its family: finds of a scan, or the backup. */
async function openFamily(id: string) {
  const tap = taps.start();
  const { activeId, familyData } = FeedsStoreInstance.getStore().state;
  const family = getFamily(familyData, id);
  if (id !== activeId || !family) return;
  PageAlbumStat.statBabyAvatarClick(family);
  const { ScanOpenHelper } = await loadCode(() => import('../../scan/scan_open_helper'));
  await whenOpened(family);
  if (!tap.aborted) await ScanOpenHelper.openScanPage(family, { entry: 'profile' });
}
