/*
 * Checks how `EnvUtil` combines the host's answer with the stored environment, and how far it gets
 * when either is unusable. The host's parameters can be swapped between calls because the handler
 * reads the variable anew.
 */
import { beforeEach, expect, test } from 'vitest';
import { preferences } from '../../platform/preferences';
import { connectTestHost } from '../../platform/test_host';
import { EnvUtil, VOG_ENV_STATE } from './env_util';

let params: Record<string, string>;

beforeEach(() => {
  // Decoding turns "%20" into a space but leaves the plus sign alone.
  params = { sv: 'app', os: 'Pixel%203+', ch: 'store', ve: '1.2.0' };
  connectTestHost().handle('jux_baseframework_plugin', (_, args) =>
    (args as { keys: string }).keys === 'svoschve' ? params : null,
  );
});

test('the phone is told by the host, the environment is the one chosen last', async () => {
  await EnvUtil.initEnv();
  expect(EnvUtil).toMatchObject({
    envState: VOG_ENV_STATE.Release,
    subVerson: 'app',
    deviceModel: 'Pixel 3+',
    downloadChannel: 'store',
    appVerson: '1.2.0',
  });

  await EnvUtil.setVOGEnvState(VOG_ENV_STATE.PreRelease);
  // Clearing the field proves that the next value comes from the preferences.
  EnvUtil.envState = undefined;
  params = {};
  await EnvUtil.initEnv();
  expect(EnvUtil).toMatchObject({ envState: VOG_ENV_STATE.PreRelease, deviceModel: '' });
});

test('what can not be read leaves the environment as it was', async () => {
  EnvUtil.envState = VOG_ENV_STATE.Test;
  preferences.set('VOG_ENV_STATE', 3);
  await expect(EnvUtil.initEnv()).rejects.toThrow(RangeError);
  preferences.set('VOG_ENV_STATE', 0);
  // The lone "%" can't be decoded. By then `subVerson` is already set, while the environment is
  // assigned last and stays.
  params = { sv: 'ent', os: '%' };
  await expect(EnvUtil.initEnv()).rejects.toThrow(URIError);
  expect(EnvUtil).toMatchObject({ envState: VOG_ENV_STATE.Test, subVerson: 'ent' });
});
