import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { FamilyItem, KidItem } from '../../family/family_item';
import { momentNotifier } from '../../moments/engine/moment_notifier';
import { MediaItem } from '../../moments/media/media_item';
import {
  MomentQueueActiveState,
  type QueueState,
  SwitchCode,
} from '../../moments/queue/queue_state';
import { afterFrame } from '../../platform/after_frame';
import { scanDetectNotifier } from '../../scan/engine/scan_detect_notifier';
import { scanState } from '../../scan/engine/scan_state';
import { ScanOpenHelper } from '../../scan/scan_open_helper';
import { eventBus } from '../../shell/events/event_bus';
import { FeedsKids } from './feeds_kids';

const family = FamilyItem.of({
  familyId: 'own',
  kids: ['果果', '核桃'].map((nickname) => KidItem.of({ kidId: nickname, nickname })),
});

/** The families whose finds wait for the user. */
let pending: Set<string | undefined>;

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  pending = new Set();
  vi.spyOn(ScanOpenHelper, 'hasPendingScanResult').mockImplementation(
    async ({ familyId }) => pending.has(familyId) && !scanState.isScanRunning,
  );
  return () => {
    scanState.isScanRunning = false;
  };
});

const show = () =>
  render(<FeedsKids tabType="Normal" familyItem={family} unreadItem={undefined} />);

/** What the last avatar tells. */
const getBadge = () =>
  screen
    .getByRole('img')
    .elements()
    .map((image) => image.getAttribute('aria-label') ?? image.getAttribute('alt'))
    .join();

function scan(familyId: string, progress: number) {
  scanState.isScanRunning = true;
  scanDetectNotifier.onScanDetectStart(familyId);
  scanDetectNotifier.onItemDetectFinish(new MediaItem(), progress);
}

function endScan(persistMode: boolean, isEmpty = false) {
  scanState.isScanRunning = false;
  scanDetectNotifier.onScanDetectFinish(persistMode, isEmpty);
}

const { processing, waitFailConfirm, finished } = MomentQueueActiveState;
const { noNetwork } = SwitchCode;
const setQueue = (state: QueueState, familyId = 'own') =>
  momentNotifier.onMomentQueueState(familyId, state);

test.each<[string, string, () => void]>([
  ['its scan', '正在扫描照片 37%', () => scan('own', 37)],
  ['no scan of another family', '', () => scan('other', 37)],
  ['its backup during such a scan', '正在备份', () => [scan('other', 37), setQueue(processing)]],
  ['no backup of another family', '', () => setQueue(processing, 'other')],
  ['a failure', '备份失败', () => setQueue(waitFailConfirm)],
  ['a backup without network', '备份已暂停', () => setQueue(noNetwork)],
  [
    'finds before a failure',
    '扫描结果待确认',
    () => [setQueue(waitFailConfirm), scan('own', 9), endScan(true)],
  ],
  ['no finds where there are none', '', () => [scan('own', 9), endScan(true, true)]],
  [
    'the way from scan to backup',
    '正在备份',
    () => [setQueue(finished), scan('own', 100), endScan(false)],
  ],
  ['nothing once all is done', '', () => [scan('own', 100), endScan(false), setQueue(finished)]],
])('the badge shows %s', async (_, badge, happen) => {
  await show();
  happen();
  await afterFrame();
  await expect.poll(getBadge).toBe(badge);
});

test('finds stay marked until they themselves are handled', async () => {
  pending.add('own');
  await show();
  await expect.poll(getBadge).toBe('扫描结果待确认');

  // Another family's are, while a third one is scanned for: until that ends, none are told of.
  scan('other', 37);
  eventBus.emit('SDM_EVENT_SCAN_RESULT_HANDLED');
  await expect.poll(getBadge).toBe('');
  endScan(false);
  await expect.poll(getBadge).toBe('扫描结果待确认');

  pending.clear();
  eventBus.emit('SDM_EVENT_SCAN_RESULT_HANDLED');
  await expect.poll(getBadge).toBe('');
});

test('names of three letters are whole, however large the text', async () => {
  const kids = ['小禾苗', '豆豆豆'].map((nickname) => KidItem.of({ kidId: nickname, nickname }));
  const { container } = await render(
    <FeedsKids tabType="Normal" familyItem={FamilyItem.of({ kids })} unreadItem={undefined} />,
  );
  container.style.setProperty('--text-scale', '1.3');
  for (const { nickname = '' } of kids) {
    const name = screen.getByText(nickname).element();
    expect(name.scrollWidth).toBe(name.clientWidth);
  }
});
