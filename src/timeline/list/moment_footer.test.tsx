/*
 * Renders the footers of two families side by side and drives them through the scan and upload
 * notifiers, with no real scan. The test follows one button through its texts until it disappears.
 * The order of the steps matters: the flags are set before each notifier call, because the footer
 * reads them when it is notified.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { FeedsStoreInstance } from '../../album_state/feeds_store_instance';
import { FamilyModel } from '../../family/family_model';
import { TestServer } from '../../family/test_server';
import { MomentManager } from '../../moments/engine/moment_manager';
import { UploadSwitchConfig } from '../../moments/upload/upload_switch_config';
import { scanDetectNotifier } from '../../scan/engine/scan_detect_notifier';
import { scanState } from '../../scan/engine/scan_state';
import { scanTimes } from '../../scan/engine/scan_times';
import { MomentFooter } from './moment_footer';

/**
 * In seconds, as the scan times are. The server's borned_date is in milliseconds, hence the factor
 * of 1000 below.
 */
const birth = 1_600_000_000;

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(MomentManager, 'loadAllFamilyData').mockResolvedValue();
});

test('who has made a family is offered a scan until the last one has reached the birth', async () => {
  const server = new TestServer();
  FeedsStoreInstance.start();
  const kids = [{ borned_date: birth * 1000 }];
  // Both are alike but for their maker. The button query must match exactly one element, so it
  // also proves that the family made by 8 gets no button.
  const data = [
    { family_id: 'own', created_by: '7', kids },
    { family_id: 'other', created_by: '8', kids },
  ];
  server.answers['GET /1/vog/families'] = { code: 0, data };
  await FamilyModel.getFamilies({ force: true });
  // One second after the birth: a scan has not yet reached back to it, so more may be found.
  for (const { family_id } of data) scanTimes.setLastScanStartTime(family_id, birth + 1);

  const { container } = await render(
    <>
      <MomentFooter familyId="own" status="idle" />
      <MomentFooter familyId="other" status="noMore" />
    </>,
  );
  const button = screen.getByRole('button');
  await expect.element(button).toHaveTextContent('智能备份更多照片');

  // It may be for any family.
  scanState.isScanRunning = true;
  scanDetectNotifier.onScanDetectStart('other');
  await expect.element(button).toHaveTextContent('正在扫描中..');
  scanState.isScanRunning = false;
  scanDetectNotifier.onScanDetectFinish(false, false);
  await expect.element(button).toHaveTextContent('智能备份更多照片');

  UploadSwitchConfig.scanDetectStart();
  scanState.isScanRunning = true;
  // The scan is now for 'own'. The check after the upload change below runs only when the notifier
  // names the footer's own family.
  scanDetectNotifier.onScanDetectStart('own');
  await expect.element(button).toHaveTextContent('正在扫描中..');

  scanState.isScanRunning = false;
  scanDetectNotifier.onScanDetectFinish(false, false);
  await expect.element(button).toHaveTextContent('智能备份更多照片');
  // That is known only once the backup has all that was found.
  scanTimes.setLastScanStartTime('own', birth - 1);
  UploadSwitchConfig.scanDetectEnd();
  await expect.element(button).not.toBeInTheDocument();
  // The idle tip of the first footer and the noMore tip of the second, joined because no text lies
  // between them.
  expect(container).toHaveTextContent('上拉加载更多没有更多了');
});
