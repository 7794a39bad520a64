import { expect, test } from 'vitest';
import { MediasModel } from './medias_model';
import { buildPhoto } from './test_moments';

test("each family's medias are there until they are deleted, also after a restart", async () => {
  const name = crypto.randomUUID();
  const model = new MediasModel(name);
  await model.insertMedias('1', [buildPhoto('/a'), buildPhoto('/b')]);
  await model.insertMedias('1', [buildPhoto('/c')]);
  await model.insertMedias('2', [buildPhoto('/d')]);
  await model.deleteMedias('2');

  const next = new MediasModel(name);
  expect((await next.getMedias('1'))?.map(({ path }) => path)).toEqual(['/a', '/b', '/c']);
  expect(await next.getMedias('2')).toBeUndefined();
});
