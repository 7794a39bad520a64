import { zqAccountPlugin } from '../../shell/plugins/zq_account_plugin';

export const LoginRouter = {
  /** What every login ends with. The way on is the home page's, which hears of the login itself. */
  async afterLoginSuccess() {
    await zqAccountPlugin.currentAccountInfo();
  },
};
