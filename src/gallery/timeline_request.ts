import { FamilyModel } from '../family/family_model';
import type { RequestConfig } from '../feed/request_config';
import { FeedItem } from '../moments/feed_item';
import type { HttpResponse } from '../platform/http/http_response';
import { ScanDetectStartUp } from '../scan/scan_detect_start_up';
import { VogRequestBuilder } from '../shell/network/vog_request_builder';
import { isMap } from '../toolkit/record';

/** Whose moments to show, and how to ask for them. Nothing for a user without a family. */
export async function findTimeline() {
  ScanDetectStartUp.initMomentFeed();
  const { uid = '' } = await FamilyModel.quickGetCurrAccountInfo();
  const families = await FamilyModel.getFamilies({ canLoadFromLocal: true });
  const { familyId, kidsName } = families?.data?.[0] ?? {};
  if (!familyId) return undefined;
  const requestConfig: RequestConfig = {
    appName: 'vog',
    zqparamStr: 'zldtjqoomgierzxpjcorjjqzrxhkthjnlgdcma',
    baseUrl: VogRequestBuilder.getDefaultBaseUrl(),
    path: '/1/vog/moment',
    headers: await VogRequestBuilder.quickGetQtsHeader(),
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
    interceptorsWrapper: { response: takePage },
  };
  return { familyId, kidsName, uid, requestConfig };
}

export type Timeline = NonNullable<Awaited<ReturnType<typeof findTimeline>>>;

/** Judges the server's answer, and leaves the page that is in it. */
function takePage(response: HttpResponse) {
  const answer = isMap(response.data) ? response.data : {};
  if (answer.code !== 0) throw new Error(`Status Error: Code ${answer.message ?? -1}`);
  response.data = answer.data;
}
