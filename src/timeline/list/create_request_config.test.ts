import { beforeEach, expect, test, vi } from 'vitest';
import { FeedsStoreInstance } from '../../album_state/feeds_store_instance';
import { FamilyModel } from '../../family/family_model';
import { TestServer } from '../../family/test_server';
import { requestPage } from '../../feed/feed_request';
import { messageCenter } from '../../interactions/messages/message_center';
import { preferences } from '../../platform/preferences';
import { AppLocalizations } from '../../shell/app_localizations';
import { VogRequestBuilder } from '../../shell/network/vog_request_builder';
import { ULog } from '../../shell/plugins/ulog';
import { Toast } from '../../ui/toast/toast';
import { createRequestConfig } from './create_request_config';

let server: TestServer;
let familyId: string;

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(ULog, 'i').mockReturnValue();
  vi.useFakeTimers({ now: new Date(2026, 0, 23, 10), toFake: ['Date'] });
  server = new TestServer();
  familyId = crypto.randomUUID();
  answer({});
  FeedsStoreInstance.start();
  return () => vi.useRealTimers();
});

function answer(data: object) {
  server.answers['GET /1/vog/moment'] = { code: 0, data };
}

const load = (auto = false) =>
  requestPage(createRequestConfig(familyId, '7'), 'down', auto, new AbortController().signal);

test.each<[string, Record<string, string>, Record<string, string>]>([
  ['nothing is known', {}, { fetch_invite_remind: '1' }],
  ['reminders have come today', { invite_message_2026123: '1' }, { fetch_invite_remind: '0' }],
  [
    'a banner waits',
    { moment_last_his_time: '5', new_moment_last_his_time: '9', no_moment_history: '0' },
    { fetch_invite_remind: '1', last_his_time: '5' },
  ],
  [
    'the banner has gone',
    { moment_last_his_time: '5', new_moment_last_his_time: '9', no_moment_history: '1' },
    { fetch_invite_remind: '1', last_his_time: '9' },
  ],
  ['no banner has been seen off', { new_moment_last_his_time: '9' }, { fetch_invite_remind: '1' }],
])('what the server is asked when %s', async (_, stored, asked) => {
  for (const [key, value] of Object.entries(stored)) {
    preferences.set(key.startsWith('invite') ? key : `${familyId}_${key}`, value);
  }
  await load();
  expect(server.requests.at(-1)?.query).toEqual({
    method: 'down',
    auto: '0',
    jux_appid: 'vog',
    zq_param_str: 'zldtjqoomgierzxpjcorjjqzrxhkthjnlgdcma',
    family_id: familyId,
    last_reco_time: String(Date.now()),
    zqid: '7',
    pr: 'nestlogios',
    ...asked,
  });
});

test('each request has a signature of its own', async () => {
  const sign = vi.spyOn(VogRequestBuilder, 'getQtsHeader');
  const config = createRequestConfig(familyId, '7');
  for (const name of ['first', 'second']) {
    sign.mockResolvedValue({ 'X-U-QTS-WG': name, 'X-U-VCODE': '', 'X-U-SIGN-WG': '' });
    await requestPage(config, 'down', false, new AbortController().signal);
    const { headers } = vi.mocked(fetch).mock.lastCall?.[1] ?? {};
    expect(new Headers(headers).get('X-U-QTS-WG')).toBe(name);
  }
});

test('a page brings its notices, of which those with something to say become banners', async () => {
  const banners = vi.spyOn(messageCenter, 'addMessageList');
  const moments = (body: object) => ({ pos_type: 1001, notice_type: 1002, pos_id: familyId, body });
  answer({
    items: [{ id: 'a' }],
    notices: [{}, { notice_type: 'broken' }, moments({ last_his_time: 3 })],
  });
  vi.spyOn(window, 'reportError').mockReturnValue();
  expect((await load()).items).toMatchObject([{ id: 'a', dataSource: 'feed_load' }]);
  expect(banners).not.toHaveBeenCalled();
  expect(preferences.getString(`${familyId}_no_moment_history`)).toBe('1');

  answer({ notices: [moments({ text: '三条', last_his_time: 4 }), { notice_type: 1003 }] });
  await load();
  const [widgets = []] = banners.mock.lastCall ?? [];
  expect(widgets.map(({ baseItem }) => baseItem.noticeType)).toEqual([1002, 1003]);
  expect(preferences.getString(`${familyId}_no_moment_history`)).toBe('0');
  // What the user has seen off goes back to the server until the banner has gone.
  await load();
  expect(server.requests.at(-1)?.query).toMatchObject({
    last_his_time: '3',
    fetch_invite_remind: '0',
  });
});

test('only a refresh that the user has asked for says that it has failed', async () => {
  const toast = vi.spyOn(Toast, 'show').mockReturnValue();
  // Whoever has been removed from the family loses the cards instead.
  server.answers['GET /1/vog/moment'] = () => Response.json({ code: 403 }, { status: 403 });
  await expect(load()).rejects.toThrow();
  server.answers['GET /1/vog/moment'] = { code: 5, message: 'no member' };
  await expect(load(true)).rejects.toThrow('Status Error: Code no member');
  expect(toast).not.toHaveBeenCalled();
  await expect(load()).rejects.toThrow('Status Error: Code no member');
  expect(toast).toHaveBeenCalledExactlyOnceWith(AppLocalizations.refreshFail);
});

test('whoever pulls the list also hears of the families', () => {
  const refresh = vi.spyOn(FamilyModel, 'refresh').mockResolvedValue();
  const { requestCompletedCallback } = createRequestConfig(familyId, '7');
  requestCompletedCallback?.(true, true, true, [], undefined);
  requestCompletedCallback?.(false, false, true, [], undefined);
  expect(refresh).not.toHaveBeenCalled();
  requestCompletedCallback?.(false, true, true, [], undefined);
  expect(refresh).toHaveBeenCalledOnce();
});
