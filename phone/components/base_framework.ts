import { decrypt, encrypt } from '../../server/cipher';
import type { App } from '../app';
import type { Settings } from '../settings';
import { storage } from '../storage';
import type { Account } from './account';
import { expandClientParams, getClientParams } from './client_params';
import type { Launcher } from './launcher';

/** What the app can know of the phone and of its own build, and the phone's cipher. */
export function serveBaseFramework(
  app: App,
  account: Account,
  settings: Settings,
  launcher: Launcher,
) {
  const deviceId = storage.read<string>('device') ?? crypto.randomUUID();
  storage.write('device', deviceId);

  app.serve('jux_baseframework_plugin', {
    getXdvid: () => deviceId,
    getZQParam: ({ keys }) => getClientParams(settings, keys),
    expandZQParam: ({ url }) => expandClientParams(settings, url),
    // The ticket in front tells the server whose secret it is.
    encStringBase64: async ({ data }) => {
      const { ticket, secret } = await account.getCredentials();
      return `${ticket}.${await encrypt(secret, data)}`;
    },
    decStringBase64: async ({ data }) =>
      decrypt((await account.getCredentials()).secret, data.replace(/^.*\./, '')),
    nativeCrash: () => launcher.end(),
  });
}
