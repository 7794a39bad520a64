/*
 * Turns what happens on the album page into telemetry events. The methods of `PageAlbumStat`
 * gather the parameters and hand them to `report`, some by way of `reportCard` or `reportBanner`,
 * and `report` sends them through one shared tracker. Some events are held back if they have been
 * told already: variables of the module and two fields of the object remember the last family,
 * banner or scroll position. That memory lasts as long as the module, and the two fields are open
 * so that other code can empty them.
 */
import { describeFamily } from '../family/describe_family';
import type { FamilyItem } from '../family/family_item';
import {
  type MessageCenterBaseItem,
  NoticePlace,
  NoticeType,
} from '../interactions/messages/message_center_base_item';
import type { VogMomentCmdItem } from '../moments/engine/moment_command';
import { momentQueue } from '../moments/engine/moment_stores';
import type { FeedItem } from '../moments/feed_item';
import { MomentQueueActiveState, type QueueState, SwitchCode } from '../moments/queue/queue_state';
import { scanState } from '../scan/engine/scan_state';
import { UserTrack, type UserTrackParams } from '../telemetry/user_track';

/** What a tap on the publish button leads to. */
export type PublishGuideType = 'manual' | 'fisttime' | 'addscan';

type Family = FamilyItem | undefined;
type Banner = MessageCenterBaseItem | undefined;
/**
 * Also the names of the tracker's methods, as `report` picks the method by its kind.
 */
type Kind = 'click' | 'expose' | 'custom';

/**
 * Gives the first two parts of each position code, and `report` adds the other two:
 * 'kirn.album.moment3.moment' for the card with index 3.
 */
const spmAlbum = new UserTrack('kirn', { spmb: 'album', pageName: 'page_album' });

/** By the banner's kind of notice. */
const bannerEvents = new Map<number | undefined, { name: string; type?: string }>([
  [NoticeType.earlierMoments, { name: 'earlier_mo', type: 'others' }],
  [NoticeType.inviteRelatives, { name: 'invite' }],
  [NoticeType.uploadSuccess, { name: 'earlier_mo', type: 'mine' }],
]);

/** By the state of the family's backup. Any other is "none". */
const queueStatuses = new Map<QueueState, string>([
  [MomentQueueActiveState.processing, 'upload'],
  [MomentQueueActiveState.waitFailConfirm, 'error'],
  [SwitchCode.mobileNetwork, 'pause'],
  [SwitchCode.noNetwork, 'pause'],
  [SwitchCode.scanning, 'pause'],
]);

// What was told last, since some things count once for each family or visit.
let lastPublishBtnFamilyId: string | undefined;
/**
 * '' once all notices have been read, which differs from any real id, so the same family can count
 * again.
 */
let lastUnreadNoticeFamilyId: string | undefined;
/**
 * Compared as an object, not by its content: an equal banner that was built anew counts as another
 * one.
 */
let lastBanner: Banner;
/**
 * The offset at the first call of a visit. Distances are measured from here and not added up.
 */
let scrollStart = 0;
let hasScrolledScreen = false;

/** How the album's home page is used. */
export const PageAlbumStat = {
  /** Emptied by each new timeline, so that its button counts again. */
  lastEmptyUploadMediaBtnExposeFamilyId: '' as string | undefined,
  /** Emptied at each change of the tab: scrolling counts once for each visit. */
  lastFeedListScrollScreenFamilyId: undefined as string | undefined,

  // Remembers nothing: each call sends an event, so the caller decides when a card counts as seen.
  statFeedCardExpose(index: number, moment: FeedItem, family: Family, uid?: string) {
    report('expose', 'moment_display', [`moment${index}`, 'moment'], {
      self_author: isAuthor(moment, uid),
      mo_id: moment.id,
      ...describeFamily(family),
    });
  },

  /** Nothing unless the moment belongs to another family than the one whose album shows it. */
  statMomentFamilyDiff(index: number, moment: FeedItem, family: Family, uid = '') {
    // Two missing ids are equal and tell nothing, but a missing family and a moment with an id do
    // differ.
    if (moment.familyId === family?.familyId) return;
    report('custom', 'moment_diff', [`moment${index}`, 'moment'], {
      data_source: moment.dataSource ?? '',
      mo_id: moment.id,
      familyid: family?.familyId,
      mfamilyid: moment.familyId,
      zqid: uid,
      mo_zqid: moment.sourceInfo?.id ?? '',
    });
  },

  /** `isMore` says that the tapped tile also counts the medias that aren't shown. */
  statFeedCardMediaClick(
    index: number,
    moment: FeedItem,
    family: Family,
    uid: string | undefined,
    isVideo: boolean,
    isMore: boolean,
  ) {
    // The two flags are independent: a video under the tile that stands for more gives
    // 'photo_more' and 'video'.
    report('click', 'moment_click', [`moment${index}`, 'moment'], {
      self_author: isAuthor(moment, uid),
      click_po: isMore ? 'photo_more' : 'photo',
      photo_type: isVideo ? 'video' : 'pic',
      mo_id: moment.id,
      ...describeFamily(family),
    });
  },

  statFeedCardFooterLike(index: number, moment: FeedItem, family: Family, wasLiked: boolean) {
    const type = wasLiked ? '1' : '0';
    reportCard('like_btn_click', index, 'like', moment, family, { type });
  },

  statFeedCardFooterComment(index: number, moment: FeedItem, family: Family) {
    reportCard('cmt_btn_click', index, 'cmt', moment, family);
  },

  // Shares its place, 'cmt', with the comment button, so only the name of the event tells the two
  // apart.
  statFeedCardCommentDialogSend(index: number, moment: FeedItem, family: Family) {
    reportCard('cmt_publish_click', index, 'cmt', moment, family);
  },

  statFeedCardCommentReply(index: number, moment: FeedItem, family: Family) {
    reportCard('replay_click', index, 'replay', moment, family);
  },

  statFeedCardFooterShare(index: number, moment: FeedItem, family: Family) {
    reportCard('share_click', index, 'share', moment, family);
  },

  statFeedCardMenuEdit(index: number, moment: FeedItem, family: Family) {
    reportCard('edit_click', index, 'edit', moment, family);
  },

  statFeedCardMenuDelete(index: number, moment: FeedItem, family: Family) {
    reportCard('delete_click', index, 'delete', moment, family);
  },

  // Takes the bare id of the family and sends it next to the moment's own, whether or not they
  // differ. A status of 0 is sent as '0' and a missing one as ''.
  statMomentAvatarLongPress(moment: FeedItem, familyId: string | undefined, uid = '') {
    report('custom', 'moment_avatar_longpress', ['moment', 'avatar'], {
      data_source: moment.dataSource ?? '',
      mo_id: moment.id,
      familyid: familyId,
      mfamilyid: moment.familyId,
      status: String(moment.status ?? ''),
      zqid: uid,
      mo_zqid: moment.sourceInfo?.id ?? '',
    });
  },

  /** A timeline was to show a moment that the server has deleted. */
  statUpdateMomentWhenDelete(moment: FeedItem, option: 'insert' | 'update') {
    report('custom', 'moment_update_when_delete', ['moment', 'moment'], {
      data_source: moment.dataSource ?? '',
      mo_id: moment.id,
      mfamilyid: moment.familyId,
      mo_zqid: moment.sourceInfo?.id ?? '',
      option,
    });
  },

  /** Nothing unless a command and the moment that the server has given for it disagree. */
  checkStatHxmCmdFamilyDiff(command: VogMomentCmdItem, moment: FeedItem, uid = '') {
    // Each pair holds the command's value first, then the server's. A value missing on both sides
    // becomes '' twice and so agrees. The keys become the ends of the parameter names, such as
    // `diff_rank`, `cmd_rank` and `feed_rank`.
    const pairs = {
      family: [command.familyId ?? '', moment.familyId ?? ''],
      rank: [command.momentRank ?? '', moment.rank ?? ''],
      moment: [command.momentId ?? '', moment.id ?? ''],
    };
    const params: UserTrackParams = {};
    for (const [name, [said, given]] of Object.entries(pairs)) {
      params[`diff_${name}`] = said === given ? '0' : '1';
    }
    // Has to stand before the values themselves are added: with a rank of '1' among them, a
    // command and a moment that agree would look as if they differed.
    if (!Object.values(params).includes('1')) return;
    for (const [name, [said, given]] of Object.entries(pairs)) {
      params[`cmd_${name}`] = said;
      params[`feed_${name}`] = given;
    }
    report('custom', 'hxm_cmd_feed_diff', ['moment', 'moment'], { ...params, zqid: uid });
  },

  /** To be called whenever the timeline scrolls. */
  checkStatFeedListScrollScreen(family: Family, scrollOffset: number, screenHeight: number) {
    // The first call for a family, or after the field was emptied, only notes where the visit
    // starts. It never tells anything, however far down the timeline already is.
    if (family?.familyId !== PageAlbumStat.lastFeedListScrollScreenFamilyId) {
      PageAlbumStat.lastFeedListScrollScreenFamilyId = family?.familyId;
      scrollStart = scrollOffset;
      hasScrolledScreen = false;
      return;
    }
    // Scrolling up counts like scrolling down. On a screen of 900 the offset must be more than 600
    // away from the start; exactly 600 is not enough.
    if (hasScrolledScreen || Math.abs(scrollOffset - scrollStart) <= (screenHeight * 2) / 3) return;
    hasScrolledScreen = true;
    report('custom', 'album_slide', ['slide', 'slide'], describeFamily(family));
  },

  /** `isPull` says that the request was for the newest moments. */
  statFeedRequestComplete(
    family: Family,
    isAuto: boolean,
    isPull: boolean,
    isSuccess: boolean,
    items: readonly unknown[] | undefined,
  ) {
    // `is_auto` can be '1' only for the newest moments. Older ones send '0' even if `isAuto` is
    // true. A request without items sends a `num` of '0'.
    report('custom', 'album_refresh', ['refresh', 'refresh'], {
      ...describeFamily(family),
      load_type: isPull ? '0' : '1',
      is_auto: isPull && isAuto ? '1' : '0',
      load_sta: isSuccess ? '1' : '0',
      num: String(items?.length ?? 0),
    });
  },

  // The first call for a family settles it, even with `isShown` false: a later call with true
  // stays silent until the field is emptied or another family has come between.
  checkEmptyUploadMediaBtnExpose(family: Family, isShown: boolean) {
    if (family?.familyId === PageAlbumStat.lastEmptyUploadMediaBtnExposeFamilyId) return;
    PageAlbumStat.lastEmptyUploadMediaBtnExposeFamilyId = family?.familyId;
    if (isShown) report('expose', 'blank_btn_display', ['blank', 'blank'], describeFamily(family));
  },

  statEmptyUploadMediaBtnClick(family: Family) {
    report('click', 'blank_btn_click', ['blank', 'blank'], describeFamily(family));
  },

  statEmptyCreateBabyBtnExpose() {
    report('expose', 'newbaby_display', ['newbaby', 'newbaby']);
  },

  statEmptyCreateBabyBtnClick() {
    report('click', 'newbaby_btn_click', ['newbaby', 'newbaby']);
  },

  /** Counts again once all notices have been read. */
  statUnreadNoticeExpose(family: Family, unreadCount: number) {
    // Must come before the check below, which returns at 0. A negative count tells nothing and
    // forgets nothing.
    if (unreadCount === 0) lastUnreadNoticeFamilyId = '';
    if (unreadCount <= 0 || family?.familyId === lastUnreadNoticeFamilyId) return;
    lastUnreadNoticeFamilyId = family?.familyId;
    report('expose', 'social_display', ['notice', 'social'], describeFamily(family));
  },

  statUnreadNoticeClick(family: Family) {
    report('click', 'social_click', ['notice', 'social'], describeFamily(family));
  },

  /** To be called with the banner that now stands above the timeline, or none. */
  statNoticeCenterItemExpose(family: Family, banner: Banner) {
    // Called with the banner that still stands there, it does nothing, so repeated calls do no
    // harm.
    if (banner === lastBanner) return;
    // Stored even if there is none. `reportBanner` then sends nothing, but a banner that comes
    // back later counts again.
    lastBanner = banner;
    reportBanner('expose', family, banner);
  },

  /** A banner has closed, either because the user did what it offers or with its cross. */
  statNoticeCenterItemClick(family: Family, banner: Banner, isUsed: boolean) {
    // Leaves `lastBanner` alone, so a click doesn't make the same banner count as shown once more.
    reportBanner('click', family, banner, { function: isUsed ? '1' : '0' });
  },

  statBabyAvatarClick(family: FamilyItem) {
    const state = momentQueue.currentActiveState(family.familyId ?? '');
    // A running scan goes before whatever the queue says. States without an entry in
    // `queueStatuses` become 'none'.
    report('click', 'babyprofile_click', ['babyprofile', 'babyprofile'], {
      ev_ct: 'babyprofile_click',
      ...describeFamily(family),
      status: scanState.isScanRunning ? 'scan' : (queueStatuses.get(state) ?? 'none'),
    });
  },

  /** To be called whenever the tabs change. `getGuideType` is that of the publish button. */
  async checkPublishBtnFirstExpose(
    family: Family,
    isShown: boolean,
    getGuideType: (family: FamilyItem) => Promise<PublishGuideType>,
  ) {
    // A missing family is remembered as '', which differs from the `undefined` of the start. Going
    // from a family to none and back therefore makes that family count again.
    const familyId = family?.familyId ?? '';
    if (familyId === lastPublishBtnFamilyId) return;
    // Stored before the wait below, so that a second call for the same family returns while the
    // first still waits for the type. It is also stored if the button isn't shown, and then later
    // calls for this family tell nothing either.
    lastPublishBtnFamilyId = familyId;
    if (!family || !isShown) return;
    // Asked only if there is something to tell. If it rejects, so does this method: nothing is
    // sent, and the family stays remembered.
    const type = await getGuideType(family);
    report('expose', 'upload_display', ['upload', 'upload'], { ...describeFamily(family), type });
  },

  statPublishBtnClick(family: Family, type: PublishGuideType, isGuideShown: boolean) {
    report('click', 'upload_click', ['upload', 'upload'], {
      ...describeFamily(family),
      type,
      is_guide: isGuideShown ? '1' : '0',
    });
  },

  // Has the place 'upload_bubble' below 'upload', apart from the button itself, which has 'upload'
  // for both parts.
  statPublishGuideExpose(family: Family, type: PublishGuideType) {
    const params = { ...describeFamily(family), type };
    report('expose', 'upload_bubble_display', ['upload', 'upload_bubble'], params);
  },

  statPublishGuideClick(family: Family, type: PublishGuideType) {
    const params = { ...describeFamily(family), type };
    report('click', 'upload_bubble_click', ['upload', 'upload_bubble'], params);
  },
};

function report(
  kind: Kind,
  name: string,
  [spmc, spmd]: readonly [string, string],
  params?: UserTrackParams,
) {
  // `params` come after the default, so a caller can replace `ev_ct`, as `statBabyAvatarClick`
  // does. Nobody waits for the sending, which keeps the callers synchronous.
  void spmAlbum[kind](name, { ev_ct: 'album', ...params }, { spmc, spmd });
}

function reportCard(
  name: string,
  index: number,
  place: string,
  moment: FeedItem,
  family: Family,
  params?: UserTrackParams,
) {
  // Later entries win: what a caller passes in `params` would replace the id of the moment or the
  // description of the family.
  const all = { mo_id: moment.id, ...describeFamily(family), ...params };
  report('click', name, [`moment${index}`, place], all);
}

function reportBanner(
  kind: 'click' | 'expose',
  family: Family,
  banner: Banner,
  params?: UserTrackParams,
) {
  // Without a banner this is false as well, so one check below covers a missing banner, another
  // place and a kind of notice without an entry.
  const isBanner = banner?.posType === NoticePlace.timeline;
  const event = isBanner && bannerEvents.get(banner.noticeType);
  if (!event) return;
  const { name, type } = event;
  // An 'expose' ends in 'display': an invitation that is shown gives 'invite_display', and a used
  // one 'invite_click'.
  const eventName = `${name}_${kind === 'click' ? 'click' : 'display'}`;
  // `type` is left out, not sent empty, if the kind of notice has none, as with invitations.
  const all = { ...describeFamily(family), ...params, ...(type && { type }) };
  report(kind, eventName, ['notice', name], all);
}

function isAuthor(moment: FeedItem, uid: string | undefined) {
  return uid === moment.sourceInfo?.id ? '1' : '0';
}
