/*
 * Renders small lists in a browser to pin down who gets a tap, what the exposure callbacks are
 * given, and which entries survive a change of the items.
 */
import { createRef } from 'react';
import { expect, test } from 'vitest';
import { render } from 'vitest-browser-react';
import { ExposeChecker } from '../../telemetry/exposure/expose_checker';
import { ExtendListViewBuilder } from './extend_list_view_builder';

test('the innermost takes a tap: an entry, a button in it, or the entry of a list in it', async () => {
  const taps: string[] = [];
  const screen = await render(
    <ExtendListViewBuilder
      items={['comment']}
      onItemTap={(item, index) => taps.push(`${item} ${index}`)}
      itemBuilder={(item) => (
        <>
          <p>{item}</p>
          <button type="button" onClick={() => taps.push('like')}>
            like
          </button>
          <ExtendListViewBuilder
            items={['first', 'second']}
            onItemTap={(item, index) => taps.push(`${item} ${index}`)}
            itemBuilder={(reply) => <p>{reply}</p>}
          />
        </>
      )}
    />,
  );
  // The tap on "second" also bubbles up to the outer entry. That one sees that the closest tap
  // area isn't itself and stays silent, so "comment 0" comes only once.
  for (const text of ['comment', 'like', 'second']) await screen.getByText(text).click();
  expect(taps).toEqual(['comment 0', 'like', 'second 1']);
});

test('entries tell when they come into view', async () => {
  const seen: unknown[] = [];
  const viewport = createRef<HTMLDivElement>();
  await render(
    <ExposeChecker viewport={viewport}>
      <div ref={viewport}>
        <ExtendListViewBuilder
          items={['a', 'b']}
          itemBuilder={(item) => <p>{item}</p>}
          onItemAppear={(item, { id, data }, index) => seen.push([item, id, data, index])}
        />
      </div>
    </ExposeChecker>,
  );
  // Without an `itemIdBuilder` the id is the place as a string, while `data` is the same place as
  // a number: "b" gives '1' and 1.
  await expect
    .poll(() => seen)
    .toEqual([
      ['a', '0', 0, 0],
      ['b', '1', 1, 1],
    ]);
});

test('an entry keeps its state when others come above it, also one that stands there twice', async () => {
  const list = (...items: string[]) => (
    <ExtendListViewBuilder
      items={items}
      itemIdBuilder={(item) => item}
      itemBuilder={() => <input />}
    />
  );
  const { container, rerender } = await render(list('a', 'b', 'a'));
  const getInputs = () => [...container.querySelectorAll('input')];
  const inputs = getInputs();
  await rerender(list('new', 'a', 'b', 'a'));
  // The keys "1 a", "1 b" and "2 a" are there before and after, so React keeps those inputs. The
  // one for "new" isn't among the old ones and gives -1.
  expect(getInputs().map((input) => inputs.indexOf(input))).toEqual([-1, 0, 1, 2]);
});
