import { statfsSync } from 'node:fs';
import { Readable } from 'node:stream';
import { expect, test, vi } from 'vitest';
import { openMoments } from './test_moments';

vi.mock(import('node:fs'), { spy: true });

const fillDisk = (bytes = 1) =>
  vi.mocked(statfsSync).mockReturnValue({ ...statfsSync('.'), bavail: bytes, bsize: 1 });

test('on a full disk people log in, look on and delete, and write nothing more', async () => {
  const { mama, family, openPhone, logIn, create, at } = await openMoments();
  const card = await create(mama, 'a/1');
  fillDisk();
  const text = { content: { text: '米', files: [] } };
  const moment = { ...text, client_id: 'a/2', moment_time: 1e12 };
  const call = async (...args: Parameters<typeof mama.call>) => (await mama.call(...args)).code;
  expect(await call('POST /2/vog/moment/precreate/multi', family, [moment])).toBe(507);
  expect(await call('PATCH moment/edit', at(card), text)).toBe(507);
  expect(await call('DELETE moment/multi/del', { ...family, client_id: 'a' }, ['a/2'])).toBe(507);

  await openPhone('13800000001');
  expect(await logIn('13800000002')).toMatchObject({ status: 507 });
  expect(await call('GET moment', { ...family, method: 'down' })).toBe(0);
  expect(await call('POST moment/multi/get', {}, [at(card)])).toBe(0);
  expect(await call('POST family/invitations/refuse', { invite_id: '1' })).toBe(0);
  expect(await call('POST file/upload/status', {}, { upload_id: '1' })).toBe(0);
  expect(await call('DELETE moment', at(card))).toBe(0);
});

test('what is on its way while the disk gets full is refused', async () => {
  vi.mocked(statfsSync).mockReset();
  const { mama, family } = await openMoments();
  async function* send() {
    fillDisk();
    yield JSON.stringify([{ client_id: 'a/1', moment_time: 1e12, content: { files: [] } }]);
  }
  const call = 'POST /2/vog/moment/precreate/multi';
  expect(await mama.call(call, family, Readable.from(send()))).toMatchObject({ code: 507 });
});

test('what is deleted leaves its room to what people write next', async () => {
  vi.mocked(statfsSync).mockReset();
  const { mama, create, at, edit } = await openMoments();
  const text = 'a'.repeat(100_000);
  const card = await create(mama, 'a/1', [], { content: { text, files: [] } });
  const other = await create(mama, 'a/2');
  fillDisk(20 * 2 ** 20 - 50_000);
  expect(await edit(mama, other, [], '米')).toMatchObject({ code: 507 });
  await mama.call('DELETE moment', at(card));
  expect(await edit(mama, other, [], '米')).toMatchObject({ code: 0 });
});
