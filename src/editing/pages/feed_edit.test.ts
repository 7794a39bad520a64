/*
 * Checks what `FeedEdit.submit` tells and what it leaves in the edit when a save goes wrong. Each
 * test changes a moment that was opened at revision `old`, then sets what the `TestServer` answers
 * to the save and to the request for the current moment that follows a failure. Together the two
 * answers decide between saved, changed, failed and deleted.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FamilyItem } from '../../family/family_item';
import { TestServer } from '../../family/test_server';
import { FeedItem, MomentStatus } from '../../moments/feed_item';
import { buildPhoto } from '../../moments/stores/test_moments';
import { QivUploader } from '../../moments/upload/qiv_uploader';
import { ULog } from '../../shell/plugins/ulog';
import { getContent, getTime } from '../edited_moment';
import { FeedEdit } from './feed_edit';

const patch = 'PATCH /1/vog/moment/edit';
const detail = 'GET /1/vog/moment/detail';

let server: TestServer;
let familyId: string;

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(ULog, 'i').mockReturnValue();
  // The test adds a local photo, whose upload is not to start.
  for (const name of ['createUploadList', 'deleteUpload'] as const) {
    vi.spyOn(QivUploader, name).mockResolvedValue();
  }
  server = new TestServer();
  // `FeedEdit` looks for a local copy by family and moment id. The moment is always `1`, so a new
  // family keeps the tests apart.
  familyId = crypto.randomUUID();
});

const photo = (name: string, index: number) => ({ index, src_file_type: 1, client_id: name });

const createCard = (revision: string, more = {}) => ({
  id: '1',
  family_id: familyId,
  status: MomentStatus.complete,
  publish_time: 7,
  revision,
  content: '早安',
  thumbnails: [photo('a', 0), photo('b', 1), photo('c', 2)],
  ...more,
});

const openEdit = () =>
  new FeedEdit(FamilyItem.of({ familyId }), FeedItem.fromJson(createCard('old')));

/**
 * Published photos go by their client id, local ones by their path.
 */
const getNames = ({ feedItemWrapper }: FeedEdit) =>
  feedItemWrapper.mediaWrappers.map(
    ({ feedImage, mediaItem }) => feedImage?.clientId ?? mediaItem?.path,
  );

/**
 * Builds a new response for each call, as a body can be read only once.
 */
const refuse = () => Response.json({ code: 409 }, { status: 409 });

test('what father has changed meanwhile stays, with what mother has changed', async () => {
  const edit = openEdit();
  const { feedItemWrapper: wrapper } = edit;
  wrapper.content = '晚安';
  wrapper.publishTime = 5;
  wrapper.removeByDragDelete(0);
  wrapper.addOrReplaceLocalMedia([buildPhoto('/mine')]);
  // The user's order is now `/mine`, `c`, `b`, since `a` was removed before.
  wrapper.mediaWrappers.reverse();
  server.answers[patch] = refuse;
  const thumbnails = [photo('a', 0), photo('c', 2), photo('his', 3)];
  const theirs = createCard('new', { content: '早安，小禾', publish_time: 6, thumbnails });
  server.answers[detail] = { status: 200, data: theirs };
  expect(await edit.submit()).toBe('changed');
  expect(server.requests[0]?.query.revision).toBe('old');
  // Read from `edit` again, because rebasing has replaced the wrapper held above. Both texts are
  // kept, but of the two times the user's 5 wins over 6.
  expect(getContent(edit.feedItemWrapper)).toBe('早安，小禾\n晚安');
  expect(getTime(edit.feedItemWrapper)).toBe(5);
  // `a` was removed here and `b` by the other side, so both are gone. The order of the user stays,
  // and `his` is added at the end.
  expect(getNames(edit)).toEqual(['/mine', 'c', 'his']);

  server.answers[patch] = { status: 200, data: createCard('newest') };
  expect(await edit.submit()).toBe('saved');
  // The second save builds on the revision that was merged in, not on the one first opened.
  expect(server.requests.at(-1)?.query.revision).toBe('new');
});

test('a save whose answer got lost is done once, and is a success', async () => {
  const edit = openEdit();
  edit.feedItemWrapper.content = '晚安';
  let revision = 'old';
  // The first call does save, as the new revision shows, but gives no answer. `submit` then
  // fetches the moment, finds nothing left to change, takes over revision `new` and sends again,
  // which is answered.
  server.answers[patch] = () => {
    const isLost = revision === 'old';
    revision = 'new';
    return isLost ? undefined : { status: 200, data: createCard('new', { content: '晚安' }) };
  };
  server.answers[detail] = () => ({ status: 200, data: createCard(revision, { content: '晚安' }) });
  expect(await edit.submit()).toBe('saved');
  expect(getContent(edit.feedItemWrapper)).toBe('晚安');
});

test.each([
  { name: 'is silent', answer: undefined, result: 'failed' },
  { name: 'refuses', answer: () => ({ data: createCard('old') }), result: 'failed' },
  {
    name: 'has no such moment any more',
    // A function, since the table is built before `beforeEach` has set `familyId`.
    answer: () => ({
      data: createCard('gone', { status: MomentStatus.deleted, content: '', thumbnails: [] }),
    }),
    result: 'deleted',
  },
])('when the server $name, the save tells: $result', async ({ answer, result }) => {
  const edit = openEdit();
  edit.feedItemWrapper.content = '晚安';
  server.answers[patch] = () =>
    answer ? Response.json({ code: 403 }, { status: 403 }) : undefined;
  // In the silent case there is no moment either, so the save fails. With revision `old` nothing
  // has changed since, which is a failure too, while a deleted status is looked at before the
  // revisions are compared.
  server.answers[detail] = () => answer && { status: 200, ...answer() };
  expect(await edit.submit()).toBe(result);
  expect(getContent(edit.feedItemWrapper)).toBe('晚安');
});
