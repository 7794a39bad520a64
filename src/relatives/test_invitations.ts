import { onTestFinished, vi } from 'vitest';
import { TestServer } from '../family/test_server';
import { eventBus } from '../shell/events/event_bus';
import { showTestPage } from '../toolkit/navigator/show_test_page';

export const join = 'POST /1/vog/family/invitations/join';
export const refuse = 'POST /1/vog/family/invitations/refuse';

/** Hears that the app is to look for the user's families. */
export const checkFamily = vi.fn();

/** Shows a home page for those of the invitations to lie on. Gives a server that takes every answer. */
export async function startInvitations() {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  const server = new TestServer();
  server.answers = { [join]: { code: 0 }, [refuse]: { code: 0 } };
  checkFamily.mockClear();
  await showTestPage(() => 'Home');
  onTestFinished(eventBus.on('EVENT_VOG_CHECK_CREATE_FAMILY', checkFamily));
  return server;
}
