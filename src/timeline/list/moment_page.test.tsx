/*
 * Mounts the whole page in a real browser against a test server, then drives it from outside
 * through notifiers, lifecycle changes and the event bus. Most checks look either at the requests
 * that the server has recorded or at what is on the screen. Each test sets the answer for the
 * moments before it calls open(), because the first request goes out as soon as the page is
 * rendered.
 */
import { useState } from 'react';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { FeedsStoreInstance } from '../../album_state/feeds_store_instance';
import { FamilyModel } from '../../family/family_model';
import { RoleType } from '../../family/role_type';
import { TestServer } from '../../family/test_server';
import { MomentManager } from '../../moments/engine/moment_manager';
import { momentNotifier } from '../../moments/engine/moment_notifier';
import { lifecycle } from '../../platform/lifecycle';
import { scanDetectNotifier } from '../../scan/engine/scan_detect_notifier';
import { ScanOpenHelper } from '../../scan/scan_open_helper';
import { eventBus } from '../../shell/events/event_bus';
import { ULog } from '../../shell/plugins/ulog';
import { TeskTheme } from '../../ui/theme/tesk_theme';
import { MomentPage } from './moment_page';

const path = 'GET /1/vog/moment';
let server: TestServer;

beforeEach(async () => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(ULog, 'i').mockReturnValue();
  vi.spyOn(MomentManager, 'loadAllFamilyData').mockResolvedValue();
  server = new TestServer();
  FeedsStoreInstance.start();
});

/**
 * Makes a family under a fresh random id, so that nothing kept for a family of an earlier test can
 * show up. The families are loaded before the render, because the page stays blank until the store
 * knows its family.
 */
async function open(groupType: string, kids?: readonly object[]) {
  const familyId = crypto.randomUUID();
  const data = [{ family_id: familyId, group_type: groupType, created_by: '7', kids }];
  server.answers['GET /1/vog/families'] = { code: 0, data };
  await FamilyModel.getFamilies({ force: true });
  await render(<Page familyId={familyId} />);
  return familyId;
}

function Page({ familyId }: { familyId: string }) {
  // The element is kept in state and not in a ref object, so that its arrival renders the page
  // again with a real scroller in place of null.
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  return (
    <TeskTheme>
      <main ref={setScroller} style={{ height: 700, overflow: 'auto' }}>
        <MomentPage familyId={familyId} scroller={scroller} />
      </main>
    </TeskTheme>
  );
}

test('moments lie under their days, and are asked for again when that may bring new ones', async () => {
  // Months count from 0, so these are 3 May at 20:00 and 8:00, and 2 May at 23:00: three moments
  // under two days, hence two headings below. Their ranks fall from 9 to 7 along with their times.
  const days = [new Date(2026, 4, 3, 20), new Date(2026, 4, 3, 8), new Date(2026, 4, 2, 23)];
  const items = days.map((day, index) => ({
    id: `${index}`,
    rank: `${9 - index}`,
    content: `Moment ${index}`,
    publish_time: day.getTime(),
  }));
  // A function, so that each answer carries the time at which it was given.
  server.answers[path] = () => ({ code: 0, data: { items, reco_time: Date.now() } });
  const familyId = await open('parent');
  await expect.element(screen.getByText('Moment 2')).toBeInTheDocument();
  expect(screen.getByRole('heading', { level: 2 }).elements()).toHaveLength(2);

  const getRequests = () => server.requests.filter(({ call }) => call === path);
  // Neither another family's request nor a short pause may load the list again, so the count stays
  // at 1.
  momentNotifier.requestList('other');
  lifecycle.change('paused');
  lifecycle.change('resumed');
  expect(getRequests()).toHaveLength(1);
  momentNotifier.requestList(familyId);
  await expect.poll(() => getRequests()).toHaveLength(2);
  // Cards tell who has published them.
  eventBus.emit('EVENT_VOG_INVITATION_ROLE_TYPE_CHANGE', RoleType.of('mother', '妈咪'));
  await expect.poll(() => getRequests()).toHaveLength(3);

  // The clock moves 31 minutes ahead. The same pause and resume that brought no request above now
  // brings the fourth.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 31 * 60_000);
  lifecycle.change('paused');
  lifecycle.change('resumed');
  await expect.poll(() => getRequests()).toHaveLength(4);
  expect(getRequests().map(({ query }) => query.auto)).toEqual(['1', '1', '1', '1']);
});

test('a whole date and the ages have room in the head of a day, however large the text', async () => {
  const { style } = document.documentElement;
  onTestFinished(() => void style.removeProperty('--text-scale'));
  // On 23 November 2024 the child born on 11 May 2018 is 6 and the one born in 2021 is 3. The two
  // ages make the head of the day as wide as the test needs, and '6岁+' finds them.
  const items = [{ id: 'a', publish_time: +new Date(2024, 10, 23) }];
  server.answers[path] = { code: 0, data: { items } };
  const kids = [2018, 2021].map((year) => ({
    kid_id: `${year}`,
    nickname: '小石头',
    borned_date: +new Date(year, 4, 11),
  }));
  await open('parent', kids);
  const day = screen.getByRole('heading', { level: 2 });
  await expect.element(day).toBeInTheDocument();
  const ages = screen.getByText('6岁+');
  // At each scale the day must not rise above the top of the window, and the ages must end before
  // the card begins.
  for (const scale of [1, 1.3, 1.5, 2]) {
    style.setProperty('--text-scale', String(scale));
    const { top } = screen.getByRole('article').element().getBoundingClientRect();
    expect(day.element().getBoundingClientRect().top).toBeGreaterThanOrEqual(0);
    expect(ages.element().getBoundingClientRect().bottom).toBeLessThanOrEqual(top);
  }
});

test('the video in sight still plays after a visit to another app', async () => {
  // The family's id is only made in open(), so the answer takes it from the query of the request
  // it belongs to.
  server.answers[path] = () => {
    const { family_id } = server.requests.at(-1)?.query ?? {};
    const thumbnails = [{ src_file_type: 3 }];
    return { code: 0, data: { items: [{ id: 'v', family_id, thumbnails }] } };
  };
  await open('parent');
  const store = FeedsStoreInstance.getStore();
  await expect.poll(() => store.state.playingItem?.id).toBe('v');
  lifecycle.change('paused');
  lifecycle.change('resumed');
  // Checked at once and without polling: the playing item has to be the same directly after the
  // return.
  expect(store.state.playingItem?.id).toBe('v');
});

test('the moments stay while they are loaded anew, but not when the phone is to forget them', async () => {
  server.answers[path] = { code: 0, data: { items: [{ id: 'a', content: 'Moment' }] } };
  await open('parent');
  const moment = screen.getByText('Moment');
  await expect.element(moment).toBeInTheDocument();
  // This answer never comes, which holds the list in the middle of its reload for the checks that
  // follow.
  server.answers[path] = () => new Promise(() => {});
  momentNotifier.requestCleanData();
  const anew = { rank: '0', include_rank: '1' };
  // Rank 0 with include_rank shows that the list is asked for from its start. Only after this
  // request is it meaningful that the old moment still stands.
  await expect.poll(() => server.requests.at(-1)?.query).toMatchObject(anew);
  expect(moment.query()).not.toBeNull();
  momentNotifier.onCleanCache();
  await expect.element(moment).not.toBeInTheDocument();
});

test.each([
  ['parent', true, '智能备份更多照片'],
  ['parent', false, '备份第一张照片'],
  ['parent', undefined, '备份第一张照片'],
  ['friend', true, ''],
])('an empty album offers a %s, who can scan: %s, "%s"', async (role, canScan, text) => {
  const check = vi.spyOn(ScanOpenHelper, 'canScanMore');
  // Undefined stands for a check that fails. It has to end like a plain no, with the button for a
  // first photo.
  if (canScan === undefined) check.mockRejectedValue(new Error('broken'));
  else check.mockResolvedValue(canScan);
  // canScanMore reports the failed check, and that expected report must not fail the test.
  vi.spyOn(window, 'reportError').mockReturnValue();
  server.answers[path] = { code: 0, data: { items: [] } };
  await open(role);
  // Waits until the empty album is drawn. Without it, the check for no buttons could pass on a
  // page that is still blank.
  await expect.element(screen.getByRole('presentation').first()).toBeInTheDocument();
  if (text) await expect.element(screen.getByRole('button')).toHaveTextContent(text);
  else expect(screen.getByRole('button').elements()).toEqual([]);
});

test('an empty album knows when a scan has found nothing, and speaks of no moments', async () => {
  const check = vi.spyOn(ScanOpenHelper, 'canScanMore').mockResolvedValue(true);
  server.answers[path] = { code: 0, data: { items: [] } };
  const familyId = await open('parent');
  const button = screen.getByRole('button');
  await expect.element(button).toHaveTextContent('智能备份更多照片');
  scanDetectNotifier.onScanDetectStart(familyId);
  // The new answer has to be in place before the finish, because the finish is what makes the page
  // ask again.
  check.mockResolvedValue(false);
  scanDetectNotifier.onScanDetectFinish(true, true);
  // Switches the header's tip on. The list is empty, so the tip must stay hidden all the same.
  eventBus.emit('EVENT_VOG_PLAY_HEADER_ANIMATION');
  await expect.element(button).toHaveTextContent('备份第一张照片');
  expect(screen.getByText('以下内容仅自己可见').query()).toBeNull();
});
