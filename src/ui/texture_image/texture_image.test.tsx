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
function draw(color: string): DataSource {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="20" height="10"><path fill="${color}" d="M0 0h20v10H0z"/></svg>`;
  return { type: 'network', uri: `data:image/svg+xml,${svg}`, blendMode: sourceIn };
}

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
  vi.restoreAllMocks();
});

const getImages = () => [...document.querySelectorAll('img')];

test('equal providers share a texture, which is there at once when a view comes back', async () => {
  const view = (
    <TextureImage provider={new TestProvider('red')} width={60} height={60} fit="cover" />
  );
  const views = (
    <>
      {view}
      <TextureImage provider={new TestProvider('red')} width={40} height={40} fit="contain" />
    </>
  );
  await render(views);
  await expect.poll(() => getImages().map((image) => image.naturalWidth)).toEqual([20, 20]);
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

test('a file of the phone is no larger than asked for, and open as long as its texture lives', async () => {
  const root = await navigator.storage.getDirectory();
  const folder = await root.getDirectoryHandle('DCIM', { create: true });
  const file = await folder.getFileHandle('小米 1%.png', { create: true });
  const canvas = new OffscreenCanvas(30, 40);
  canvas.getContext('2d');
  await (await canvas.convertToBlob()).stream().pipeTo(await file.createWritable());

  const uri = 'file:///DCIM/小米 1%.png';
  const open = async (targetWidth?: number) => {
    const source: DataSource = { type: 'file', uri, blendMode: sourceIn, targetWidth };
    const controller = new TextureImageController(new TestProvider(uri, async () => source));
    controller.attach();
    await controller.initialize();
    return controller;
  };
  for (const [targetWidth, size] of [
    [15, { width: 15, height: 20 }],
    [400, { width: 30, height: 40 }],
    [-1, { width: 30, height: 40 }],
  ] as const) {
    const controller = await open(targetWidth);
    expect(controller.value.size).toEqual(size);
    await controller.dispose();
  }

  const controller = await open(15);

  const { address = '' } = controller;
  expect((await fetch(address)).ok).toBe(true);
  await controller.dispose();
  await expect(fetch(address)).rejects.toThrow();
  await root.removeEntry('DCIM', { recursive: true });
});
