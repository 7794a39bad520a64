import { useEffect, useState } from 'react';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { MediaItem } from '../../moments/media/media_item';
import { MediaProvider } from '../../moments/media/media_provider';
import { afterFrame } from '../../platform/after_frame';
import { ChangeNotifier } from '../../platform/change_notifier';
import { files } from '../../platform/files';
import { MediaType } from '../../platform/host_api/gallery_channel';
import { systemBars } from '../../platform/system_bars';
import { connectTestHost } from '../../platform/test_host';
import { showTestPage } from '../../toolkit/navigator/show_test_page';
import { inWindow, type Point, session } from '../../toolkit/test_hand';
import type { GalleryConfig, GalleryViewItem } from './gallery_config';
import { GalleryPhotoViewWrapper } from './gallery_photo_view_wrapper';
import { GalleryThumbnailWidget } from './gallery_thumbnail_widget';
import { LoadErrorWidget } from './load_error_widget';

beforeEach(async () => {
  connectTestHost().handle('host', () => null);
  await session.send('Emulation.setTouchEmulationEnabled', { enabled: true });
});
afterEach(() => session.send('Emulation.setTouchEmulationEnabled', { enabled: false }));

/** The time is in seconds since the epoch, and now without one. */
const touch = (type: string, points: Point[] = [], timestamp?: number) =>
  session.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(inWindow), timestamp });

/** Moves one finger, or several at once. They rest before they are lifted, unless it is a flick. */
async function drag(from: Point[], to: Point[], { isFlick = false } = {}) {
  // The browser hands on one move for each frame.
  const steps = isFlick ? 3 : 10;
  const start = Date.now() / 1000;
  // A busy machine would make a slow drag of it.
  const getTime = (step: number) => (isFlick ? start + step * 0.016 : undefined);
  await touch('touchStart', from, getTime(0));
  for (let step = 1; step <= steps; step++) {
    const points = from.map(([x, y], finger): Point => {
      const [toX, toY] = to[finger] ?? [x, y];
      return [x + ((toX - x) * step) / steps, y + ((toY - y) * step) / steps];
    });
    await touch('touchMove', points, getTime(step));
    if (!isFlick) await afterFrame();
  }
  if (!isFlick) await new Promise((resolve) => setTimeout(resolve, 120));
  await touch('touchEnd', [], getTime(steps));
}

/** A photo of 400 × 300 pixels, which a screen of 375 × 812 shows 281 pixels high. */
async function drawPhoto(path: string) {
  const canvas = new OffscreenCanvas(400, 300);
  canvas.getContext('2d')?.fillRect(0, 0, 400, 300);
  await files.write(path, await canvas.convertToBlob({ type: 'image/jpeg' }));
}

const photo: GalleryViewItem = { isLocal: true, url: '/temporary/photo.jpg' };

async function open(index: number, config: GalleryConfig = {}, below = <p>Below</p>) {
  await drawPhoto('/temporary/photo.jpg');
  await showTestPage(() => below);
  const arrive = vi.fn();
  const galleryItems = [photo, photo, photo];
  const gallery = GalleryPhotoViewWrapper.open(
    index,
    { itemCount: 3, galleryItems, ...config },
    { enabledTransition: true, didPushCallback: arrive },
  );
  await expect.poll(() => arrive.mock.calls.length).toBe(1);
  return gallery;
}

/** The photo in sight, once it is drawn. */
async function findPhoto() {
  const find = () => document.querySelector('[aria-current] canvas');
  await expect.poll(() => find()?.getAttribute('width')).not.toBe('0');
  const element = find();
  if (!element) throw new Error('No photo is in sight');
  return element;
}

const left = [
  [300, 400],
  [60, 405],
] as const;
const right = [
  [60, 400],
  [300, 405],
] as const;

test.each<[string, readonly [Point, Point], { isFlick?: boolean }, number, boolean]>([
  ['to the left', left, {}, 2, true],
  ['to the right', right, {}, 0, true],
  ['a little to the left', [left[0], [240, 400]], {}, 1, true],
  ['a little to the left, as a flick', [left[0], [240, 400]], { isFlick: true }, 2, true],
  [
    'down by an eighth of the screen',
    [
      [180, 300],
      [180, 430],
    ],
    {},
    1,
    false,
  ],
  [
    'down by less',
    [
      [180, 300],
      [180, 390],
    ],
    {},
    1,
    true,
  ],
  [
    'down by less, as a flick',
    [
      [180, 300],
      [180, 385],
    ],
    { isFlick: true },
    1,
    false,
  ],
  [
    'up',
    [
      [180, 500],
      [180, 100],
    ],
    { isFlick: true },
    1,
    true,
  ],
])('a finger goes %s', async (_name, [from, to], options, index, isOpen) => {
  const gallery = await open(1);
  await drag([from], [to], options);
  expect([gallery.currentIndex, gallery.route?.isOpen]).toEqual([index, isOpen]);
});

test('two fingers zoom into a photo, one moves it, and at its edge turns the page', async () => {
  const gallery = await open(1);
  const photo = await findPhoto();
  // The screen is 2.2 times as high as the photo. What lies between the fingers stays there.
  await drag(
    [
      [100, 406],
      [200, 406],
    ],
    [
      [50, 406],
      [250, 406],
    ],
  );
  const { x, width } = photo.getBoundingClientRect();
  expect(width).toBeCloseTo(750, 0);
  expect(x).toBeCloseTo(-150, 0);

  // It comes to its edge, and a little of the page before.
  await drag([[40, 406]], [[240, 406]]);
  await expect.poll(() => photo.getBoundingClientRect().x).toBe(0);
  expect(gallery.currentIndex).toBe(1);
  await drag([[60, 406]], [[330, 406]]);
  expect(gallery.currentIndex).toBe(0);
  // It is no longer zoomed when it comes back.
  await expect.poll(() => photo.getBoundingClientRect().width).toBe(375);
});

test('what is deleted is the photo in sight, and the count follows', async () => {
  const galleryItems = ['a', 'b', 'c', 'd'].map((id) => ({ ...photo, id }));
  const onPageChanged = vi.fn();
  const gallery = await open(3, { itemCount: 4, galleryItems, onPageChanged });
  const steps: unknown[] = [];
  const remove = () => {
    gallery.deleteCurrentImage();
    const ids = galleryItems.map(({ id }) => id).join('');
    steps.push([ids, gallery.getItem(gallery.currentIndex).id]);
  };
  remove();
  await expect.element(screen.getByText('3 / 3')).toBeVisible();
  await drag([right[0]], [right[1]]);
  remove();
  await expect.element(screen.getByText('2 / 2')).toBeVisible();
  expect(steps).toEqual([
    ['abc', 'c'],
    ['ac', 'c'],
  ]);
  expect(onPageChanged.mock.calls).toEqual([[2], [1], [1]]);
});

test('a photo that could not be loaded is tried again, and a tap on it closes the viewer', async () => {
  vi.spyOn(console, 'info').mockReturnValue();
  systemBars.setStyle('dark');
  // Nobody has to wait until it counts as lost.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const missing = { isLocal: true, url: '/temporary/missing.jpg' };
  const gallery = await open(0, {
    galleryItems: [missing, photo],
    itemCount: 2,
    errorChild: (gallery) => <LoadErrorWidget gallery={gallery} />,
  });
  const retry = screen.getByRole('button', { name: '重新加载' });
  await expect.element(retry).toBeVisible();
  await drawPhoto(missing.url);
  await retry.click();
  await findPhoto();
  expect(systemBars.style).toBe('light');
  await screen.elementLocator(document.body).click({ position: { x: 180, y: 400 } });
  expect(gallery.route?.isOpen).toBe(false);
  await expect.poll(() => systemBars.style).toBe('dark');
  await files.delete(missing.url);
});

test('a long press leaves the viewer open', async () => {
  const gallery = await open(1);
  const position = { x: 180, y: 400 };
  await screen.elementLocator(document.body).click({ position, delay: 1000 });
  expect(gallery.route?.isOpen).toBe(true);
});

/** Moves one finger along a way, a frame for each point. */
async function trace(points: readonly Point[]) {
  const start = Date.now() / 1000;
  for (const [step, point] of points.entries()) {
    await touch(step === 0 ? 'touchStart' : 'touchMove', [point], start + step * 0.016);
    await afterFrame();
  }
  await touch('touchEnd', [], start + (points.length - 1) * 0.016);
}

/** Makes a page twice as large by the mouse's wheel. Its left upper corner stays where it is. */
function zoom(element: Element) {
  element.dispatchEvent(new WheelEvent('wheel', { deltaY: -300, bubbles: true }));
}

test('a photo that is pulled and brought back to its very place has its bars again', async () => {
  const gallery = await open(1);
  await trace([
    [180, 300],
    [180, 320],
    [180, 400],
    [180, 320],
  ]);
  expect(gallery.route?.isOpen).toBe(true);
  const count = screen.getByText('2 / 3').element();
  const isSolid = (element: Element | null): boolean =>
    !element || (getComputedStyle(element).opacity === '1' && isSolid(element.parentElement));
  await expect.poll(() => isSolid(count)).toBe(true);
});

test('a flick down the edge of a zoomed photo keeps the page, though the finger strays', async () => {
  const gallery = await open(1);
  zoom(await findPhoto());
  await trace([
    [100, 300],
    [100, 320],
    [102, 321],
    [107, 350],
    [112, 380],
    [117, 410],
  ]);
  expect(gallery.currentIndex).toBe(1);
});

test('a view with a size of its own can be zoomed as far as a photo', async () => {
  const childSize = { width: 1920, height: 1080 };
  await open(0, { itemCount: 1, galleryItems: [{ child: <p>Film</p>, childSize }] });
  const film = screen.getByText('Film').element();
  zoom(film);
  expect(film.getBoundingClientRect().width).toBeCloseTo(750, 0);
});

test('the photo that takes the place of a deleted one is not zoomed', async () => {
  const gallery = await open(0, { galleryItems: [photo, photo, photo] });
  const deleted = await findPhoto();
  zoom(deleted);
  expect(deleted.getBoundingClientRect().width).toBeCloseTo(750, 0);
  gallery.deleteCurrentImage();
  await expect.element(screen.getByText('1 / 2')).toBeVisible();
  expect((await findPhoto()).getBoundingClientRect().width).toBe(375);
});

test('a viewer without pages stays at its place', async () => {
  const gallery = await open(0, { itemCount: 0, galleryItems: [] });
  await drag([left[0]], [left[1]]);
  expect(gallery.currentIndex).toBe(0);
});

test('a finger that is down while the photo takes the place of its thumbnail turns the page', async () => {
  let isLoaded = false;
  const openFile = files.open.bind(files);
  vi.spyOn(files, 'open').mockImplementation(async (path) => {
    await expect.poll(() => isLoaded).toBe(true);
    return openFile(path);
  });
  const thumbnail = <div style={{ width: 375, height: 281 }}>Thumbnail</div>;
  const gallery = await open(0, { galleryItems: [{ ...photo, thumbnail }, photo, photo] });
  await touch('touchStart', [left[0]]);
  isLoaded = true;
  await expect.element(screen.getByText('Thumbnail')).not.toBeInTheDocument();
  for (const x of [280, 200, 100, 60]) {
    await touch('touchMove', [[x, 400]]);
    await afterFrame();
  }
  await touch('touchEnd');
  expect(gallery.currentIndex).toBe(1);
});

test('a second finger that comes late still zooms', async () => {
  await open(1);
  const photo = await findPhoto();
  await touch('touchStart', [[100, 406]]);
  await touch('touchMove', [[100, 386]]);
  await afterFrame();
  const second = [200, 386] as const;
  await touch('touchStart', [[100, 386], second]);
  await touch('touchMove', [[0, 386], second]);
  await afterFrame();
  await touch('touchEnd');
  expect(photo.getBoundingClientRect().width).toBeCloseTo(750, 0);
});

test('the tile of the photo in sight is empty, also after a deletion', async () => {
  const tiles = ['a', 'b'].map((id) => (
    <GalleryThumbnailWidget key={id} heroTag={id} label={id} onTap={() => {}}>
      <p>{id}</p>
    </GalleryThumbnailWidget>
  ));
  const galleryItems = ['a', 'b'].map((id) => ({ ...photo, id }));
  const gallery = await open(0, { itemCount: 2, galleryItems }, <div>{tiles}</div>);
  const findEmpty = () =>
    [...document.querySelectorAll('[data-away]')].map((tile) => tile.getAttribute('data-hero'));
  expect(findEmpty()).toEqual(['a']);
  gallery.deleteCurrentImage();
  await expect.poll(findEmpty).toEqual(['b']);
});

/** Fills its page, each time with another element. */
function SwappedView({ swaps }: { swaps: ChangeNotifier<void> }) {
  const [count, setCount] = useState(0);
  useEffect(() => swaps.subscribe(() => setCount((count) => count + 1)), [swaps]);
  return <p key={count} style={{ position: 'absolute', inset: 0 }}>{`View ${count}`}</p>;
}

test('a page that swaps its elements under a finger still turns', async () => {
  const swaps = new ChangeNotifier<void>();
  const child = <SwappedView swaps={swaps} />;
  const gallery = await open(0, { galleryItems: [{ child }, photo, photo] });
  await touch('touchStart', [left[0]]);
  swaps.notify();
  await expect.element(screen.getByText('View 1')).toBeVisible();
  for (const x of [280, 200, 100, 60]) {
    await touch('touchMove', [[x, 400]]);
    await afterFrame();
  }
  await touch('touchEnd');
  expect(gallery.currentIndex).toBe(1);
});

test('a tap that stops a gliding photo leaves the viewer open, and the next one closes it', async () => {
  const gallery = await open(1);
  const element = await findPhoto();
  const middle = { clientX: innerWidth / 2, clientY: innerHeight / 2 };
  element.dispatchEvent(new WheelEvent('wheel', { deltaY: -600, bubbles: true, ...middle }));
  const slowDown = () => {
    for (const animation of document.getAnimations()) animation.playbackRate = 0.01;
  };
  // Or it could rest before the tap comes.
  addEventListener('touchend', slowDown, { once: true });
  await trace([
    [100, 400],
    [120, 400],
    [140, 400],
    [160, 400],
    [180, 400],
  ]);
  for (const isOpen of [true, false]) {
    await screen.elementLocator(document.body).click({ position: { x: 180, y: 400 } });
    expect(gallery.route?.isOpen).toBe(isOpen);
  }
});

test('on a turned screen the photo in sight is whole, and in the pixels of that screen', async () => {
  const gallery = await open(1);
  zoom(await findPhoto());
  await screen.viewport(812, 375);
  onTestFinished(() => screen.viewport(375, 812));
  const photo = await findPhoto();
  await expect
    .poll(() => photo.getBoundingClientRect().toJSON())
    .toMatchObject({ x: 0, width: 812 });
  await expect.poll(() => photo.getAttribute('width')).toBe('400');
  expect(gallery.currentIndex).toBe(1);
});

test('what the host serves is loaded about as large as the screen, and whole once it is zoomed', async () => {
  connectTestHost().handle('host', (_method, args) => {
    const { size } = args as { size?: number };
    // So small that it doesn't fill the screen, and its own size shows.
    const height = size ? size / 3 : 3000;
    const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="${2 * height}" height="${height}"/>`;
    return `data:image/svg+xml,${encodeURIComponent(picture)}`;
  });
  const mediaItem = MediaItem.of({ mediaType: MediaType.photo, path: '/DCIM/1.jpg' });
  const imageProvider = new MediaProvider({ mediaItem, isOrigin: true });
  await open(0, { itemCount: 1, galleryItems: [{ imageProvider }] });
  const photo = await findPhoto();
  expect(photo).toMatchObject({ width: 250, height: 125 });
  const findWhole = () => document.querySelector('[aria-current] img');
  expect(findWhole()).toBe(null);
  zoom(photo);
  await expect.poll(findWhole).toMatchObject({ naturalHeight: 3000 });
});

test('a GIF moves: the browser shows the file itself', async () => {
  const gif = await fetch('data:image/gif;base64,R0lGODdhAQABAIAAAP///////ywAAAAAAQABAAACAkQBADs=');
  await files.write('/temporary/moving.gif', await gif.blob());
  await open(0, { itemCount: 1, galleryItems: [{ isLocal: true, url: '/temporary/moving.gif' }] });
  const find = () => document.querySelector('[aria-current] img');
  await expect.poll(find).toMatchObject({ naturalWidth: 1 });
});

/** A server whose photos come as slowly as the test wants. */
function servePhotos() {
  const requests: { url: string; signal: AbortSignal; send: (piece: Uint8Array) => void }[] = [];
  vi.spyOn(window, 'fetch').mockImplementation(async (url, { signal } = {}) => {
    const body = new ReadableStream({
      start: (stream) =>
        void requests.push({
          url: String(url),
          signal: signal ?? new AbortController().signal,
          send: (piece) => stream.enqueue(piece),
        }),
    });
    return new Response(body);
  });
  return requests;
}

test('what is out of reach is no longer loaded', async () => {
  const requests = servePhotos();
  const galleryItems = [0, 1, 2, 3, 4, 5].map((page) => ({ url: `https://photos.test/${page}` }));
  const gallery = await open(0, { itemCount: 6, galleryItems });
  await expect.poll(() => requests).toHaveLength(3);
  gallery.showPage(4);
  await expect.poll(() => requests).toHaveLength(6);
  const getLoading = () =>
    requests.filter(({ signal }) => !signal.aborted).map(({ url }) => url.slice(-1));
  await expect.poll(getLoading).toEqual(['2', '3', '4', '5']);
});

test('all that stands for a photo which still loads lies in the middle of the page', async () => {
  servePhotos();
  const thumbnail = [<p key="photo">Small photo</p>, <p key="spinner">Spinner</p>];
  await open(0, { itemCount: 1, galleryItems: [{ url: 'https://photos.test/1', thumbnail }] });
  for (const name of ['Small photo', 'Spinner']) {
    const { top, bottom } = screen.getByText(name).element().getBoundingClientRect();
    expect((top + bottom) / 2).toBeCloseTo(innerHeight / 2, 0);
  }
});

test('a photo is not lost while the phone still looks for its file', async () => {
  const openFile = vi.spyOn(files, 'open').mockReturnValue(new Promise(() => {}));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  onTestFinished(() => void vi.useRealTimers());
  await open(0, { errorChild: () => <p>Lost</p> });
  await expect.poll(() => openFile).toHaveBeenCalled();
  vi.advanceTimersByTime(60_000);
  await afterFrame();
  expect(document.body.textContent).not.toContain('Lost');
});

test('a photo counts as lost 15 seconds after its last piece', async () => {
  const requests = servePhotos();
  const errorChild = () => <p>Lost</p>;
  const galleryItems = [{ url: 'https://photos.test/1' }];
  const gallery = await open(0, { itemCount: 1, galleryItems, errorChild });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  gallery.retryLoadCurrentImage();
  // Each look that fails moves the clock on by the time until the next one.
  await expect.poll(() => requests, { interval: 0 }).toHaveLength(2);
  const isLost = () => document.body.textContent.includes('Lost');
  for (const _ of [1, 2]) {
    vi.advanceTimersByTime(14_000);
    requests[1]?.send(new Uint8Array(1));
    for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
    expect(isLost()).toBe(false);
  }
  vi.advanceTimersByTime(15_000);
  await expect.poll(isLost).toBe(true);
});
