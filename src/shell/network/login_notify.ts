import { device } from '../../platform/device';
import { encodeJson } from '../../platform/encode_json';
import type { HttpResponse } from '../../platform/http/http_response';
import { setting } from '../../platform/setting';
import { EnvUtil } from '../utils/env_util';
import { VogRequestBuilder } from './vog_request_builder';

/** Tells the app's server who uses this phone. What comes of it is only written to the console. */
export const LoginNotify = {
  async notify2ServiceLogin() {
    const answer = await getBuilder().build().post('/1/member/login/notify');
    judge('notify2ServiceLogin', answer);
  },

  /** For the time before the account is logged out. It never keeps the user from that. */
  async notify2ServiceLogout() {
    let header: Record<string, string>;
    try {
      header = await VogRequestBuilder.getQtsHeader();
    } catch (error) {
      console.info(`LoginNotify notify2ServiceLogout fail {${error}}`);
      return;
    }
    console.info(`LoginNotify {${Object.keys(header).join(', ')}}`);
    // Signed here, the request is the old account's even if it goes out after the logout.
    const builder = getBuilder().qts(false).addHeaders(header).build();
    judge('notify2ServiceLogout', await builder.post('/1/member/logout/notify'));
  },
};

function getBuilder() {
  const builder = new VogRequestBuilder();
  builder.addQueryParameter(
    'app_key',
    setting(device.isIos ? 'VITE_IOS_APP_KEY' : 'VITE_ANDROID_APP_KEY'),
  );
  if (device.isIos) {
    builder.addQueryParameter('apns', EnvUtil.subVerson === 'ent' ? 'ent' : 'default');
  }
  return builder.addQueryParameter('device_model', EnvUtil.deviceModel ?? '');
}

function judge(call: string, answer: HttpResponse | undefined) {
  if (!answer) return;
  const body = answer.data as { status?: unknown } | null;
  if (body?.status === 200) console.info(`LoginNotify ${call} success`);
  else console.info(`LoginNotify ${call} fail {${encodeJson(body)}}`);
}
