import { expect, test, vi } from 'vitest';
import { TestServer } from '../../family/test_server';
import { FeedItem, MomentStatus } from '../../moments/feed_item';
import { ULog } from '../../shell/plugins/ulog';
import { deleteMomentMedia } from './delete_moment_media';

const createCard = (names: string, content: string) => ({
  id: '1',
  family_id: '7',
  status: MomentStatus.complete,
  content,
  thumbnails: [...names].map((name, index) => ({ index, src_file_type: 1, client_id: name })),
});

test.each([
  ['its only photo', 'a', '早安', 'a', '早安', 'moment', 'DELETE /1/vog/moment'],
  ['one that others have moved', 'ab', '', 'cba', '', 'media', 'PATCH 0,1'],
  ['the only one that others have left, with a text', 'ab', '早安', 'a', '早安', 'media', 'PATCH '],
  ['the only one, with a new text', 'a', '', 'a', '早安', 'media', 'PATCH '],
  ['one that is gone, with others there', 'a', '', 'b', '', 'media', undefined],
  ['one of a moment that is gone', 'ab', '早安', '', '', 'moment', 'DELETE /1/vog/moment'],
])('deletes %s', async (_, seen, seenText, names, text, gone, sent) => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(ULog, 'i').mockReturnValue();
  const server = new TestServer();
  const answer = { status: 200, data: createCard(names, text) };
  server.answers = {
    'GET /1/vog/moment/detail': answer,
    'PATCH /1/vog/moment/edit': answer,
    'DELETE /1/vog/moment': { status: 200 },
  };
  expect(await deleteMomentMedia(FeedItem.fromJson(createCard(seen, seenText)), 0)).toBe(gone);
  const change = server.requests.find(({ call }) => /^(PATCH|DELETE)/.test(call));
  const { files } = JSON.parse(String(change?.body ?? '{}')).content ?? {};
  const kept = files?.map(({ index }: { index: number }) => index);
  expect(kept ? `PATCH ${kept}` : change?.call).toBe(sent);
});

test('a photo that comes while another one is deleted stays', async () => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(ULog, 'i').mockReturnValue();
  const server = new TestServer();
  let names = 'a';
  const getAnswer = () => ({ status: 200, data: { ...createCard(names, ''), revision: names } });
  server.answers = {
    'GET /1/vog/moment/detail': getAnswer,
    'PATCH /1/vog/moment/edit': getAnswer,
    'DELETE /1/vog/moment': () => {
      names = 'ab';
      return { status: 409, code: 409 };
    },
  };
  expect(await deleteMomentMedia(FeedItem.fromJson(createCard('a', '')), 0)).toBe('media');
  const changes = server.requests.filter(({ call }) => /^(PATCH|DELETE)/.test(call));
  expect(changes.map(({ query }) => query.revision)).toEqual(['a', 'ab']);
  const { files } = JSON.parse(String(changes[1]?.body)).content;
  expect(files).toEqual([{ index: 1, src_file_type: 1 }]);
});
