import { type ComponentProps, type ReactNode, useRef } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { afterFrame } from '../../platform/after_frame';
import { ExposeChecker } from './expose_checker';
import { ExposeController } from './expose_controller';
import { ExposeItem } from './expose_item';

type Settings = Partial<ComponentProps<typeof ExposeChecker>>;

let controller: ExposeController;
/** "+a" for an item that appears, "+a again" for one that had been in view, "-a" for one that goes. */
let events: string[];

beforeEach(() => {
  controller = new ExposeController();
  events = [];
});

function Item({ id }: { id: string }) {
  return (
    <ExposeItem
      id={id}
      data={null}
      onAppear={({ isRepeat }) => events.push(`+${id}${isRepeat ? ' again' : ''}`)}
      onDisappear={() => events.push(`-${id}`)}
    >
      <p style={{ height: 100 }}>{id}</p>
    </ExposeItem>
  );
}

function List({ children, ...settings }: Settings & { children: ReactNode }) {
  const viewport = useRef<HTMLDivElement>(null);
  return (
    <ExposeChecker viewport={viewport} controller={controller} {...settings}>
      <div ref={viewport} data-testid="list" style={{ height: 100, overflow: 'auto' }}>
        {children}
      </div>
    </ExposeChecker>
  );
}

const items = ['a', 'b', 'c'].map((id) => <Item key={id} id={id} />);

/** Shows three items, one at a time in view. They are checked only where `scroll` says so. */
async function showList(settings: Settings = {}) {
  const quiet = { initialCheck: false, detectScrollType: [], ...settings };
  const screen = await render(<List {...quiet}>{items}</List>);
  const list = screen.getByTestId('list').element();
  const scroll = (top: number) => {
    events = [];
    list.scrollTop = top;
    controller.check();
    return events.join(' ');
  };
  return {
    ...screen,
    list,
    scroll,
    rerender: (children: ReactNode) => screen.rerender(<List {...quiet}>{children}</List>),
  };
}

test('half of an item brings it into view, and it stays while any of it is there', async () => {
  const { scroll } = await showList();
  expect(scroll(0)).toBe('+a');
  expect(scroll(49)).toBe('');
  expect(scroll(50)).toBe('+b');
  expect(scroll(99)).toBe('');
  expect(scroll(100)).toBe('-a');
});

test('without a ratio any part of an item counts, but not its edge', async () => {
  const { scroll } = await showList({ ratio: 0 });
  expect(scroll(0)).toBe('+a');
  expect(scroll(1)).toBe('+b');
});

test('an item appears once, until what has been in view is forgotten', async () => {
  const { scroll } = await showList();
  scroll(0);
  expect(scroll(100)).toBe('+b -a');
  expect(scroll(0)).toBe('-b');
  expect(scroll(100)).toBe('-a');
  controller.clear();
  expect(scroll(100)).toBe('+b');
});

test('an item can appear each time it comes into view', async () => {
  const { scroll } = await showList({ repeat: true });
  scroll(0);
  expect(controller.checkRepeat('a')).toBe(false);
  scroll(100);
  expect(scroll(0)).toBe('+a again -b');
  expect(controller.checkRepeat('a')).toBe(true);
  expect(controller.checkRepeat('b')).toBe(false);
});

test('an item that goes while it is in view disappears, and comes back only where it may repeat', async () => {
  for (const repeat of [false, true]) {
    controller = new ExposeController();
    const { scroll, rerender, unmount } = await showList({ repeat });
    scroll(0);
    events = [];
    await rerender(items.slice(1));
    expect(events).toEqual(['-a']);
    await rerender(items);
    expect(scroll(0)).toBe(repeat ? '+a again' : '');
    await unmount();
  }
});

test('the list is checked once it is there, and then as it scrolls', async () => {
  const { list } = await showList({ initialCheck: true, detectScrollType: ['end'] });
  await expect.poll(() => events).toEqual(['+a']);
  list.scrollTop = 100;
  await expect.poll(() => events).toEqual(['+a', '+b', '-a']);
});

test('a list that comes back starts afresh, also where its controller was kept', async () => {
  for (const _ of ['first', 'again']) {
    events = [];
    const { unmount } = await showList({ initialCheck: true });
    await expect.poll(() => events).toEqual(['+a']);
    await unmount();
    expect(events).toEqual(['+a', '-a']);
  }
});

test('a list without a place on the screen is looked for once more', async () => {
  const { list, scroll } = await showList();
  (list as HTMLElement).hidden = true;
  expect(scroll(0)).toBe('');
  (list as HTMLElement).hidden = false;
  await afterFrame();
  expect(events).toEqual(['+a']);
});
