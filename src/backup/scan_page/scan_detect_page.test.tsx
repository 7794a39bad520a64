import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { FamilyItem, KidItem } from '../../family/family_item';
import { DateItem } from '../../moments/media/date_item';
import { buildMoment, buildPhoto } from '../../moments/stores/test_moments';
import { scanDetectNotifier } from '../../scan/engine/scan_detect_notifier';
import { ScanFlowModel } from '../../scan/engine/scan_flow_model';
import { TestGallery } from '../../scan/engine/test_gallery';
import { ScanDetectStats } from '../../scan/stats/scan_detect_stats';
import { eventBus } from '../../shell/events/event_bus';
import { appNavigator } from '../../toolkit/navigator/app_navigator';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { openFirstScanPage } from './open_first_scan_page';
import { ScanDetectPage } from './scan_detect_page';

/** What the album and the statistics are told. */
let told: string[];

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  new TestGallery();
  told = [];
  for (const event of ['INIT', 'PLAY'] as const) {
    const hear = () => told.push(event);
    onTestFinished(eventBus.on(`EVENT_VOG_${event}_HEADER_ANIMATION`, hear));
  }
  vi.spyOn(ScanDetectStats, 'scan10s').mockImplementation(async (auto) => {
    told.push(auto ? 'by itself' : 'by hand');
  });
});

const getPages = () => appNavigator.layers.flatMap(({ isOpen, name }) => (isOpen ? [name] : []));
const scanPage = '/flarn/scanDetectPage';
const finish = (isEmpty: boolean) => scanDetectNotifier.onScanDetectFinish(false, isEmpty);

async function openPage() {
  await showTestPage(() => 'Album');
  openFirstScanPage(FamilyItem.of({ familyId: '1', kids: [KidItem.of({})] }), 1);
  await expect.element(screen.getByText('0%')).toBeVisible();
}

test.each([
  ['the button', () => screen.getByRole('button', { name: '收起' }).click(), ['by hand']],
  ['the back key', () => appNavigator.back(), []],
  ['the end of the scan', () => finish(false), []],
])('the page goes into the album by %s, and leaves what lies above it', async (_way, go, stat) => {
  await openPage();
  await go();
  appNavigator.push({ name: 'from a link', view: () => 'Link' });
  finish(false);
  await expect.poll(getPages).toEqual(['/', 'from a link']);
  expect(told.toSorted()).toEqual([...stat, 'INIT', 'PLAY'].toSorted());
});

test('after ten seconds the page goes by itself, once', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  await openPage();
  vi.advanceTimersByTime(9900);
  expect(told).toEqual([]);
  vi.advanceTimersByTime(200);
  await expect.poll(getPages).toEqual(['/']);
  expect(told).toEqual(['INIT', 'PLAY', 'by itself']);
});

test('who has started a scan by hand sees its finds until they leave', async () => {
  const familyId = crypto.randomUUID();
  await showTestPage(() => 'Toolbox');
  const view = () => <ScanDetectPage exitType="manual" />;
  appNavigator.push({ name: scanPage, view });
  scanDetectNotifier.onScanDetectStart(familyId);
  const days = [3, 2, 1].map((day) => {
    const time = Date.UTC(2020, 0, day);
    return new DateItem(time, [buildMoment(familyId, `${day}`, [buildPhoto(`/${day}`)])]);
  });
  for (const [index, { moments }] of days.entries()) {
    for (const moment of moments) {
      scanDetectNotifier.onMomentItemReady(moment);
      await ScanFlowModel.insertMoment(familyId, moment, days.slice(0, index + 1));
    }
  }
  await expect.element(screen.getByText('2020年1月1日')).toBeInViewport();
  finish(false);
  await new Promise((resolve) => setTimeout(resolve, 1200));
  expect(getPages()).toEqual(['/', scanPage]);
  finish(true);
  await expect.poll(getPages).toEqual(['/']);
  // The statistics may still hear of pages that other tests have closed.
  expect(told).not.toContain('PLAY');
});
