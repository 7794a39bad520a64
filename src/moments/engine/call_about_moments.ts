import { ChangeNotifier } from '../../platform/change_notifier';
import { callServer } from '../../shell/network/call_server';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { followOwnChange } from '../cards/own_changes';

/** Tells of each family about whose moments the server was asked without an answer. */
export const lostAnswers = new ChangeNotifier<string>();

/**
 * Calls the server about a family's moments, and names the phone, as the account may have others. A
 * server in trouble counts as silent, since it may have done it all the same.
 */
export async function callAboutMoments(
  familyId: string,
  ...[method, path, options]: Parameters<typeof callServer>
) {
  const phoneId = await JuxBaseframeworkPlugin.getXdvid();
  const query = { family_id: familyId, client_id: phoneId, ...options?.query };
  const call = () => callServer(method, path, { ...options, query });
  // Lists of moments are asked for by "post", too. That costs at most a look too many after a start.
  const answer = await (method === 'get' ? call() : followOwnChange(familyId, call));
  const isAnswered = answer.code >= 0 && Number(answer.response?.status) < 500;
  if (!isAnswered) lostAnswers.notify(familyId);
  return { ...answer, isAnswered };
}
