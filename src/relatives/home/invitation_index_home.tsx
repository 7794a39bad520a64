/*
 * Frames one family's relatives with a header, a sheet for switching families, a menu and pull to
 * refresh. The family itself lives in the store: choosing or refreshing only asks the store to
 * load, and the result comes back as a new info. The scroll position goes straight to a CSS
 * variable on the header, past React's state. Whether this page is the one in front decides both
 * the page tracking and who handles the back key.
 */
import { useRef, useState } from 'react';
import type { FamilyItem } from '../../family/family_item';
import { concatKidsNick } from '../../family/kids_names';
import { eventBus } from '../../shell/events/event_bus';
import { TabUserTrackWidget } from '../../telemetry/page_track/tab_user_track_widget';
import { useBackGuard } from '../../toolkit/navigator/use_back_guard';
import type { PageController } from '../../toolkit/page_controller';
import { PullToRefresh } from '../../toolkit/pull_to_refresh/pull_to_refresh';
import { RefreshController } from '../../toolkit/pull_to_refresh/refresh_controller';
import type { RefreshHeader } from '../../toolkit/pull_to_refresh/refresh_header';
import { useChanges } from '../../toolkit/use_changes';
import { assetUrl } from '../../ui/asset_url';
import { BottomSheetModal } from '../../ui/dialog/bottom_sheet_modal';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { VogLoadingButton } from '../../ui/page_states/vog_loading';
import { Toast } from '../../ui/toast/toast';
import { ArrowTitle } from './arrow_title';
import { buildMenu } from './build_menu';
import { InvitationEdit } from './invitation_edit';
import styles from './invitation_index_home.module.css';
import type { InvitationInfo } from './invitation_info';
import { InvitationNoPermission } from './invitation_no_permission';
import type { InvitationStore } from './invitation_store';

const moreIcon = { asset: 'assets/more.svg', package: 'vog_invitation' };

const refreshHeader: RefreshHeader = {
  height: 60,
  completeDuration: 600,
  // The spinner exists only while a refresh is under way or being pulled, not in an idle header.
  build: (status) => (
    <div className={styles.refresh}>{status !== 'idle' && <VogLoadingButton />}</div>
  ),
};

/** How far the page is scrolled when the header above it is opaque. */
const coverDistance = 48;

interface InvitationIndexHomeProps {
  store: InvitationStore;
  info: InvitationInfo;
  /** The relatives are its second page. */
  pageController: PageController;
}

/** One family's relatives, with the way to the user's other families. */
export function InvitationIndexHome({ store, info, pageController }: InvitationIndexHomeProps) {
  const { families, family, hasInvitePermission } = info;
  // State rather than a ref, because PullToRefresh takes the element as a prop and needs a render
  // once it is mounted.
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  const header = useRef<HTMLElement>(null);
  // The initializer runs once, so the same controller serves the page for as long as it is
  // mounted.
  const [controller] = useState(() => new RefreshController());
  const [isSheetOpen, setSheetOpen] = useState(false);
  const isActive = useChanges(pageController, () => pageController.page === 1);

  // Without an argument it flips the sheet. A call that changes nothing returns early, so the
  // event goes out only when the visibility really changes, even though showMenu asks for closing
  // each time.
  const toggleSheet = (isOpen = !isSheetOpen) => {
    if (isOpen === isSheetOpen) return;
    setSheetOpen(isOpen);
    eventBus.emit('EVENT_VOG_INVITATION_TITLE_SHEET_VISIBILITY_CHANGE', isOpen);
  };

  // Returning false keeps the back key here, used up by closing the sheet. Returning true lets it
  // go on, also when the sheet is open but another page is in front.
  useBackGuard(() => {
    const isCovered = isActive && isSheetOpen;
    if (isCovered) toggleSheet(false);
    return !isCovered;
  });

  const showFamily = async (familyId?: string) => {
    // The store gives true for a load that a later one has overtaken, so switching quickly from
    // one family to another shows no error for the first.
    if (!(await store.load(familyId))) Toast.show('网络异常，请重试');
  };

  const refresh = async () => {
    await showFamily(family.familyId);
    // Reached after a failed load too, since the store reports failure as false instead of
    // throwing. Otherwise the refresh header would stay open.
    controller.refreshCompleted();
  };

  const coverPage = () => {
    // With 48 as the distance, a scrollTop of 12 gives 0.25 and so 25%, while 96 is held at 100%.
    // A negative scrollTop, as in an elastic overscroll, counts as 0.
    const cover = Math.min(Math.max((scroller?.scrollTop ?? 0) / coverDistance, 0), 1);
    header.current?.style.setProperty('--cover', `${cover * 100}%`);
  };

  const showMenu = () => {
    // The sheet goes first, so that it and the menu aren't open together.
    toggleSheet(false);
    BottomSheetModal.showMenu(buildMenu(info));
  };

  return (
    <TabUserTrackWidget isActive={isActive} delegate={describe(family, hasInvitePermission)}>
      <div className={styles.page}>
        <div ref={setScroller} className={styles.scroller} onScroll={coverPage}>
          <PullToRefresh
            controller={controller}
            scroller={scroller}
            header={refreshHeader}
            enablePullUp={false}
            onRefresh={refresh}
          >
            <img
              className={styles.picture}
              src={assetUrl('assets/invite_header_bg.png', 'vog_invitation')}
              alt=""
            />
            {hasInvitePermission ? (
              <InvitationEdit info={info} />
            ) : (
              <InvitationNoPermission info={info} />
            )}
          </PullToRefresh>
        </div>
        {isSheetOpen && (
          <>
            <button
              type="button"
              className={styles.shadow}
              aria-label="关闭"
              onClick={() => toggleSheet(false)}
            />
            <ul className={styles.sheet}>
              {families.map((item) => (
                <li key={item.familyId}>
                  <button
                    type="button"
                    className={styles.family}
                    aria-current={item === family}
                    onClick={() => {
                      // The sheet closes at once, but the old family stays in front until the new
                      // one has loaded.
                      toggleSheet(false);
                      void showFamily(item.familyId);
                    }}
                  >
                    {concatKidsNick(item.kids)}
                  </button>
                </li>
              ))}
            </ul>
          </>
        )}
        <header ref={header} className={styles.header}>
          <button
            type="button"
            className={styles.title}
            aria-expanded={isSheetOpen}
            onClick={() => toggleSheet()}
          >
            <ArrowTitle title={`${concatKidsNick(family.kids)}亲友团`} isOpen={isSheetOpen} />
          </button>
          <button
            type="button"
            className={styles.more}
            aria-label="更多"
            onClick={({ currentTarget }) => {
              // Grows the button from nothing to full size in 300 ms, on the element itself and
              // without a render.
              currentTarget.animate({ scale: [0, 1] }, 300);
              showMenu();
            }}
          >
            <AssetIcon item={moreIcon} />
          </button>
        </header>
      </div>
    </TabUserTrackWidget>
  );
}

/**
 * Gives the tracking its page description. The access flag travels as the text "true" or "false",
 * and is "false" for friends.
 */
function describe({ familyId, statRoleType }: FamilyItem, access: boolean) {
  const params = {
    access: String(access),
    familyid: familyId,
    ev_ct: 'relatives',
    kinship: statRoleType,
  };
  return { spmBPoint: 'relatives', pageName: 'page_relatives', params };
}
