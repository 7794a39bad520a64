import type { FastifyInstance } from 'fastify';
import { record, text } from '../src/toolkit/record';
import type { Album } from './album';
import { getAccount } from './caller';
import { addsNothing } from './leave_room';
import { Refusal, read } from './requests';

class NotifyRequest extends record({
  appKey: text('app_key'),
  apns: text('apns'),
  deviceModel: text('device_model'),
}) {}

/** Phones tell when somebody logs in or out. */
export function addLoginNotifyRoutes(api: FastifyInstance, { settings }: Album) {
  for (const event of ['login', 'logout']) {
    api.post(`/1/member/${event}/notify`, addsNothing, async (request) => {
      getAccount(request);
      const { appKey, apns } = read(NotifyRequest, request.query, 'appKey', 'deviceModel');
      const isKnown =
        appKey === settings.VITE_IOS_APP_KEY
          ? apns === 'ent' || apns === 'default'
          : appKey === settings.VITE_ANDROID_APP_KEY && apns === undefined;
      if (!isKnown) throw new Refusal(400, 'No such app');
      return { status: 200, timestamp: Math.trunc(Date.now() / 1000) };
    });
  }
}
