/*
 * Renders a button that reads one value of a notifier through `useChanges`, and counts its renders
 * to show which notifications cause one.
 */
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { ChangeNotifier } from '../platform/change_notifier';
import { useChanges } from './use_changes';

class Player extends ChangeNotifier<void> {
  position = 0;
  isPlaying = false;
}

function PlayButton({ player, onRender }: { player: Player; onRender: () => void }) {
  onRender();
  return useChanges(player, () => player.isPlaying) ? 'pause' : 'play';
}

test('a view follows the value that it reads, and renders for no other change', async () => {
  const player = new Player();
  let renders = 0;
  const { container } = await render(<PlayButton player={player} onRender={() => renders++} />);

  // The button reads only `isPlaying`, which is still false at this notification, so nothing
  // renders.
  player.position = 5;
  player.notify();
  player.isPlaying = true;
  player.notify();

  await expect.element(container).toHaveTextContent('pause');
  // One render for the mount and one for `isPlaying`.
  expect(renders).toBe(2);
});
