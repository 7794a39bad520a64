/*
 * Checks which answers of the gateway interactionCenter takes as a yes, with the wanted answer
 * written into the address itself. The tests share one interactionCenter whose states outlast a
 * test, so each test uses target ids of its own.
 */
import { expect, test, vi } from 'vitest';
import { interactionCenter } from './interaction_center_model';

/** The rest of the address becomes a part of the query. */
const answer = (query: Record<string, string>) =>
  vi.stubEnv('VITE_INTERACTIONS_URL', `/test?${new URLSearchParams(query)}&path=`);

test('only what the gateway has taken is known, for that target and kind alone', async () => {
  const hear = vi.fn();
  interactionCenter.changes.subscribe(hear);
  answer({ body: '{"data":true}' });
  expect(await interactionCenter.like('1')).toBe(true);
  expect(await interactionCenter.subscribe('user', '1')).toBe(true);
  expect(hear).toHaveBeenCalledTimes(2);
  expect(interactionCenter.isLike('1')).toBe(true);
  expect(interactionCenter.isLike('2')).toBeUndefined();
  // Likes, hates and both kinds of subscription have separate maps, so the id 1 stays unknown in
  // the others.
  expect(interactionCenter.isHate('1')).toBeUndefined();
  expect(interactionCenter.isSubscribe('content', '1')).toBeUndefined();
  await interactionCenter.unlike('1');
  // A change that was taken back is known as false, whereas a target nobody has touched gives
  // undefined.
  expect(interactionCenter.isLike('1')).toBe(false);
});

test.each<Record<string, string>>([
  { body: '{"data":false}' },
  { body: '{"data":"true"}' },
  { body: 'null' },
  { body: '{"data":true}', status: '201' },
  { body: '{"data":true}', status: '500' },
  { body: '{"data":true}', head: '2500' },
])('a gateway that answers %j has taken nothing', async (query) => {
  answer(query);
  expect(await interactionCenter.hate('3')).toBe(false);
  expect(interactionCenter.isHate('3')).toBeUndefined();
});
