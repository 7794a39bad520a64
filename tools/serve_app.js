import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { preview } from 'vite';

/** Builds the app into a folder of its own and serves it on a free port, with nobody in it yet. */
export async function serveApp() {
  const folder = mkdtempSync(join(tmpdir(), 'album-'));
  const outDir = join(folder, 'dist');
  process.env.ALBUM_DATA = join(folder, 'album.db');
  // In a process of its own, or the tests' environment would get into the build.
  const args = ['--logLevel', 'warn', '--outDir', outDir, '--emptyOutDir', '--bypass-lock'];
  execFileSync('npx', ['vite', 'build', ...args], {
    stdio: 'inherit',
    env: { ...process.env, NODE_ENV: 'production' },
    shell: process.platform === 'win32',
  });
  const server = await preview({ build: { outDir }, preview: { port: 0 }, logLevel: 'warn' });
  const address = server.httpServer.address();
  const port = typeof address === 'object' ? address?.port : undefined;
  return {
    url: `http://localhost:${port}/`,
    async close() {
      await server.close();
      rmSync(folder, { recursive: true });
    },
  };
}
