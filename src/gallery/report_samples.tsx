import { VogRequestBuilder } from '../shell/network/vog_request_builder';
import { appRouter } from '../shell/router/router';
import { Actions, Samples } from './sample';

/** What the phone's list of events shows, each at the tap of a button. */
export function ReportSamples() {
  return (
    <Samples title="统计与性能">
      <Actions
        actions={{
          长列表: () => appRouter.push('/flarn/gallery/list'),
          慢帧: blockFrame,
          失败的请求: () => void new VogRequestBuilder().build().get('/1/gallery/missing'),
          未捕获的错误: () => {
            throw new Error('The gallery has thrown this error');
          },
        }}
      />
    </Samples>
  );
}

/** Keeps the app busy for several frames, twice: a single slow frame is no episode yet. */
function blockFrame() {
  let left = 2;
  const block = () => {
    const end = performance.now() + 120;
    while (performance.now() < end);
    left--;
    if (left > 0) requestAnimationFrame(block);
  };
  requestAnimationFrame(block);
}
