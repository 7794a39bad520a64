/*
 * Stops downloads halfway to see that a break leaves no file behind and that a finished one has
 * all its bytes. Requests for whole files are fetched from the real server, then redirected to a
 * small local one that sends half and keeps the rest until release is called. The sizes noted on
 * the way are compared with the files in the phone's folder.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { FrameLocator, Page, Request } from 'playwright';
import { expect, onTestFinished, test } from 'vitest';
import { Owner } from './account';
import { choose } from './panel';
import { openPhone, press, pressAndHear } from './phone';
import { publishMoments } from './publish_moments';

/** The whole file, and neither a smaller picture nor a piece for the player. */
const isDownload = (request: Request) =>
  request.resourceType() === 'fetch' && !decodeURIComponent(request.url()).includes('quality=');

/** Sends the files that the app saves, but only half of each before they are released. */
async function holdDownloads(phone: Page) {
  const sizes: number[] = [];
  // Holds the file that was asked for last, so the test must not start two downloads at the same
  // moment.
  let body: Buffer = Buffer.of();
  const held: (() => void)[] = [];
  const server = createServer((_request, response) => {
    // An odd length gives a fraction, which both cuts round down: of 101 bytes, 50 go out first
    // and 51 later.
    const half = body.length / 2;
    response.writeHead(200, {
      'Access-Control-Allow-Origin': '*',
      'Content-Length': body.length,
    });
    response.write(body.subarray(0, half));
    const rest = body.subarray(half);
    held.push(() => response.end(rest));
  });
  await new Promise<void>((resolve) => server.listen(0, resolve));
  onTestFinished(() => void server.close());
  const { port } = server.address() as AddressInfo;
  await phone.route('**/media?*', async (route, request) => {
    if (!isDownload(request)) return route.continue();
    body = await (await route.fetch()).body();
    sizes.push(body.length);
    // A fulfilled route gives its whole body at once, so the redirect to the server is what allows
    // a pause in the middle.
    return route.fulfill({ status: 307, headers: { location: `http://localhost:${port}/` } });
  });
  return {
    /** Of each file that was asked for. */
    sizes,
    release() {
      // The splice empties the list, so no response is ended twice. Those of cancelled downloads
      // are ended here too.
      for (const finish of held.splice(0)) finish();
    },
  };
}

/** The sizes of all that lies in the phone's folder for saved files. */
function listSaved(phone: Page) {
  return phone.evaluate(async () => {
    let folder = await navigator.storage.getDirectory();
    for (const name of ['storage', 'emulated', '0', '禾苗册']) {
      // Created if missing, so a phone that has saved nothing gives an empty list and no error.
      folder = await folder.getDirectoryHandle(name, { create: true });
    }
    const sizes: number[] = [];
    for await (const file of folder.values()) {
      sizes.push((await (file as FileSystemFileHandle).getFile()).size);
    }
    return sizes;
  });
}

/** A mother's phone, with a photo and a video that a grandmother has published. */
async function openAlbum() {
  const [mother, grandma] = await Promise.all(
    ['13350000011', '13350000012'].map((number) => Owner.logIn(number)),
  );
  if (!mother || !grandma) throw new Error('Two phones are needed');
  const familyId = await mother.createFamily('小禾');
  await grandma.join(familyId, await mother.inviteByLink(familyId));
  const time = Date.now() - 9 * 86_400_000;
  await publishMoments(grandma, familyId, [{ time, text: '九天前', photos: 1, hasVideo: true }]);
  const { phone, app } = await openPhone(mother);
  await app.getByRole('tab', { name: '禾苗册' }).waitFor();
  await choose(phone, 'Notifications', 'Allowed');
  await choose(phone, 'Photos', 'Allowed');
  return { phone, app };
}

const hear = (app: FrameLocator, words: string) =>
  app.getByRole('alert').getByText(words).waitFor();

test('a photo and a video are saved whole or not at all, whatever comes between', async () => {
  const { phone, app } = await openAlbum();
  const { sizes, release } = await holdDownloads(phone);
  // Half of an odd length is just under 50 percent, hence 49 as well.
  const halfway = app
    .getByRole('progressbar', { name: '下载进度' })
    .and(app.locator('[aria-valuenow="49"], [aria-valuenow="50"]'));
  const tapDownload = async () => {
    await app.getByRole('heading', { name: '/2' }).waitFor();
    // The card below has a menu, too.
    await app.getByRole('button', { name: '更多' }).last().click();
    await press(app, '下载');
  };

  await press(app, '照片1');
  await tapDownload();
  await halfway.waitFor();
  // The listening starts before the network goes, as the alert may not stay for long.
  await Promise.all([hear(app, '网络不稳定，已取消本地下载'), choose(phone, 'Network', 'None')]);
  await choose(phone, 'Network', 'Wi-Fi');

  await tapDownload();
  await halfway.waitFor();
  await pressAndHear(app, '关闭', '已取消本次下载');
  expect(await listSaved(phone)).toEqual([]);

  await press(app, '照片1');
  await tapDownload();
  await halfway.waitFor();
  await tapDownload();
  await Promise.all([hear(app, '图片已保存至/storage/emulated/0/禾苗册/IMG_'), release()]);
  // One was cut off by the network, one was closed, and this is the third: the second tap during
  // the download has asked for nothing.
  expect(sizes).toHaveLength(3);
  expect(await listSaved(phone)).toEqual([sizes[2]]);
  await press(app, '关闭');

  await choose(phone, 'Network', 'Mobile');
  await press(app, '视频2');
  await tapDownload();
  await press(app, '确定');
  await halfway.waitFor();
  await Promise.all([hear(app, '视频已保存至/storage/emulated/0/禾苗册/VID_'), release()]);
  // The first two downloads were cancelled, so the photo and the video start at index 2. The
  // folder's order isn't fixed, so both sides are sorted in the same way.
  expect((await listSaved(phone)).toSorted()).toEqual(sizes.slice(2).toSorted());
  await phone.getByText('302 photos and videos').waitFor();
});
