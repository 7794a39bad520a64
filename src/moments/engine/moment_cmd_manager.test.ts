import { beforeEach, expect, test, vi } from 'vitest';
import { TestServer } from '../../family/test_server';
import { deletedIds } from '../../feed/deleted_ids';
import { preferences } from '../../platform/preferences';
import { HxmMessage } from '../../shell/plugins/hxm_message';
import { JuxBaseframeworkPlugin } from '../../shell/plugins/jux_baseframework_plugin';
import { juxHxmPlugin } from '../../shell/plugins/jux_hxm_plugin';
import { ULog } from '../../shell/plugins/ulog';
import { MomentControllerManager } from '../cards/moment_controller_manager';
import { FeedItem, MomentStatus } from '../feed_item';
import { buildMoment, buildPhoto } from '../stores/test_moments';
import { QivUploader } from '../upload/qiv_uploader';
import { MomentCmdManager } from './moment_cmd_manager';
import { newMomentNotice } from './moment_notice';
import { momentNotifier } from './moment_notifier';
import { openMomentModel } from './moment_stores';

const loadCommands = 'GET /1/vog/moment/command';
const loadMoments = 'POST /1/vog/moment/multi/get';
const me = '7';

let server: TestServer;
let familyId: string;
let time = 0;

beforeEach(async () => {
  vi.spyOn(console, 'info').mockReturnValue();
  deletedIds.clear();
  vi.spyOn(ULog, 'i').mockReturnValue();
  vi.spyOn(juxHxmPlugin, 'invokeMethod').mockResolvedValue(undefined);
  vi.spyOn(juxHxmPlugin, 'online').mockResolvedValue(true);
  vi.spyOn(JuxBaseframeworkPlugin, 'getXdvid').mockResolvedValue('this phone');
  server = new TestServer();
  familyId = crypto.randomUUID();
  const cards = ['9', '7', '5'].map((rank) => FeedItem.of({ id: `m${rank}`, rank }));
  await MomentControllerManager.insertCard(familyId, cards);
  void MomentCmdManager.setConfig(me);
});

/** A command of the server, with the moment that it is about. */
function createCommand(action_type: string, id: string, rank: string, more = {}) {
  const position = String(++time);
  const place = { family_id: familyId, moment_id: id, moment_rank: rank };
  const command = { action_type, ...place, action_uid: '8', action_time: position, _pos: position };
  return {
    command,
    moment: { id, family_id: familyId, rank, status: MomentStatus.complete, ...more },
  };
}

type Command = ReturnType<typeof createCommand>;

/** The server has these commands, and asks the phone to fetch them. */
function push(...changes: Command[]) {
  const newest = changes.toReversed();
  server.answers[loadCommands] = { status: 200, data: newest.map(({ command }) => command) };
  server.answers[loadMoments] = () => {
    const { body } = server.requests.at(-1) ?? {};
    const ids = JSON.parse(String(body)) as { moment_id: string }[];
    const find = (id: string) => newest.find(({ moment }) => moment.id === id)?.moment;
    return { status: 200, data: ids.map(({ moment_id: id }) => find(id)) };
  };
  for (const { command } of changes) receive(command);
}

function receive(command: object) {
  MomentCmdManager.onReceiveHxmMessage(HxmMessage.of({ data: JSON.stringify(command) }));
}

const countCalls = (call: string) => server.requests.filter((sent) => sent.call === call).length;

const getSincePos = () => preferences.getString(`familySincePos_${familyId}`);

async function readCards() {
  const cards = await MomentControllerManager.getCacheItems(familyId);
  return cards.map(({ id, content = '' }) => id + content).join(' ');
}

test.each<[string, Parameters<typeof createCommand>, string]>([
  ['one added among the cards', ['ADD', 'm6', '6'], 'm9 m7 m6 m5'],
  ['one edited', ['UPDATE', 'm7', '7', { content: '!' }], 'm9 m7! m5'],
  ['one moved', ['UPDATE', 'm9', '6'], 'm7 m9 m5'],
  ['one moved above the cards', ['UPDATE', 'm7', '12'], 'm9 m5'],
  [
    'one whose files are on the way',
    ['UPDATE', 'm7', '7', { content: '!', status: MomentStatus.preCreated }],
    'm9 m7 m5',
  ],
  ['one deleted', ['DELETE', 'm7', '7', { status: MomentStatus.deleted }], 'm9 m5'],
  ['one that is deleted by now', ['UPDATE', 'm7', '7', { status: MomentStatus.deleted }], 'm9 m5'],
])('the cards follow: %s', async (_, change, left) => {
  const command = createCommand(...change);
  push(command);
  await expect.poll(getSincePos).toBe(command.command._pos);
  expect(await readCards()).toBe(left);
});

test('what has come with the first answer is not asked for again', async () => {
  const first = createCommand('ADD', 'm6', '6');
  const second = createCommand('ADD', 'm8', '8');
  const last = createCommand('UPDATE', 'm6', '6', { content: '!' });
  push(first, second, last);
  await expect.poll(getSincePos).toBe(last.command._pos);
  receive(first.command);
  expect(await readCards()).toBe('m9 m8 m7 m6! m5');
  expect(countCalls(loadCommands)).toBe(1);
});

test('what others delete is no longer backed up nor offered, also where there are no cards', async () => {
  const cancel = vi.spyOn(QivUploader, 'deleteUpload').mockResolvedValue();
  const model = await openMomentModel(familyId);
  const photos = ['m6', 'm1', 'm2'].map((id) => buildPhoto(id));
  // The server has never had the last one.
  for (const photo of photos.slice(0, 2)) photo.serverIndex = 0;
  const moments = photos.map((photo) => buildMoment(familyId, photo.path ?? '', [photo]));
  await model.addMomentList(moments, { isOpen: true });
  push(
    createCommand('UPDATE', 'm6', '6'),
    createCommand('DELETE', 'm1', '1', { status: MomentStatus.deleted }),
    createCommand('UPDATE', 'm2', '2'),
  );
  await expect.poll(() => cancel.mock.calls.flat(2)).toEqual(expect.arrayContaining(photos));
  expect(model.hasMomentItems()).toBe(false);
  expect(photos.map(await model.findKnown())).toEqual([true, true, false]);
});

test('however many moments others add above the cards, the timeline asks for them once', async () => {
  const [top] = await MomentControllerManager.getCacheItems(familyId);
  if (top) await MomentControllerManager.updateCard(familyId, FeedItem.of({ ...top, recoTime: 1 }));
  const outdate = vi.spyOn(MomentControllerManager, 'outdate');
  const own = createCommand('ADD', 'm10', '10');
  own.command.action_uid = me;
  const deleted = createCommand('DELETE', 'm11', '11');
  push(own, deleted);
  const getTime = () => preferences.getString(`familyLastActionTime_${familyId}`);
  await expect.poll(getTime).toBe(deleted.command.action_time);

  push(...['12', '13', '14'].map((rank) => createCommand('ADD', `m${rank}`, rank)));
  await expect.poll(() => outdate.mock.calls).toEqual([[familyId]]);
  const getPageTime = async () => (await MomentControllerManager.getTopItem(familyId))?.recoTime;
  await expect.poll(getPageTime).toBeUndefined();
  expect(server.requests).toEqual([]);
});

test('moments above the cards are asked for, also if the app ends before the server answers', async () => {
  const outdate = vi.spyOn(MomentControllerManager, 'outdate');
  push(createCommand('UPDATE', 'm7', '7'), createCommand('ADD', 'm12', '12'));
  server.answers[loadCommands] = () => new Promise(() => {});
  await expect.poll(() => countCalls(loadCommands)).toBe(1);
  expect(outdate.mock.calls).toEqual([[familyId]]);
});

test('what could not be applied comes with the next message', async () => {
  const lost = createCommand('ADD', 'm6', '6');
  push(lost);
  server.answers[loadMoments] = { status: 500 };
  await expect.poll(() => countCalls(loadMoments)).toBe(1);
  const next = createCommand('ADD', 'm8', '8');
  push(lost, next);
  await expect.poll(getSincePos).toBe(next.command._pos);
  expect(await readCards()).toBe('m9 m8 m7 m6 m5');
});

test('when too much has changed the timeline begins anew', async () => {
  const change = createCommand('ADD', 'm6', '6');
  Object.assign(change.command, { clean_cache: true });
  push(change);
  await expect.poll(getSincePos).toBe(change.command._pos);
  expect(await readCards()).toBe('');
});

test.each([
  ['this phone', 'm9 m7 m6 m5'],
  ['an older phone', 'm9 m7 m6 m5', null],
  ['another phone', 'm9 m8 m6 m5'],
])(
  "what the user has done on %s leaves %s, and only others' moments are announced",
  async (...row) => {
    const [phone, left, phone_id = phone] = row;
    const told: unknown[] = [];
    const end = momentNotifier.subscribe(({ data }) => told.push(data));
    const own = [
      createCommand('DELETE', 'm7', '7', { status: MomentStatus.deleted }),
      createCommand('ADD', 'm8', '8'),
    ];
    for (const { command } of own) Object.assign(command, { action_uid: me, phone_id });
    const added = createCommand('ADD', 'm6', '6');
    push(...own, added);
    end();
    await expect.poll(getSincePos).toBe(added.command._pos);
    expect(await readCards()).toBe(left);
    expect(told).toEqual([{ momentNotices: [{ ...newMomentNotice, posId: familyId }] }]);
  },
);

test('an answer that comes after the logout changes nothing', async () => {
  push(createCommand('DELETE', 'm7', '7'));
  let answer = (_: unknown) => {};
  server.answers[loadMoments] = () => new Promise((resolve) => (answer = resolve));
  await expect.poll(() => countCalls(loadMoments)).toBe(1);
  await server.logIn();
  answer({ status: 200, data: [{ id: 'm7', status: MomentStatus.deleted }] });
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(await readCards()).toBe('m9 m7 m5');
  expect(getSincePos()).toBeUndefined();
});
