import type { App } from '../app';

/** Nobody configures this phone from afar: the app always gets its own defaults. */
export function serveRemoteConfiguration(app: App) {
  app.serve('jux_cms_plugin', {
    getParamConfig: ({ defaultValue }) => defaultValue,
  });
}
