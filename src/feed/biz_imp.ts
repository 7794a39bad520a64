import { JuxBaseframeworkPlugin } from '../shell/plugins/jux_baseframework_plugin';
import { appRouter } from '../shell/router/router';
import type { BizApi } from './config_manger';

/** Opens the pages of moments. */
export const BizImp: BizApi = {
  expandZQParam: JuxBaseframeworkPlugin.expandZQParam,

  openUrl(item, { params } = {}) {
    const familyId = params?.familyId;
    if (!item?.id || typeof familyId !== 'string') return;
    appRouter.pushWithParams('/flarn/momentDetailPage', {
      momentid: item.id,
      familyid: familyId,
    });
  },

  /** Nobody reads them. */
  commitStat() {},
};
