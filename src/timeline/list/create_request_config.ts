import { refusal } from '../../album_state/follow_refusals';
import { PageAlbumStat } from '../../album_state/page_album_stat';
import { FamilyModel } from '../../family/family_model';
import { takeData } from '../../feed/feed_request';
import type { RequestConfig } from '../../feed/request_config';
import { getHistoryKeys } from '../../interactions/messages/history_keys';
import { InviteFamilyWidget } from '../../interactions/messages/invite_family_widget';
import { FeedItem } from '../../moments/feed_item';
import type { HttpInterceptor } from '../../platform/http/http_client';
import { preferences } from '../../platform/preferences';
import { AppLocalizations } from '../../shell/app_localizations';
import { VogRequestBuilder } from '../../shell/network/vog_request_builder';
import { isMap } from '../../toolkit/record';
import { Toast } from '../../ui/toast/toast';
import { takeNotices } from './take_notices';
import { findFamily } from './use_family';

/** Where a family's moments come from. */
export function createRequestConfig(familyId: string, uid: string): RequestConfig {
  return {
    appName: 'vog',
    // The server expands it itself.
    zqparamStr: 'zldtjqoomgierzxpjcorjjqzrxhkthjnlgdcma',
    baseUrl: VogRequestBuilder.getDefaultBaseUrl(),
    path: '/1/vog/moment',
    initLocalData: true,
    localDataTimeLimit: 0.5,
    deduplication: true,
    compareTo: FeedItem.itemCompareTo,
    customParameters: {
      family_id: familyId,
      last_reco_time: String(Date.now()),
      zqid: uid,
      pr: 'nestlogios',
    },
    customParametersBuilder: () => getNoticeParameters(familyId),
    interceptorsWrapper: createInterceptor(familyId),
    requestCompletedCallback: (auto, isPull, success, items) => {
      const family = findFamily(familyId);
      PageAlbumStat.statFeedRequestComplete(family, auto, isPull, success, items);
      // Whoever pulls the list wants all that is new.
      if (isPull && !auto) void FamilyModel.refresh();
    },
  };
}

/** Says which notices the user doesn't know yet. */
function getNoticeParameters(familyId: string) {
  const isReminded = preferences.getString(InviteFamilyWidget.getCurDayKey()) !== undefined;
  const keys = getHistoryKeys(familyId);
  const isSettled = preferences.getString(keys.isSettled) === '1';
  return {
    fetch_invite_remind: isReminded ? '0' : '1',
    last_his_time: preferences.getString(isSettled ? keys.newest : keys.acknowledged),
  };
}

function createInterceptor(familyId: string): HttpInterceptor {
  return {
    async request({ headers }) {
      const signature = await VogRequestBuilder.getQtsHeader();
      for (const [name, value] of Object.entries(signature)) headers.set(name, value);
    },

    response(response) {
      takeData(response, 'code');
      const page = isMap(response.data) ? response.data : {};
      response.data = page;
      for (const item of Array.isArray(page.items) ? page.items : []) {
        if (isMap(item)) item.data_source = 'feed_load';
      }
      if (Array.isArray(page.notices)) takeNotices(page.notices, familyId);
    },

    /** The cards stay, so nothing else tells a user who has asked for new ones. */
    error({ type, request: { query }, response }) {
      const isAsked = query.method === 'down' && query.auto === 0;
      // Whoever has been removed from the family loses them.
      const isOver = type === 'CANCEL' || response?.status === refusal;
      if (isAsked && !isOver) Toast.show(AppLocalizations.refreshFail);
    },
  };
}
