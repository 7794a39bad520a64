import { expect, test, vi } from 'vitest';
import { FamilyModel } from '../../family/family_model';
import { TestServer } from '../../family/test_server';
import { eventBus } from '../../shell/events/event_bus';
import { readLocalData } from '../../shell/utils/local_data';
import { UserStoreInstance } from './user_store_instance';

const family = { family_id: '1', created_by: '7', role_type: 'mother', group_type: 'parent' };
const answers = {
  'GET /1/vog/families': { code: 0, data: [family] },
  'GET /1/vog/family/member': { code: 0, data: { acct_nickname: '小米妈' } },
};

/** Who is shown, with which family and under which name. */
const getShown = () => {
  const { accountInfo, myFamilyId, defaultNickname } = UserStoreInstance.store.state;
  return [accountInfo?.uid, myFamilyId, defaultNickname];
};
const expectShown = (...shown: unknown[]) => expect.poll(getShown).toEqual(shown);

test('who logs in is there at once, with what was known of them and nothing of anybody else', async () => {
  const server = new TestServer();
  server.answers = answers;
  await server.logIn('7');
  await expectShown('7', '1', '小米妈');
  await server.logIn();
  await expectShown(undefined, undefined, undefined);

  server.answers = {};
  await server.logIn('8');
  await expectShown('8', undefined, undefined);
  // Somebody else has more luck with the server.
  server.answers['GET /1/vog/families'] = { code: 0, data: [{ ...family, created_by: '8' }] };
  await FamilyModel.getFamilies({ force: true });
  await expectShown('8', '1', undefined);
  await server.logIn();
  server.answers = answers;
  await server.logIn('7');
  await expectShown('7', '1', '小米妈');

  // Without answers all stays as it is, also over a login.
  server.answers = {};
  await server.logIn();
  await server.logIn('7');
  await expectShown('7', '1', '小米妈');
  expect(JSON.stringify(await readLocalData('usercenter'))).not.toContain('icket');

  eventBus.emit('EVENT_VOG_QUIT_FAMILY_SUCCESS', { family_id: '2' });
  expect(getShown()).toEqual(['7', '1', '小米妈']);
  eventBus.emit('EVENT_VOG_QUIT_FAMILY_SUCCESS', { family_id: '1' });
  expect(getShown()).toEqual(['7', '', '小米妈']);
  server.answers = answers;
  eventBus.emit('EVENT_VOG_FAMILY_CREATED');
  await expectShown('7', '1', '小米妈');
});

test('an answer that comes after the logout shows nobody', async () => {
  const server = new TestServer();
  let answer = (_: unknown) => {};
  const families = vi.fn(() => new Promise((resolve) => (answer = resolve)));
  server.answers = { ...answers, 'GET /1/vog/families': families };
  await server.logIn('7');
  await expect.poll(() => families).toHaveBeenCalled();
  await server.logIn();
  answer(answers['GET /1/vog/families']);
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(getShown()).toEqual([undefined, undefined, undefined]);
});
