/*
 * Checks that the tile keeps no value of its own: a tap only reports the wanted value, and the
 * switch moves once the `value` prop does.
 */
import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { CupertinoSwitchListTile } from './cupertino_switch_list_tile';

test('a tap on the row asks for the other value, and the switch waits for it', async () => {
  const onChanged = vi.fn();
  const draw = (value: boolean) => (
    <CupertinoSwitchListTile value={value} onChanged={onChanged} activeColor="red" title="通知" />
  );
  const { rerender } = await render(draw(false));
  const input = screen.getByRole('switch', { name: '通知' });
  await screen.getByText('通知').click();
  expect(input).not.toBeChecked();
  await rerender(draw(true));
  expect(input).toBeChecked();
  await input.click();
  // Each call carries the opposite of the value drawn at that time.
  expect(onChanged.mock.calls).toEqual([[true], [false]]);

  // Without `onChanged` nobody could take the new value, so the switch is disabled.
  await rerender(<CupertinoSwitchListTile value activeColor="red" title="通知" />);
  expect(input).toBeDisabled();
});
