import { beforeEach, describe, expect, test } from 'vitest';
import { Navigator, type RouteChange } from './navigator';
import type { RouteSettings } from './route';

const slide = { keyframes: [{ opacity: 0 }, {}], duration: 250 };
const page = (name: string): RouteSettings<string> => ({
  name,
  view: () => name,
  transition: slide,
});
const dialog: RouteSettings<string> = { view: () => 'dialog', isOpaque: false, transition: slide };

let navigator: Navigator;
let changes: string[];

/** The names of the layers, the lowest first: "(name)" is out of sight, "~name" has left the stack. */
function getLayers() {
  return navigator.layers
    .map((route) => {
      const name = `${route.isOpen ? '' : '~'}${route.name ?? 'dialog'}`;
      return navigator.isOffstage(route) ? `(${name})` : name;
    })
    .join(' ');
}

/** Ends all transitions that are running. */
function wait() {
  for (const route of navigator.layers) navigator.endTransition(route);
}

function describeChange({ type, route, previous, container }: RouteChange) {
  const change = `${type} ${route.name ?? 'dialog'} ${previous ? (previous.name ?? 'dialog') : '-'}`;
  return container ? `${change}, container ${container}` : change;
}

beforeEach(() => {
  navigator = new Navigator();
  navigator.openContainer({ id: '1', name: 'main' }, page(''));
  changes = [];
  navigator.changes.subscribe((change) => changes.push(describeChange(change)));
});

test('a route completes with what it was closed with, at once', async () => {
  const route = navigator.push(page('/a'));
  route.close('done');
  route.close('again');
  expect(route.isOpen).toBe(false);
  expect(await route.result).toBe('done');
  expect(getLayers()).toBe('/ ~/a');
});

test('a handle closes its own route only, however deep it lies', async () => {
  const a = navigator.push(page('/a'));
  const b = navigator.push(page('/b'));
  navigator.push(page('/c'));
  wait();

  b.close('b');
  a.close();
  expect(await b.result).toBe('b');
  expect(getLayers()).toBe('(/) /c');
  expect(changes.slice(3)).toEqual(['remove /b /a', 'remove /a /']);
});

test('what lies below stays in sight until a page has moved in, and under a dialog', () => {
  navigator.push(page('/a'));
  expect(getLayers()).toBe('/ /a');
  wait();
  expect(getLayers()).toBe('(/) /a');

  const over = navigator.push(dialog);
  wait();
  expect(getLayers()).toBe('(/) /a dialog');

  over.close();
  expect(getLayers()).toBe('(/) /a ~dialog');
  wait();
  navigator.top?.close();
  expect(getLayers()).toBe('/ ~/a');
});

test('a page that has moved out hides nothing while the next one comes in', () => {
  const route = navigator.push(page('/a'));
  wait();
  route.close();
  navigator.push(page('/b'));
  navigator.endTransition(route);
  expect(getLayers()).toBe('/ /b');
});

test('a listener that navigates leaves the others their order', () => {
  const navigateFirst = new Navigator();
  const heard: string[] = [];
  navigateFirst.changes.subscribe(({ route }) => {
    if (route.name === '/a') navigateFirst.push(page('/b'));
  });
  navigateFirst.changes.subscribe((change) => heard.push(describeChange(change)));
  navigateFirst.openContainer({ id: '1', name: 'main' }, page(''));
  navigateFirst.push(page('/a'));
  expect(heard).toEqual(['push / -, container opened', 'push /a /', 'push /b /a']);
});

test('a page that makes way stays in sight until the new one has moved in', async () => {
  const old = navigator.push(page('/old'));
  wait();
  navigator.replace(page('/new'));
  expect(await old.result).toBeUndefined();
  expect(getLayers()).toBe('(/) ~/old /new');
  wait();
  expect(getLayers()).toBe('(/) /new');
  expect(changes).toEqual(['push /old /', 'replace /new /old']);
});

test('a page closed while it moves in uncovers what stays, not what has made way', () => {
  navigator.push(page('/old'));
  wait();
  const route = navigator.replace(page('/new'));
  route.close();
  expect(getLayers()).toBe('/ ~/new');
  wait();
  expect(getLayers()).toBe('/');
});

describe('several routes leave together', () => {
  beforeEach(() => {
    for (const name of ['/a', '/b', '/a']) navigator.push(page(name));
    navigator.push(dialog);
    wait();
    changes = [];
  });

  test.each([
    ['/a', '(/) (/a) (/b) /a ~dialog', ['pop dialog /a']],
    ['/b', '(/) (/a) /b ~/a ~dialog', ['pop dialog /a', 'pop /a /b']],
    ['/', '/ ~/a ~dialog', ['pop dialog /a', 'pop /a /b', 'pop /b /a', 'pop /a /']],
    ['/unknown', '/ ~/a ~dialog', ['pop dialog /a', 'pop /a /b', 'pop /b /a', 'pop /a /']],
  ])('until %s is on top', (name, layers, told) => {
    navigator.popUntil(name);
    expect(getLayers()).toBe(layers);
    expect(changes).toEqual(told);
  });

  test.each([
    ['/b', '(/) (/a) (/b) /new'],
    ['/', '(/) /new'],
    ['/unknown', '/new'],
    [undefined, '/new'],
  ])('below a new page, until %s', (name, layers) => {
    navigator.pushAndRemoveUntil(page('/new'), name);
    expect(changes[0]).toBe('push /new dialog');
    expect(changes[1]).toBe('remove dialog /a');
    expect(changes.join()).not.toContain('closed');
    wait();
    expect(getLayers()).toBe(layers);
  });
});

describe('the back key', () => {
  test('closes the top route when all its guards agree', async () => {
    const route = navigator.push(page('/a'));
    const asked: string[] = [];
    let mayLeave = false;
    route.guards.push(
      () => asked.push('older') > 0,
      async () => {
        asked.push('newer');
        return mayLeave;
      },
    );
    await navigator.back();
    expect(route.isOpen).toBe(true);
    mayLeave = true;
    await navigator.back();
    expect(route.isOpen).toBe(false);
    expect(asked).toEqual(['newer', 'newer', 'older']);
  });

  test('closes the page that it asked, not what has come above it meanwhile', async () => {
    const route = navigator.push(page('/a'));
    let confirm = (_: boolean) => {};
    let asked = 0;
    route.guards.push(() => {
      asked++;
      return new Promise((resolve) => {
        confirm = resolve;
      });
    });
    const leaving = navigator.back();
    await navigator.back();
    expect(asked).toBe(1);

    const other = navigator.push(page('/b'));
    confirm(true);
    await leaving;
    expect(route.isOpen).toBe(false);
    expect(other.isOpen).toBe(true);
  });

  test('guards are not asked by whoever closes a route', () => {
    const route = navigator.push(page('/a'));
    route.guards.push(() => false);
    route.close();
    expect(route.isOpen).toBe(false);
    navigator.push(page('/b')).guards.push(() => false);
    navigator.popUntil('/');
    expect(navigator.top?.name).toBe('/');
  });
});

describe('containers', () => {
  test('the last page of the first one stays, another goes with its last page', async () => {
    await navigator.back();
    navigator.top?.close();
    expect(navigator.top?.name).toBe('/');

    const over = navigator.push(dialog);
    navigator.layers[0]?.close();
    over.close();
    wait();
    expect(getLayers()).toBe('/');

    const second = navigator.openContainer({ id: '2', name: 'other' }, page(''));
    navigator.layers[0]?.close();
    expect(getLayers()).toBe('/ /');
    const left = navigator.push(dialog);
    second.close();
    expect(left.isOpen).toBe(false);
    expect(navigator.top?.container.id).toBe('1');
  });

  test('each has pages of its own', () => {
    navigator.push(page('/a'));
    navigator.openContainer({ id: '2', name: 'other' }, page(''));
    navigator.push(page('/b'));
    navigator.popUntil('/');
    expect(navigator.top).toMatchObject({ name: '/', container: { id: '2' } });
    navigator.pushAndRemoveUntil(page('/c'));
    wait();
    expect(getLayers()).toBe('(/) (/a) /c');
  });

  test.each([
    ['on stage', '2', '/ /a ~/b', ['pop /b /', 'pop / -, container closed']],
    ['covered', '1', '/ /b', ['remove /a /', 'remove / -, container closed']],
  ])('one that is %s goes with all its pages', (_, id, layers, told) => {
    navigator.push(page('/a'));
    navigator.openContainer({ id: '2', name: 'other' }, page(''));
    navigator.push(page('/b'));
    wait();
    changes = [];
    navigator.closeContainer(id);
    expect(changes).toEqual(told);
    expect(getLayers().replaceAll(/[()]/g, '')).toBe(layers);
  });
});
