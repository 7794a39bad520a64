import { onTestFinished } from 'vitest';

/** Another page of the same phone. It has all that a module of this folder exports. */
export async function openTestPage<Exports>(module: string) {
  const frame = document.createElement('iframe');
  const opened = new Promise((resolve) => addEventListener('opened', resolve, { once: true }));
  frame.srcdoc = `<script type="module">
    import * as exports from '${new URL(module, import.meta.url)}';
    Object.assign(window, exports);
    parent.dispatchEvent(new Event('opened'));
  </script>`;
  document.body.append(frame);
  await opened;
  const close = () => frame.remove();
  onTestFinished(close);
  return { page: frame.contentWindow as Window & typeof globalThis & Exports, close };
}
