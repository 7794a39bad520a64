import type { TestProject } from 'vitest/node';
import { serveApp } from '../tools/serve_app.js';

declare module 'vitest' {
  export interface ProvidedContext {
    url: string;
  }
}

export default async function setup(project: TestProject) {
  const app = await serveApp();
  project.provide('url', app.url);
  return app.close;
}
