import { expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { takeErrors } from '../platform/test_errors';
import { useSingleRun } from './use_single_run';

function SaveButton({ save }: { save: (name: string) => unknown }) {
  const [run, isRunning] = useSingleRun(save);
  return (
    <button type="button" onClick={() => void run('小米')}>
      {isRunning ? 'saving' : 'save'}
    </button>
  );
}

test('the second of two quick taps does nothing, and a failure frees the button', async () => {
  let end = { resolve() {}, reject(_: Error) {} };
  const save = vi.fn(() => new Promise<void>((resolve, reject) => (end = { resolve, reject })));
  const { getByRole } = await render(<SaveButton save={save} />);
  const button = getByRole('button');
  const tapTwice = () => {
    const element = button.element() as HTMLElement;
    element.click();
    element.click();
  };

  tapTwice();
  await expect.element(button).toHaveTextContent('saving');
  tapTwice();
  expect(save.mock.calls).toEqual([['小米']]);

  end.reject(new Error('No network'));
  await expect.element(button).toHaveTextContent('save');
  await expect.poll(takeErrors).toEqual([new Error('No network')]);

  tapTwice();
  expect(save).toHaveBeenCalledTimes(2);
  end.resolve();
  await expect.element(button).toHaveTextContent('save');
});
