import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { ExpandableText } from './expandable_text';

const toggle = screen.getByRole('button');

/** Text in lines of 20 pixels, ten signs to the width of 200. */
function Card({ text, width = 200 }: { text?: string; width?: number }) {
  return (
    <div style={{ width, font: '20px / 20px "Noto Sans CJK SC", sans-serif' }}>
      <ExpandableText text={text} maxLines={2} className="" toggleClassName="" />
    </div>
  );
}

test.each([
  ['no text', undefined, 0, false],
  ['as many lines as may be seen', '宝'.repeat(20), 40, false],
  ['one sign more', '宝'.repeat(21), 40, true],
  ['a line break more', '宝\n贝\n', 40, false],
  ['two line breaks more', '宝\n贝\n。', 40, true],
])('%s', async (_, text, height, isLong) => {
  const { container } = await render(<Card text={text} />);
  expect(container.querySelector('p')?.offsetHeight).toBe(height);
  expect(toggle.query()?.textContent).toBe(isLong ? '全文' : undefined);
});

test('a long text unfolds without a tap on what lies around it', async () => {
  const onClick = vi.fn();
  const { container } = await render(
    // biome-ignore lint/a11y: stands for a card that opens a page
    <div onClick={onClick}>
      <Card text={'宝'.repeat(35)} />
    </div>,
  );
  await toggle.click();
  expect(toggle.element()).toHaveTextContent('收起');
  expect(container.querySelector('p')?.offsetHeight).toBe(80);
  await toggle.click();
  expect(container.querySelector('p')?.offsetHeight).toBe(40);
  expect(onClick).not.toHaveBeenCalled();
});

test('another width or another text is measured anew', async () => {
  const { rerender } = await render(<Card text={'宝'.repeat(30)} />);
  expect(toggle.query()).not.toBeNull();
  await rerender(<Card text={'宝'.repeat(30)} width={300} />);
  await expect.element(toggle).not.toBeInTheDocument();
  await rerender(<Card text={'宝'.repeat(31)} width={300} />);
  expect(toggle.query()).not.toBeNull();
});
