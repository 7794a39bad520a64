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
  const listen = async (port = 0) => {
    const server = await createServer({
      cacheDir: join(folder, 'cache'),
      logLevel: 'warn',
      // Others may be at work on the files.
      server: { port, strictPort: port > 0, hmr: false, watch: null },
    });
    return server.listen();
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
