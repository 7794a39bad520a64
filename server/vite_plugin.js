import { resolve } from 'node:path';
import { runnerImport } from 'vite';

/** @import { FastifyInstance } from 'fastify' */
/** @import { Plugin, PreviewServer, ResolvedConfig, ViteDevServer } from 'vite' */

/** Under /phone there are also the phone's source files, whose names have a dot. */
export const served =
  /^\/(api|apps|avatars|content|files|invitation|media|proxy|shared)([/?]|$)|^\/phone\/\w+(\?|$)/;

/**
 * Lets Vite's own servers answer for the app's server too. What it knows is in .data/album.db, and
 * while one develops in .data/dev.db, so that trying things out leaves the album alone. ALBUM_DATA
 * names another file.
 * @returns {Plugin}
 */
export function albumServer() {
  /** @type {Promise<FastifyInstance> | undefined} */
  let server;

  /**
   * @param {ResolvedConfig} config
   * @param {string} dataPath
   */
  async function start({ root, env, configFileDependencies }, dataPath) {
    const file = resolve(root, 'server/album_server.ts');
    const { module, dependencies } = await runnerImport(file);
    // When one of them changes, Vite starts anew.
    configFileDependencies.push(file, ...dependencies);
    const { createAlbumServer } = /** @type {typeof import('./album_server')} */ (module);
    const path = resolve(root, process.env.ALBUM_DATA ?? dataPath);
    return createAlbumServer(path, /** @type {any} */ (env));
  }

  /** @param {ViteDevServer | PreviewServer} vite */
  function plugIn({ middlewares, config }) {
    middlewares.use((request, response, next) => {
      if (!served.test(request.url ?? '')) return next();
      server ??= start(config, '.data/dev.db');
      server.then(
        (app) => app.routing(request, response),
        (error) => {
          // The next request tries again: whoever works on the server may have mended it.
          server = undefined;
          next(error);
        },
      );
    });
  }

  const close = async () => (await server)?.close();
  return {
    name: 'album-server',
    configureServer: plugIn,
    async configurePreviewServer(vite) {
      // Nobody works on this one: when it can't start, the command fails.
      server = start(vite.config, '.data/album.db');
      await server;
      plugIn(vite);
    },
    closeServer: close,
    closePreviewServer: close,
  };
}
