/*
 * Checks that the container lays its views over the content instead of replacing it. A real
 * `LoadingController` changes the status, and the tests read the text and the `inert` mark that
 * result. The content has to stay mounted throughout.
 */
import { expect, test, vi } from 'vitest';
import { page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { LoadingContainer } from './loading_container';
import { LoadingController } from './loading_controller';

/**
 * Counts how often the content is rendered.
 */
const onRender = vi.fn();

function List() {
  onRender();
  return <p>Moments</p>;
}

test('the content waits under what tells of its loading', async () => {
  const retry = vi.fn();
  const controller = new LoadingController({ initLoading: true });
  const { container } = await render(
    <div style={{ height: 300 }}>
      <LoadingContainer loadingController={controller} retryTap={retry}>
        <List />
      </LoadingContainer>
    </div>,
  );
  const content = screen.getByText('Moments').element();
  const isCovered = () => Boolean(content.closest('[inert]'));
  await expect.element(container).toHaveTextContent('加载中');
  expect(isCovered()).toBe(true);

  controller.error();
  await screen.getByRole('button', { name: '点击重试' }).click();
  // The spy leaves the controller alone, so the status is still 'Error' and the cover stays.
  expect(retry).toHaveBeenCalledOnce();
  expect(isCovered()).toBe(true);

  // The controller's methods are arrow functions in fields, so they can be taken off it and called
  // alone.
  for (const end of [controller.success, controller.empty]) {
    controller.loading();
    await expect.element(container).toHaveTextContent('加载中');
    end();
    // The anchored pattern proves that no cover is left. 'Empty' ends like 'Success' here, because
    // no `empty` view was given.
    await expect.element(container).toHaveTextContent(/^Moments$/);
    expect(isCovered()).toBe(false);
  }
  // The container renders anew with each status, but `children` remains the same element, so React
  // skips it.
  expect(onRender).toHaveBeenCalledOnce();
});

test('views of its own take the place of the usual ones', async () => {
  const controller = new LoadingController();
  const { container } = await render(
    <LoadingContainer loadingController={controller} loading="wait" error="oh" empty="none">
      <List />
    </LoadingContainer>,
  );
  expect(container).toHaveTextContent(/^Moments$/);
  for (const [change, text] of [
    [controller.loading, 'wait'],
    [controller.error, 'oh'],
    [controller.empty, 'none'],
  ] as const) {
    change();
    // Both texts are there: the cover comes after the content in the document.
    await expect.element(container).toHaveTextContent(`Moments${text}`);
  }
});
