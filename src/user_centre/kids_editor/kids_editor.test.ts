import { beforeEach, expect, test, vi } from 'vitest';
import { TestServer } from '../../family/test_server';
import { KidsEditor } from './kids_editor';

const load = 'GET /1/vog/family';
const save = 'POST /1/vog/family/kids';
const birthday = new Date(2021, 2, 5);

const kid = (id: string, values = {}) => ({
  kid_id: id,
  nickname: id,
  gender: 'F',
  borned_date: birthday.getTime(),
  ...values,
});
const family = (...kids: object[]) => ({ code: 0, data: { family_id: '5', kids } });

let server: TestServer;
let editor: KidsEditor;

beforeEach(async () => {
  vi.spyOn(console, 'info').mockReturnValue();
  server = new TestServer();
  server.answers = { [load]: family(kid('a'), kid('b')), [save]: { code: 0 } };
  editor = new KidsEditor('5');
  await editor.load();
});

const getKid = (place: number) => {
  const kid = editor.state.kids[place];
  if (!kid) throw new Error(`There is no kid at ${place}`);
  return kid;
};

const newKid = { nickname: 'new', gender: 'M', birthday };
const newRow = { nickname: 'new', gender: 'M', borned_date: birthday.getTime() };
const avatar = { avatar_url: 'http://its/new/picture' };
const abroad = { borned_date: Date.UTC(2021, 2, 5, 8) };

test.each<[what: string, edit: () => void, stored: object[], rows: object[]]>([
  [
    'a new name, and what the other parent has changed',
    () => editor.changeFields(getKid(0), { nickname: 'A' }),
    [kid('a', avatar), kid('b', { nickname: 'B', gender: 'M', ...avatar })],
    [kid('a', { nickname: 'A', ...avatar }), kid('b', { nickname: 'B', gender: 'M', ...avatar })],
  ],
  [
    'a new name, with the birthday as it was chosen in another time zone',
    () => editor.changeFields(getKid(0), { nickname: 'A' }),
    [kid('a', abroad)],
    [kid('a', { nickname: 'A', ...abroad }), kid('b')],
  ],
  [
    'only the children of the page, in their order',
    () => editor.changeFields(getKid(1), { gender: 'M' }),
    [kid('c'), kid('b')],
    [kid('a'), kid('b', { gender: 'M' })],
  ],
  [
    'a new child with its picture',
    () => {
      editor.add();
      editor.changeFields(getKid(2), newKid);
      editor.showAvatar(getKid(2), avatar.avatar_url);
    },
    [kid('a'), kid('b')],
    [kid('a'), kid('b'), { ...newRow, ...avatar }],
  ],
  [
    'a child that is removed, but none that was never saved',
    () => {
      editor.remove(getKid(1));
      editor.add();
      editor.remove(getKid(1));
    },
    [kid('a'), kid('b')],
    [kid('a'), { kid_id: 'b', status: 0 }],
  ],
])('a save sends %s', async (_, edit, stored, rows) => {
  edit();
  server.answers[load] = family(...stored);
  expect(await editor.submit()).toBe(true);
  const { query, body } = server.requests.at(-1) ?? {};
  expect(query).toMatchObject({ family_id: '5' });
  expect(JSON.parse(String(body))).toEqual(rows);
});

test.each([
  ['the family can not be loaded', load, undefined],
  ['the server refuses it', save, { code: 3 }],
  ['there is no answer', save, undefined],
])('a save fails if %s, and can be tried again', async (_, call, answer) => {
  const { answers } = server;
  editor.changeFields(getKid(0), { nickname: 'A' });
  server.answers = { ...answers, [call]: answer };
  expect(await editor.submit()).toBe(false);
  server.answers = answers;
  expect(await editor.submit()).toBe(true);
  expect(String(server.requests.at(-1)?.body)).toContain('"nickname":"A"');
});

test('new children are known again if the answer to their first save was lost', async () => {
  for (const [place, nickname] of [
    [2, 'c'],
    [3, 'd'],
  ] as const) {
    editor.add();
    editor.changeFields(getKid(place), { ...newKid, nickname });
  }
  server.answers[save] = undefined;
  expect(await editor.submit()).toBe(false);
  const stored = ['a', 'b', 'c', 'd'].map((id) => kid(id, { gender: 'M' }));
  server.answers = { [load]: family(...stored), [save]: { code: 0 } };
  editor.changeFields(getKid(2), { nickname: 'C' });
  editor.showAvatar(getKid(2), avatar.avatar_url);
  editor.remove(getKid(3));
  expect(await editor.submit()).toBe(true);
  expect(JSON.parse(String(server.requests.at(-1)?.body)).slice(2)).toEqual([
    kid('c', { nickname: 'C', gender: 'M', ...avatar }),
    { kid_id: 'd', status: 0 },
  ]);
});
