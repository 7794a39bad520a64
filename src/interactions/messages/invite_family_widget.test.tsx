/*
 * Builds the reminder from a notice with an empty body, so that the banner falls back to its own
 * texts. Then it clicks the action and checks both effects: the quit listener hears `true`, and
 * the bus carries tab 1.
 */
import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { eventBus } from '../../shell/events/event_bus';
import { InviteFamilyWidget } from './invite_family_widget';

test('the reminder leads to the tab of the relatives', async () => {
  const widget = InviteFamilyWidget.noticeChange({ notice_type: 1003, body: {} });
  const quit = vi.fn();
  const jump = vi.fn();
  widget.addQuitActionListener(quit);
  const stop = eventBus.on('JUMP_TO_PAGE', jump);
  await render(widget.build());
  await expect.element(screen.getByText('邀请亲友')).toBeInTheDocument();
  await screen.getByRole('button', { name: '去邀请' }).click();
  stop();
  expect(quit).toHaveBeenCalledWith(widget.baseItem, true);
  expect(jump).toHaveBeenCalledWith(1);
});
