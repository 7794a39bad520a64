import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createServer } from 'vite';

/**
 * Serves the app as its source files, on a free port, with nobody in it yet. Whoever imports one of
 * them on the app's page gets the very module that the app runs with.
 */
export async function serveSources() {
  const folder = mkdtempSync(join(tmpdir(), 'album-'));
  process.env.ALBUM_DATA = join(folder, 'album.db');
  const server = await createServer({
    cacheDir: join(folder, 'cache'),
    logLevel: 'warn',
    // Others may be at work on the files.
    server: { port: 0, hmr: false, watch: null },
  });
  await server.listen();
  return {
    url: String(server.resolvedUrls?.local[0]),
    async close() {
      await server.close();
      rmSync(folder, { recursive: true, force: true });
    },
  };
}
