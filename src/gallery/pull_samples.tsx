/*
 * Gives the gallery a button that pushes the route of the refreshable list.
 */
import { appRouter } from '../shell/router/router';
import { Actions, Samples } from './sample';

export function PullSamples() {
  return (
    <Samples title="下拉刷新">
      <Actions actions={{ 可刷新的列表: () => appRouter.push('/flarn/gallery/pull') }} />
    </Samples>
  );
}
