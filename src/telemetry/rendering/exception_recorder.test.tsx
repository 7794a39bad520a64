/*
 * Checks which upload data comes of an error, both from a view that fails inside a boundary and
 * from an error event. The results are read from the shared data center, which keeps them until it
 * is cleared.
 */
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { ErrorBoundary } from '../../toolkit/navigator/error_boundary';
import { ExceptionEvent, RenderEvent } from '../monitor/base_event';
import { performanceDataCenter } from '../monitor/performance_data_center';
import { performanceEventCenter } from '../monitor/performance_event_center';
import { ExceptionRecorder } from './exception_recorder';
import { ExceptionUploadData } from './exception_upload_data';
import { PageNode } from './page_node';

const error = new DOMException('full', 'QuotaExceededError');

function Broken(): never {
  throw error;
}

test('a view that fails is told, and an empty page if nothing else shows', async () => {
  new ExceptionRecorder();
  const view = (
    <ErrorBoundary>
      <Broken />
    </ErrorBoundary>
  );
  // React would otherwise report the caught error, which is intended here.
  const options = { createRootOptions: { onCaughtError: () => {} } };
  const read = () =>
    performanceDataCenter.pull(ExceptionUploadData).map((data) => [data.errorType, data.error]);

  performanceEventCenter.dispatchEvent(new RenderEvent('endFrame', new PageNode(document.body)));
  await render(<p>still there{view}</p>, options);
  // Polling would stop at the first two records. The wait leaves time for a "BlankPage", which
  // must not come while the paragraph shows.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(read()).toEqual([
    ['Exception', error],
    ['ErrorWidget', error],
  ]);

  performanceDataCenter.clear();
  document.body.replaceChildren();
  await render(view, options);
  await expect.poll(() => read().at(-1)).toEqual(['BlankPage', error]);
});

test('an error that nobody has caught is told as it comes', () => {
  performanceDataCenter.clear();
  const event = { error: 'broken', stackTrace: 'at a line', type: 'Error' } as const;
  // The recorder of the first test is still subscribed and takes this event, so this test depends
  // on that one.
  performanceEventCenter.dispatchEvent(new ExceptionEvent(event));
  expect(performanceDataCenter.pull(ExceptionUploadData)).toMatchObject([
    { error: 'broken', errorStack: 'at a line', errorType: 'Error' },
  ]);
});
