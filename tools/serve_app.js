import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { preview } from 'vite';

/**
 * Builds the app into a folder of its own and serves it on a free port, with nobody in it yet. With
 * "steps" its pages can run what the journeys do there.
 * @param {string[]} extras
 */
export async function serveApp(...extras) {
  const folder = mkdtempSync(join(tmpdir(), 'album-'));
  const outDir = join(folder, 'dist');
  buildApp(outDir, ...extras);
  const server = await serveBuild(outDir);
  return {
    ...server,
    outDir,
    async close() {
      await server.close();
      rmSync(folder, { recursive: true });
    },
  };
}

/**
 * Builds the app into a folder.
 * @param {string} outDir
 * @param {string[]} extras
 */
export function buildApp(outDir, ...extras) {
  // In a process of its own, or the tests' environment would get into the build.
  execFileSync(process.execPath, ['tools/build_app.js', outDir, ...extras], {
    stdio: 'inherit',
    env: { ...process.env, NODE_ENV: 'production' },
  });
}

/**
 * Serves a build of the app on a free port, with data of its own and nobody in it yet.
 * @param {string} outDir
 */
export async function serveBuild(outDir) {
  const folder = mkdtempSync(join(tmpdir(), 'album-'));
  const dataPath = join(folder, 'album.db');
  const listen = (port = 0) => {
    process.env.ALBUM_DATA = dataPath;
    const options = { port, strictPort: port > 0 };
    return preview({ build: { outDir }, preview: options, logLevel: 'warn' });
  };
  let server = await listen();
  const url = String(server.resolvedUrls?.local[0]);
  return {
    url,
    /** Ends the server for a while. */
    stop: () => server.close(),
    async start() {
      server = await listen(Number(new URL(url).port));
    },
    async close() {
      await server.close();
      rmSync(folder, { recursive: true, force: true });
    },
  };
}
