// Runs the album's server alone, on the data that ALBUM_DATA names, and tells its address.
import { loadEnv, runnerImport } from 'vite';

/** @type {{ module: typeof import('../server/album_server') }} */
const { module } = await runnerImport('server/album_server.ts');
const settings = /** @type {any} */ (loadEnv('development', '.'));
const server = await module.createAlbumServer(String(process.env.ALBUM_DATA), settings);
process.send?.(await server.listen());
// Whoever has started it may have failed.
process.on('disconnect', () => process.exit());
