import type { TestProject } from 'vitest/node';
import { serveApp } from '../tools/serve_app.js';

declare module 'vitest' {
  export interface ProvidedContext {
    url: string;
    /** The folder of the app's build. */
    outDir: string;
  }
}

export default async function setup(project: TestProject) {
  const app = await serveApp('steps');
  project.provide('url', app.url);
  project.provide('outDir', app.outDir);
  return app.close;
}
