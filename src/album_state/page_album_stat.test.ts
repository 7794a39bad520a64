/*
 * Checks which telemetry events `PageAlbumStat` sends, by catching them at a test host that stands
 * in for the app's own. The handler puts each event into `events`, which starts empty for each
 * test, and the tests compare that list with what they expect. What `PageAlbumStat` remembers
 * between calls is not reset, so a test that depends on it has to bring about its own starting
 * point. Events arrive some time after the call, which is why the tests poll.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FamilyItem } from '../family/family_item';
import { MessageCenterBaseItem } from '../interactions/messages/message_center_base_item';
import { VogMomentCmdItem } from '../moments/engine/moment_command';
import { momentQueue } from '../moments/engine/moment_stores';
import { FeedItem } from '../moments/feed_item';
import { MomentQueueActiveState, SwitchCode } from '../moments/queue/queue_state';
import { connectTestHost } from '../platform/test_host';
import { scanState } from '../scan/engine/scan_state';
import { PageAlbumStat } from './page_album_stat';

type Params = Record<string, string | undefined>;

/** Each with its name, kind, position codes and parameters. */
let events: [string, string, string, Params][];

beforeEach(() => {
  events = [];
  connectTestHost().handle('zq.flarn.io/userTrack', (_, args) => {
    const { comName, type, params } = args as { comName: string; type: string; params: Params };
    // The joined `spm` is kept and its four parts are dropped, so an expected event names its
    // place just once.
    const { spm = '', spma, spmb, spmc, spmd, ...rest } = params;
    events.push([comName, type, spm, rest]);
  });
});

afterEach(() => {
  // The scan state outlives a test, and a running scan would hide the state of the queue from the
  // next one.
  scanState.isScanRunning = false;
});

const family = FamilyItem.of({ familyId: 'f1', roleType: 'mother' });
const ofFamily = { ev_ct: 'album', familyid: 'f1', kinship: family.statRoleType };
/**
 * Belongs to 'f2', while `family` is 'f1', so that the checks for a difference have something to
 * find.
 */
const moment = FeedItem.fromJson({
  id: 'm1',
  family_id: 'f2',
  status: 0,
  rank: '5',
  source_info: { id: 'u2' },
});

const banner = (noticeType: number, posType = 1001) =>
  MessageCenterBaseItem.of({ posType, noticeType });

/**
 * An event of `undefined` means that the call must tell nothing. In the last case only the
 * families differ, 'f1' and 'f2', so `diff_family` alone is '1', yet all three pairs are sent.
 */
const allTold: [name: string, tell: () => unknown, event: (typeof events)[0] | undefined][] = [
  [
    'a card of another family',
    () => PageAlbumStat.statMomentFamilyDiff(3, moment, family, 'u1'),
    [
      'moment_diff',
      'custom',
      'kirn.album.moment3.moment',
      {
        ev_ct: 'album',
        data_source: '',
        mo_id: 'm1',
        familyid: 'f1',
        mfamilyid: 'f2',
        zqid: 'u1',
        mo_zqid: 'u2',
      },
    ],
  ],
  [
    'the tile that stands for more',
    () => PageAlbumStat.statFeedCardMediaClick(0, moment, family, 'u2', true, true),
    [
      'moment_click',
      'click',
      'kirn.album.moment0.moment',
      {
        ...ofFamily,
        self_author: '1',
        click_po: 'photo_more',
        photo_type: 'video',
        mo_id: 'm1',
      },
    ],
  ],
  [
    'older moments, which no app loads by itself',
    () => PageAlbumStat.statFeedRequestComplete(family, true, false, true, [moment]),
    [
      'album_refresh',
      'custom',
      'kirn.album.refresh.refresh',
      { ...ofFamily, load_type: '1', is_auto: '0', load_sta: '1', num: '1' },
    ],
  ],
  [
    'a banner that is used',
    () => PageAlbumStat.statNoticeCenterItemClick(family, banner(2001), true),
    [
      'earlier_mo_click',
      'click',
      'kirn.album.notice.earlier_mo',
      { ...ofFamily, function: '1', type: 'mine' },
    ],
  ],
  [
    'a banner of an unknown kind',
    () => PageAlbumStat.statNoticeCenterItemExpose(family, banner(1004)),
    undefined,
  ],
  [
    'a command and a moment that agree',
    () =>
      PageAlbumStat.checkStatHxmCmdFamilyDiff(
        VogMomentCmdItem.of({ familyId: 'f2', momentRank: '5', momentId: 'm1' }),
        moment,
      ),
    undefined,
  ],
  [
    'a command for another family',
    () =>
      PageAlbumStat.checkStatHxmCmdFamilyDiff(
        VogMomentCmdItem.of({ familyId: 'f1', momentRank: '5', momentId: 'm1' }),
        moment,
        'u1',
      ),
    [
      'hxm_cmd_feed_diff',
      'custom',
      'kirn.album.moment.moment',
      {
        ev_ct: 'album',
        diff_family: '1',
        diff_rank: '0',
        diff_moment: '0',
        cmd_family: 'f1',
        feed_family: 'f2',
        cmd_rank: '5',
        feed_rank: '5',
        cmd_moment: 'm1',
        feed_moment: 'm1',
        zqid: 'u1',
      },
    ],
  ],
];

test.each(allTold)('%s', async (_name, tell, event) => {
  tell();
  // An event that is sent in any case marks the end. Once it has arrived, whatever `tell` sent is
  // there too, so a call that tells nothing can be checked without waiting for a fixed time. The
  // last line cuts the mark off again.
  PageAlbumStat.statEmptyCreateBabyBtnClick();
  await expect.poll(() => events.at(-1)?.[0]).toBe('newbaby_btn_click');
  expect(events.slice(0, -1)).toEqual(event ? [event] : []);
});

test('what counts once for each family or visit', async () => {
  const scroll = (offset: number) =>
    PageAlbumStat.checkStatFeedListScrollScreen(family, offset, 900);
  // The limit is two thirds of 900, so 600. The visit starts at 100: 640 is only 540 away, 701 is
  // 601 away and counts, and 1600 comes too late to count again.
  for (const offset of [100, 640, 100, 701, 1600]) scroll(offset);
  PageAlbumStat.lastFeedListScrollScreenFamilyId = '';
  // A new visit starts at 1600. 2200 is exactly 600 away, which isn't enough, and 999 is 601 away
  // in the other direction, which counts.
  for (const offset of [1600, 2200, 999]) scroll(offset);
  // 2 is told and 3 is not, as the family is the same. 0 forgets the family, so 1 is told again.
  for (const count of [2, 3, 0, 1]) PageAlbumStat.statUnreadNoticeExpose(family, count);
  const invitation = banner(1003);
  // The same banner twice counts once, but it counts again after a time without any banner.
  for (const shown of [invitation, invitation, undefined, invitation]) {
    PageAlbumStat.statNoticeCenterItemExpose(family, shown);
  }
  const getGuideType = vi.fn(async () => 'addscan' as const);
  // Without a family nothing is told. The first call with one is, and the second finds the same
  // id.
  for (const shown of [undefined, family, family]) {
    await PageAlbumStat.checkPublishBtnFirstExpose(shown, true, getGuideType);
  }
  await expect
    .poll(() => events.map(([name]) => name))
    .toEqual([
      'album_slide',
      'album_slide',
      'social_display',
      'social_display',
      'invite_display',
      'invite_display',
      'upload_display',
    ]);
  expect(events.at(-1)?.[3]).toEqual({ ...ofFamily, type: 'addscan' });
});

test('a tap on the children tells what the phone does for them', async () => {
  const state = vi.spyOn(momentQueue, 'currentActiveState');
  const { processing, waitFailConfirm, finished } = MomentQueueActiveState;
  const { scanning, inBackground } = SwitchCode;
  for (const active of [processing, waitFailConfirm, finished, scanning, inBackground]) {
    state.mockReturnValue(active);
    PageAlbumStat.statBabyAvatarClick(family);
  }
  // The queue still says `inBackground`, which alone gives 'none', but a running scan goes first.
  scanState.isScanRunning = true;
  PageAlbumStat.statBabyAvatarClick(family);
  const statuses = ['upload', 'error', 'none', 'pause', 'none', 'scan'];
  await expect.poll(() => events.map(([, , , { status }]) => status)).toEqual(statuses);
  // This event replaces the `ev_ct` of 'album' that the others carry.
  expect(events[0]?.[3].ev_ct).toBe('babyprofile_click');
});
