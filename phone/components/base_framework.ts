import { decrypt, encrypt } from '../../server/cipher';
import type { App } from '../app';
import type { Server } from '../server';
import type { Settings } from '../settings';
import { storage } from '../storage';
import type { Launcher } from './launcher';

/** What the app can know of the phone and of its own build, and the phone's cipher. */
export function serveBaseFramework(
  app: App,
  server: Server,
  settings: Settings,
  launcher: Launcher,
) {
  const deviceId = storage.read<string>('device') ?? crypto.randomUUID();
  storage.write('device', deviceId);

  /** A client parameter by its code of two letters, percent-encoded. */
  const getParameter = (code: string) => {
    const known: Record<string, string> = {
      sv: 'app',
      os: settings.values.os === 'ios' ? 'iPhone' : 'Android%20phone',
      ch: 'browser',
      ve: '1.0.0',
    };
    return known[code] ?? code;
  };
  const split = (codes: string) => codes.match(/../g) ?? [];

  app.serve('jux_baseframework_plugin', {
    getXdvid: () => deviceId,
    getZQParam: ({ keys }: { keys: string }) =>
      Object.fromEntries(split(keys).map((code) => [code, getParameter(code)])),
    // An address has them one by one as "$ve$", or all it wants as "zq_param_str=vesv".
    expandZQParam: ({ url }: { url: string }) =>
      url
        .replace(/\$([a-z]{2})\$/g, (_, code) => getParameter(code))
        .replace(/\bzq_param_str=([a-z]*)/, (_, codes) =>
          split(codes)
            .map((code) => `${code}=${getParameter(code)}`)
            .join('&'),
        ),
    encStringBase64: async ({ data }: { data: string }) =>
      encrypt((await server.getKeys()).cipherKey, data),
    decStringBase64: async ({ data }: { data: string }) =>
      decrypt((await server.getKeys()).cipherKey, data),
    nativeCrash: () => launcher.end(),
  });
}
