import { useEffect, useRef, useState } from 'react';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page as screen, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { takeErrors } from '../../platform/test_errors';
import { ErrorBoundary } from './error_boundary';
import { Navigator } from './navigator';
import { NavigatorView } from './navigator_view';
import type { RouteSettings, Transition } from './route';
import { fade, slideFromBelow } from './transitions';
import { useBackGuard } from './use_back_guard';

/** Nobody waits for its end. */
const slow: Transition = { ...slideFromBelow, duration: 600_000, easing: 'linear' };
const dialog: RouteSettings = {
  view: () => <p>Really?</p>,
  isOpaque: false,
  barrier: { color: 'rgb(0 0 0 / 50%)', isDismissible: true },
  transition: fade,
};

let navigator: Navigator;

beforeEach(async () => {
  navigator = new Navigator();
  navigator.openContainer({ id: '1', name: 'main' }, { view: () => <Counter /> });
  await render(<NavigatorView navigator={navigator} />);
});

function Counter() {
  const [count, setCount] = useState(0);
  return (
    <div
      data-testid="list"
      style={{ position: 'relative', zIndex: 1, height: 100, overflow: 'auto' }}
    >
      <button type="button" onClick={() => setCount(count + 1)}>
        Taps: {count}
      </button>
      <div style={{ height: 500 }} />
    </div>
  );
}

function Unclean() {
  useEffect(() => () => {
    throw new Error('broken');
  });
  return null;
}

/** The layer that shows the text. */
function getLayer(text: string) {
  const layer = screen.getByText(text, { exact: false }).element().closest('[tabindex]');
  if (!(layer instanceof HTMLElement)) throw new Error(`Nothing shows "${text}"`);
  return layer;
}

function findAnimation(text: string) {
  const [animation] = getLayer(text).getAnimations({ subtree: true });
  if (!animation) throw new Error(`"${text}" doesn't move`);
  return animation;
}

test('a covered page is out of sight and reach, and comes back as it was', async () => {
  await screen.getByRole('button').click();
  screen.getByTestId('list').element().scrollTop = 40;
  const home = getLayer('Taps: 1');

  const route = navigator.push({ name: '/a', view: () => 'Page A', transition: slideFromBelow });
  await expect.poll(() => home).toHaveAttribute('data-offstage');
  expect(home.inert).toBe(true);
  expect(screen.getByTestId('list').element().checkVisibility()).toBe(false);

  route.close();
  await expect.poll(() => home).not.toHaveAttribute('data-offstage');
  expect(home.inert).toBe(false);
  expect(home).toHaveTextContent('Taps: 1');
  expect(screen.getByTestId('list').element().scrollTop).toBe(40);
});

test('the page below stays in sight until the code of the new one is there', async () => {
  let load = (_: string) => {};
  const view = () => new Promise<string>((resolve) => (load = resolve));
  const route = navigator.push({ name: '/a', view });
  await expect.poll(() => getLayer('Taps').inert).toBe(true);
  expect(getLayer('Taps')).not.toHaveAttribute('data-offstage');

  load('Page A');
  await expect.poll(() => getLayer('Taps')).toHaveAttribute('data-offstage');
  expect(getLayer('Page A')).toBeVisible();
  route.close();

  const early = navigator.push({ name: '/b', view, transition: slow });
  await expect.poll(() => getLayer('Taps').inert).toBe(true);
  early.close();
  await expect.poll(() => navigator.layers).toHaveLength(1);
});

test('a page that made way before its code was there never shows up', async () => {
  let load = (_: string) => {};
  navigator.push({ name: '/a', view: () => new Promise<string>((resolve) => (load = resolve)) });
  await expect.poll(() => getLayer('Taps').inert).toBe(true);
  navigator.replace({ name: '/b', view: () => <p>Page B</p>, transition: slow });
  await expect.element(screen.getByText('Page B')).toBeInTheDocument();
  load('Page A');
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(document.body).not.toHaveTextContent('Page A');
});

test('a page that can not be loaded stays empty and can be left, also before that is known', async () => {
  const failure = new Error('offline');
  const emptied: unknown[] = [];
  onTestFinished(ErrorBoundary.failures.subscribe((error) => emptied.push(error)));
  const route = navigator.push({ name: '/a', view: () => Promise.reject(failure) });
  await expect.poll(() => getLayer('Taps')).toHaveAttribute('data-offstage');
  expect(takeErrors()).toEqual([failure]);
  route.close();

  let fail = (_: Error) => {};
  const view = () => new Promise<never>((_, reject) => (fail = reject));
  const early = navigator.push({ name: '/b', view });
  await expect.poll(() => getLayer('Taps').inert).toBe(true);
  early.close();
  fail(failure);
  await expect.poll(takeErrors).toEqual([failure]);
  expect(emptied).toEqual([failure]);
  await screen.getByRole('button').click();
});

test('a page closed while it comes in turns back from where it is', async () => {
  const route = navigator.push({ name: '/a', view: () => <p>Page A</p>, transition: slow });
  await expect.element(screen.getByText('Page A')).toBeInTheDocument();
  const animation = findAnimation('Page A');
  animation.currentTime = 1000;

  route.close();
  await expect.poll(() => animation.playbackRate).toBe(-1);
  expect(animation.currentTime).toBeLessThanOrEqual(1000);
  expect(getLayer('Page A').inert).toBe(true);
  expect(getLayer('Taps').inert).toBe(false);

  animation.finish();
  await expect.element(screen.getByText('Page A')).not.toBeInTheDocument();
});

test('a dialog closed before anyone has seen it is gone at once', async () => {
  const route = navigator.push({ ...dialog, transition: slow });
  await expect.element(screen.getByText('Really?')).toBeInTheDocument();
  findAnimation('Really?').currentTime = 0;
  route.close();
  await expect.poll(() => navigator.layers).toHaveLength(1);
});

test('a page that has come in leaves on the same way back', async () => {
  const route = navigator.push({ name: '/a', view: () => <p>Page A</p>, transition: slow });
  await expect.element(screen.getByText('Page A')).toBeInTheDocument();
  findAnimation('Page A').finish();
  await expect.poll(() => getLayer('Taps')).toHaveAttribute('data-offstage');

  route.close();
  await expect.poll(() => findAnimation('Page A').playState).toBe('running');
  const { top } = screen.getByText('Page A').element().getBoundingClientRect();
  expect(top).toBeLessThan(innerHeight / 2);
  findAnimation('Page A').finish();
  await expect.element(screen.getByText('Page A')).not.toBeInTheDocument();
});

test('a tap on the barrier asks the guards, unless it is to do nothing', async () => {
  const barrierTap = () => userEvent.click(document.body, { position: { x: 5, y: 400 } });
  let mayLeave = false;
  const route = navigator.push(dialog);
  route.guards.push(() => mayLeave);
  await expect.element(screen.getByText('Really?')).toBeVisible();
  expect(getLayer('Taps')).not.toHaveAttribute('data-offstage');
  await expect.poll(() => route.hasEntered).toBe(true);

  await screen.getByText('Really?').click();
  await barrierTap();
  expect(route.isOpen).toBe(true);
  mayLeave = true;
  await barrierTap();
  expect(route.isOpen).toBe(false);

  const cover = navigator.push({ ...dialog, barrier: { color: 'red', isDismissible: false } });
  await expect.poll(() => cover.hasEntered).toBe(true);
  await barrierTap();
  expect(cover.isOpen).toBe(true);
});

function GuardedPage() {
  const [hasText, setHasText] = useState(false);
  useBackGuard(() => !hasText);
  return <input aria-label="Diary" onChange={(event) => setHasText(event.target.value !== '')} />;
}

test('the second tap of a double tap does nothing', async () => {
  const route = navigator.push({ ...dialog, transition: slow });
  await expect.element(screen.getByText('Really?')).toBeInTheDocument();
  (document.elementFromPoint(5, 400) as HTMLElement).click();
  expect(route.isOpen).toBe(true);

  findAnimation('Really?').currentTime = 1000;
  route.close();
  await expect.poll(() => getLayer('Taps').inert).toBe(false);
  const { x, y } = screen.getByRole('button').element().getBoundingClientRect();
  (document.elementFromPoint(x + 5, y + 5) as HTMLElement).click();
  await expect.element(screen.getByRole('button')).toHaveTextContent('Taps: 0');
});

function FocusedPage() {
  const input = useRef<HTMLInputElement>(null);
  useEffect(() => input.current?.focus(), []);
  return <input ref={input} aria-label="Name" />;
}

test('a page that focuses a field at once still comes in from below', async () => {
  navigator.push({ name: '/a', view: () => <FocusedPage />, transition: slow });
  await expect.poll(() => document.activeElement).toHaveAttribute('aria-label', 'Name');
  const { top } = screen.getByLabelText('Name').element().getBoundingClientRect();
  expect(top).toBeGreaterThan(innerHeight / 2);
});

test('a sheet comes in by its own height', async () => {
  const sheet = <div style={{ height: 200, placeSelf: 'end stretch' }}>Menu</div>;
  navigator.push({ ...dialog, view: () => sheet, transition: slow });
  await expect.element(screen.getByText('Menu')).toBeInTheDocument();
  findAnimation('Menu').currentTime = 300_000;
  const { top } = screen.getByText('Menu').element().getBoundingClientRect();
  expect(top).toBeCloseTo(innerHeight - 100, -1);
});

test('a guard of a view sees its latest state, and goes with it', async () => {
  const route = navigator.push({ name: '/a', view: () => <GuardedPage /> });
  await screen.getByLabelText('Diary').fill('first steps');
  await navigator.back();
  expect(route.isOpen).toBe(true);
  await screen.getByLabelText('Diary').fill('');
  await navigator.back();
  expect(route.isOpen).toBe(false);
  await expect.poll(() => route.guards).toEqual([]);
});

test('the keyboard goes to the new route and back to where it was', async () => {
  await screen.getByRole('button').click();
  const route = navigator.push(dialog);
  await expect.poll(() => document.activeElement === getLayer('Really?')).toBe(true);
  route.close();
  const button = screen.getByRole('button').element();
  await expect.poll(() => document.activeElement).toBe(button);
});

function Broken(): never {
  throw new Error('broken');
}

test('a view that breaks leaves the others alive', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const hideToast = navigator.overlay.insert(<Broken />);
  const route = navigator.push({ name: '/a', view: () => <Broken /> });
  await expect.poll(() => console.error).toHaveBeenCalledTimes(2);
  route.close();
  hideToast();
  await screen.getByRole('button').click();
  await expect.element(screen.getByRole('button')).toHaveTextContent('Taps: 1');
});

test('an error while views go leaves the others alive', async () => {
  const route = navigator.push({ name: '/a', view: () => <Unclean /> });
  const hide = navigator.overlay.insert(<Unclean />);
  await expect.poll(() => getLayer('Taps')).toHaveAttribute('data-offstage');
  route.close();
  hide();
  await screen.getByRole('button').click();
  await expect.element(screen.getByText('Taps: 1')).toBeInTheDocument();
});

test('a motion that the browser refuses is left out', async () => {
  const transition = { ...slow, easing: 'wobbly' };
  const route = navigator.push({ name: '/a', view: () => <p>Page A</p>, transition });
  await expect.poll(() => getLayer('Taps')).toHaveAttribute('data-offstage');
  route.close();
  await screen.getByRole('button').click();
  expect(takeErrors()).toEqual([expect.any(TypeError), expect.any(TypeError)]);
});

test('the overlay lies above all routes and lets taps through', async () => {
  const hide = navigator.overlay.insert(<p style={{ margin: 0 }}>Saved</p>);
  navigator.overlay.insert('Sent');
  await screen.getByRole('button').click();
  expect(getLayer('Taps')).toHaveTextContent('Taps: 1');
  navigator.push(dialog);
  await expect.element(screen.getByText('Really?')).toBeVisible();
  const toast = screen.getByText('Saved').element() as HTMLElement;
  toast.style.pointerEvents = 'auto';
  expect(document.elementFromPoint(5, 5)).toBe(toast);
  hide();
  await expect.element(screen.getByText('Saved')).not.toBeInTheDocument();
  await expect.element(screen.getByText('Sent')).toBeVisible();
});
