import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { cleanup, render } from 'vitest-browser-react';
import { Messenger } from '../../platform/channels/messenger';
import { encodeBase64 } from '../../platform/encode_base64';
import { network } from '../../platform/network';
import { connectTestHost } from '../../platform/test_host';
import { type DataSource, sourceIn } from './data_source';
import { TextureImage } from './texture_image';
import { textureImageCache } from './texture_image_cache';
import { TextureImageProvider } from './texture_image_provider';

class TestProvider extends TextureImageProvider {
  readonly type = 'network';

  constructor(
    readonly uri: string,
    readonly dataSourceFromProvider = async (): Promise<DataSource | undefined> => draw(uri),
  ) {
    super();
  }

  get key() {
    return this.uri;
  }
}

/** A picture twice as wide as high. */
const draw = (color: string) => load(`data:image/svg+xml,${svg(color)}`);

const svg = (color: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="20" height="10"><path fill="${color}" d="M0 0h20v10H0z"/></svg>`;

const load = (uri: string): DataSource => ({ type: 'network', uri, blendMode: sourceIn });

/** What the app has told the texture component. */
let calls: string[];

const count = (method: string) => calls.filter((call) => call === method).length;

beforeEach(() => {
  calls = [];
  const { call } = Messenger.prototype;
  vi.spyOn(Messenger.prototype, 'call').mockImplementation(function (this: Messenger, ...args) {
    if (args[1] !== 'event') calls.push(args[1]);
    return call.apply(this, args);
  });
});

afterEach(async () => {
  await cleanup();
  textureImageCache.clear();
});

const getImages = () => [...document.querySelectorAll('img')];

const getSize = () => getImages().flatMap((image) => [image.naturalWidth, image.naturalHeight]);

test('equal providers share a texture, which is there at once when a view comes back', async () => {
  const view = (
    <TextureImage provider={new TestProvider('red')} width={60} height={60} fit="cover" />
  );
  const views = (
    <div style={{ display: 'flex', width: 80 }}>
      {view}
      <TextureImage provider={new TestProvider('red')} width={40} height={40} fit="contain" />
    </div>
  );
  await render(views);
  await expect.poll(() => getImages().map((image) => image.naturalWidth)).toEqual([20, 20]);
  expect(getImages().map((image) => image.width)).toEqual([60, 40]);
  expect(textureImageCache.get('red')?.value).toMatchObject({
    size: { width: 20, height: 10 },
    frameNumber: 1,
  });
  await cleanup();

  // It is there before the screen is drawn.
  await render(view);
  expect(getImages().map((image) => image.complete)).toEqual([true]);
  expect(count('create')).toBe(1);
  expect(count('dispose')).toBe(0);
});

test('a view shows another picture once it is told to, and the same one stays as it is', async () => {
  const find = vi.fn(async () => draw('red'));
  const { rerender } = await render(
    <TextureImage provider={new TestProvider('red', find)} fit="cover" />,
  );
  await expect.poll(() => getImages()[0]?.src).toContain('red');
  await rerender(<TextureImage provider={new TestProvider('red', find)} fit="cover" />);
  expect(find).toHaveBeenCalledOnce();

  await rerender(<TextureImage provider={new TestProvider('blue')} fit="cover" />);
  expect(getImages()).toEqual([]);
  await expect.poll(() => getImages()[0]?.src).toContain('blue');
});

/** Shows the picture until the returned function is called. */
const show = (provider: TextureImageProvider) => provider.subscribe(() => {});

test('the textures used last are kept, 32 of them and any that a view still shows', async () => {
  await render(<TextureImage provider={new TestProvider('shown')} fit="cover" />);
  const providers = Array.from({ length: 33 }, (_, index) => new TestProvider(`gone ${index}`));
  const leaves = providers.map(show);
  await expect.poll(() => providers.every(({ src }) => src)).toBe(true);
  for (const leave of leaves) leave();
  await expect.poll(() => count('dispose')).toBe(1);
  expect(providers.map(({ src }) => src).indexOf(undefined)).toBe(0);
  expect(getImages()).toHaveLength(1);
  expect(count('create')).toBe(34);
});

test('a texture given up while it is created is released once it is there', async () => {
  const leave = show(new TestProvider('red'));
  // Its id comes in a later turn.
  while (calls.length === 0) await null;
  leave();
  await expect.poll(() => calls).toEqual(['create', 'listen', 'cancel', 'dispose']);
});

test.each([
  ['found', undefined],
  ['loaded', { type: 'file', uri: 'file:///DCIM/lost.jpg', blendMode: sourceIn }],
] as const)('a picture that could not be %s shows once the network is back', async (_, source) => {
  const log = vi.spyOn(console, 'info').mockReturnValue();
  const find = vi.fn(async (): Promise<DataSource | undefined> => source);
  await render(<TextureImage provider={new TestProvider('red', find)} fit="cover" />);
  await expect.poll(() => log).toHaveBeenCalledOnce();
  expect(getImages()).toEqual([]);

  find.mockResolvedValue(draw('red'));
  network.change('none');
  network.change('wifi');
  await expect.poll(() => getImages()[0]?.naturalWidth).toBe(20);
  await cleanup();
  textureImageCache.clear();
  await expect.poll(() => count('create') - count('dispose')).toBe(0);
});

/** A photo taken with the phone upright: the picture lies on its side, and an Exif tag says so. */
async function takePhoto(width: number, height: number) {
  const canvas = new OffscreenCanvas(height, width);
  canvas.getContext('2d');
  const jpeg = await canvas.convertToBlob({ type: 'image/jpeg' });
  const exif =
    '\xff\xe1\0\x22Exif\0\0MM\0*\0\0\0\b\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0\0\0\0\0';
  const bytes = Uint8Array.from(exif, (char) => char.charCodeAt(0));
  return new Blob([jpeg.slice(0, 2), bytes, jpeg.slice(2)]);
}

test('a photo of the phone is upright, no larger than asked for, and follows its file', async () => {
  const root = await navigator.storage.getDirectory();
  const folder = await root.getDirectoryHandle('temporary', { create: true });
  const file = await folder.getFileHandle('小米 1%.jpg', { create: true });
  const write = async (photo: Blob) => photo.stream().pipeTo(await file.createWritable());
  await write(await takePhoto(30, 40));

  const uri = 'file:///temporary/小米 1%.jpg';
  const createProvider = (targetWidth: number) =>
    new TestProvider(`${uri} ${targetWidth}`, async () => ({
      type: 'file',
      uri,
      blendMode: sourceIn,
      targetWidth,
    }));
  for (const [targetWidth, size] of [
    [400, [30, 40]],
    [-1, [30, 40]],
    [15, [15, 20]],
  ] as const) {
    await render(<TextureImage provider={createProvider(targetWidth)} fit="cover" />);
    await expect.poll(getSize).toEqual(size);
    await cleanup();
  }

  const { src = '' } = createProvider(15);
  await render(<TextureImage provider={createProvider(15)} fit="cover" />);
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(getImages()[0]?.src).toBe(src);
  expect((await fetch(src)).ok).toBe(true);
  await cleanup();

  await write(await takePhoto(30, 20));
  await render(<TextureImage provider={createProvider(15)} fit="cover" />);
  await expect.poll(getSize).toEqual([15, 10]);
  await expect(fetch(src)).rejects.toThrow();
  await cleanup();

  // A panorama has to fill a square.
  await write(await takePhoto(80, 20));
  await render(<TextureImage provider={createProvider(20)} fit="cover" />);
  await expect.poll(getSize).toEqual([40, 10]);

  const lastSrc = getImages()[0]?.src ?? '';
  await cleanup();
  textureImageCache.clear();
  await expect.poll(() => fetch(lastSrc).catch(() => 'gone')).toBe('gone');

  const opened = vi.spyOn(URL, 'createObjectURL');
  await write(new Blob(['no photo']));
  await render(<TextureImage provider={createProvider(20)} fit="cover" />);
  await expect.poll(() => opened).toHaveBeenCalledOnce();
  const brokenSrc = opened.mock.results[0]?.value;
  await expect.poll(() => fetch(brokenSrc).catch(() => 'gone')).toBe('gone');
  await root.removeEntry('temporary', { recursive: true });
});

test('a photo that the host serves is never fetched, made smaller by one of the two, and follows its file', async () => {
  const fetched = vi.spyOn(window, 'fetch');
  const take = async (width: number, height: number) =>
    `data:image/jpeg;base64,${encodeBase64(new Uint8Array(await (await takePhoto(width, height)).arrayBuffer()))}`;
  let whole = await take(60, 80);
  let small: string | undefined;
  connectTestHost().handle('host', (_method, args) => {
    return (args as { size?: number }).size === 12 ? (small ?? whole) : whole;
  });
  const uri = 'file:///storage/1A2B-3C4D/1.jpg';
  const show = async (targetWidth: number, size: number[]) => {
    const source = { type: 'file', uri, blendMode: sourceIn, targetWidth } as const;
    const provider = new TestProvider(`${uri} ${targetWidth}`, async () => source);
    await render(<TextureImage provider={provider} fit="cover" />);
    await expect.poll(getSize).toEqual(size);
    const src = getImages()[0]?.src;
    await cleanup();
    return src;
  };
  expect(await show(-1, [60, 80])).toBe(whole);
  const drawn = await show(12, [12, 16]);
  expect(await show(12, [12, 16])).toBe(drawn);
  whole = await take(60, 40);
  await show(12, [12, 8]);
  small = await take(18, 24);
  expect(await show(12, [18, 24])).toBe(small);
  expect(fetched).not.toHaveBeenCalled();
});

test('what no view waits for any longer holds up no other picture', async () => {
  const open = (query: string) => {
    const uri = `/test?type=image/svg%2Bxml&${query}`;
    return new TestProvider(uri, async () => load(uri));
  };
  // As many as the browser loads at a time, and more.
  const slow = Array.from({ length: 10 }, (_, index) => open(`head=600000&index=${index}`));
  const leaves = slow.map(show);
  await expect.poll(() => count('listen')).toBe(10);
  for (const leave of leaves) leave();
  const provider = open(`body=${encodeURIComponent(svg('red'))}`);
  const leave = show(provider);
  await expect.poll(() => provider.src).toBeDefined();
  leave();
});
