// Builds the app into a folder. With "steps" behind it, its pages also have the journeys' steps.
import { build } from 'vite';

const [, , outDir = 'dist', extra] = process.argv;

/**
 * What the journeys do with the services of a page, by the page. They stand beside its own code, and so
 * share its modules.
 * @type {Record<string, string[]>}
 */
const steps = {
  '/index.html': ['/journeys/gallery_steps.ts'],
  '/app.html': ['/journeys/*_steps.{ts,tsx}', '!/journeys/gallery_steps.ts'],
};

/** @type {import('vite').Plugin} */
const plugin = {
  name: 'steps',
  transformIndexHtml: {
    order: 'pre',
    handler: (_, { path }) => [
      {
        tag: 'script',
        attrs: { type: 'module' },
        children: `window.steps = import.meta.glob(${JSON.stringify(steps[path])});`,
      },
    ],
  },
};

await build({
  logLevel: 'warn',
  plugins: extra === 'steps' ? [plugin] : [],
  build: { outDir },
});
