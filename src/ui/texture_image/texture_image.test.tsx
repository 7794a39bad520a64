import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { cleanup, render } from 'vitest-browser-react';
import { Messenger } from '../../platform/channels/messenger';
import { takeErrors } from '../../platform/test_errors';
import { type DataSource, sourceIn } from './data_source';
import { TextureImage } from './texture_image';
import { textureImageCache } from './texture_image_cache';
import { TextureImageController } from './texture_image_controller';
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

test('the textures used last are kept, 32 of them and any that a view still shows', async () => {
  await render(<TextureImage provider={new TestProvider('shown')} fit="cover" />);
  for (let index = 0; index < 33; index++) {
    void new TestProvider(`gone ${index}`).resolveImage().dispose();
  }
  await vi.waitFor(() => expect(count('create')).toBe(34));
  await vi.waitFor(() => expect(count('dispose')).toBe(1));
  await cleanup();
  await vi.waitFor(() => expect(count('dispose')).toBe(2));
});

test('a texture given up while it is created is released once it is there', async () => {
  const controller = new TextureImageController(new TestProvider('red'));
  controller.attach();
  void controller.initialize();
  await controller.dispose();
  expect(calls).toEqual(['create', 'listen', 'cancel', 'dispose']);
  expect(controller.isDisposed).toBe(true);
});

test('a picture that could not be found is looked for again by the next view', async () => {
  const missing = new TestProvider('red', async () => undefined);
  const controller = missing.resolveImage();
  await vi.waitFor(() => expect(takeErrors()).toEqual([new Error('There is no picture to show')]));
  await controller.dispose();
  expect(controller.isDisposed).toBe(true);

  await render(<TextureImage provider={new TestProvider('red')} fit="cover" />);
  await expect.poll(() => getImages()).toHaveLength(1);
});

test('a picture that could not be loaded is loaded again for the next view', async () => {
  const broken = async () => ({
    ...draw('red'),
    type: 'file' as const,
    uri: 'file:///DCIM/lost.jpg',
  });
  const controller = new TestProvider('red', broken).resolveImage();
  await vi.waitFor(() => expect(controller.value.errorDescription).toContain('NotFoundError'));

  await render(<TextureImage provider={new TestProvider('red')} fit="cover" />);
  await expect.poll(() => getImages()).toHaveLength(1);
  expect(controller.value.size).toEqual({ width: 20, height: 10 });
  await controller.dispose();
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
  const folder = await root.getDirectoryHandle('DCIM', { create: true });
  const file = await folder.getFileHandle('小米 1%.jpg', { create: true });
  const write = async (photo: Blob) => photo.stream().pipeTo(await file.createWritable());
  await write(await takePhoto(30, 40));

  const uri = 'file:///DCIM/小米 1%.jpg';
  const createProvider = (targetWidth: number) =>
    new TestProvider(uri, async () => ({ type: 'file', uri, blendMode: sourceIn, targetWidth }));
  const open = async (targetWidth: number) => {
    const controller = new TextureImageController(createProvider(targetWidth));
    controller.attach();
    await controller.initialize();
    return controller;
  };
  for (const [targetWidth, size] of [
    [400, { width: 30, height: 40 }],
    [-1, { width: 30, height: 40 }],
    [15, { width: 15, height: 20 }],
  ] as const) {
    const controller = await open(targetWidth);
    expect(controller.value.size).toEqual(size);
    await controller.dispose();
  }

  const controller = await open(15);
  const { address = '' } = controller;
  await controller.repaint(createProvider(15));
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(controller.address).toBe(address);
  expect((await fetch(address)).ok).toBe(true);

  await write(await takePhoto(30, 20));
  await controller.repaint(createProvider(15));
  await expect.poll(() => controller.value.size).toEqual({ width: 15, height: 10 });
  await expect(fetch(address)).rejects.toThrow();

  const { address: lastAddress = '' } = controller;
  await controller.dispose();
  await expect(fetch(lastAddress)).rejects.toThrow();
  await root.removeEntry('DCIM', { recursive: true });
});

test('what no view waits for any longer holds up no other picture', async () => {
  const open = async (query: string) => {
    const uri = `/test?type=image/svg%2Bxml&${query}`;
    const controller = new TextureImageController(new TestProvider(uri, async () => load(uri)));
    controller.attach();
    void controller.initialize();
    await vi.waitFor(() => expect(controller.textureId).toBeDefined());
    return controller;
  };
  // As many as the browser loads at a time, and more.
  const slow = Array.from({ length: 10 }, (_, index) => open(`head=3000&index=${index}`));
  for (const controller of await Promise.all(slow)) await controller.dispose();
  const controller = await open(`body=${encodeURIComponent(svg('red'))}`);
  await expect.poll(() => controller.address).toBeDefined();
  await controller.dispose();
});
