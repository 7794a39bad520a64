import { preferences } from '../../platform/preferences';
import { JuxBaseframeworkPlugin } from '../plugins/jux_baseframework_plugin';

/** The environments of the app's server. */
export const VOG_ENV_STATE = { Release: 0, Test: 1, PreRelease: 2 } as const;
export type VOG_ENV_STATE = (typeof VOG_ENV_STATE)[keyof typeof VOG_ENV_STATE];

const stateKey = 'VOG_ENV_STATE';

/** What the app runs on. Everything is unset until `initEnv` has run. */
class Env {
  /** Unset counts as `Release`. */
  envState: VOG_ENV_STATE | undefined;
  subVerson: string | undefined;
  deviceModel: string | undefined;
  downloadChannel: string | undefined;
  appVerson: string | undefined;

  async initEnv() {
    const params = (await JuxBaseframeworkPlugin.getZQParam('svoschve')) ?? {};
    this.subVerson = params.sv;
    this.deviceModel = decodeURIComponent(params.os ?? '');
    this.downloadChannel = params.ch;
    this.appVerson = params.ve;

    const stored = preferences.getInt(stateKey) ?? VOG_ENV_STATE.Release;
    const state = Object.values(VOG_ENV_STATE).find((state) => state === stored);
    if (state === undefined) throw new RangeError(`No server environment ${stored}`);
    this.envState = state;
  }

  /** Later requests go to this environment, also after the next start. */
  async setVOGEnvState(state: VOG_ENV_STATE) {
    preferences.set(stateKey, state);
    this.envState = state;
  }
}

export const EnvUtil = new Env();
