import { BasePlugin } from './base_plugin';

/** The host's remote configuration. Every reading asks it anew, so its changes need no listener. */
class JuxCmsPlugin extends BasePlugin<'jux_cms_plugin'> {
  constructor() {
    super('jux_cms_plugin');
    this.setMethodCallHandler((method) => {
      console.info(`JuxCmsPlugin _handler call=${method}`);
    });
  }

  /** The value of a code. It is the host that gives the default where it has none. */
  async getParamConfig(resCode: string, defaultValue = '') {
    if (!resCode) return defaultValue;
    return this.invokeMethod('getParamConfig', { resCode, defaultValue });
  }
}

export const juxCmsPlugin = new JuxCmsPlugin();
