/*
 * Puts the button through the four mixes of `enable` and `loading`: only `enable` decides whether
 * a tap counts, only `loading` whether the text is seen.
 */
import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { LoadingButton } from './loading_button';

test.each([
  { enable: true, loading: false, taps: 1 },
  { enable: true, loading: true, taps: 1 },
  { enable: false, loading: false, taps: 0 },
  { enable: false, loading: true, taps: 0 },
])('%o', async ({ enable, loading, taps }) => {
  const onButtonClick = vi.fn();
  const onClickAround = vi.fn();
  await render(
    // biome-ignore lint/a11y: stands for the tap area of a page
    <div onClick={onClickAround}>
      <LoadingButton
        btnWidth={217}
        btnHeight={60}
        enable={enable}
        btnBgColor="rgb(255, 0, 0)"
        btnRadius={30}
        btnText="下一步"
        btnFontSize={17}
        btnFontColor="black"
        loading={loading}
        progressSize={18}
        onButtonClick={onButtonClick}
      />
    </div>,
  );
  // Found by its `aria-label`, which stays when the spinner takes the place of the text.
  const button = screen.getByRole('button', { name: '下一步' });
  // Without `force` the click would wait for a button marked `aria-disabled` to become enabled.
  await button.click({ force: true });
  expect(onButtonClick).toHaveBeenCalledTimes(taps);
  // The tap reaches the surroundings in all four cases, since the button is never disabled
  // natively.
  expect(onClickAround).toHaveBeenCalledOnce();
  expect(button.element().textContent).toBe(loading ? '' : '下一步');
  expect(getComputedStyle(button.element()).backgroundColor).toMatch(
    enable ? 'rgb(255, 0, 0)' : /0\.2\)/,
  );
});
