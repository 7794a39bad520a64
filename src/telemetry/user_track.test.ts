/*
 * Checks what UserTrack sends to the host for events and for entering a page. Before each test a
 * new host is connected that logs the method and arguments of the calls on the tracker's channel.
 * It answers with the number of calls so far, so a test can tell that the answer gets back to the
 * caller.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ChannelError } from '../platform/channels/channel_error';
import type { Messenger } from '../platform/channels/messenger';
import { device } from '../platform/device';
import { connectTestHost } from '../platform/test_host';
import { UserTrack } from './user_track';

let phone: Messenger;
let calls: [method: string, args: unknown][];

beforeEach(() => {
  calls = [];
  phone = connectTestHost();
  phone.handle('zq.flarn.io/userTrack', (method, args) => {
    calls.push([method, args]);
    return calls.length;
  });
});

const createTrack = (common?: UserTrack['common']) =>
  new UserTrack('kirn', { spmb: 'album', pageName: 'page_album', common });

test('an event tells where it happened, in the order that the host expects', async () => {
  const codes = { spmc: 'moment', spmd: 'like' };
  expect(await createTrack().click('like_btn_click', {}, codes)).toBe(1);

  const params = { ...codes, spm: 'kirn.album.moment.like', spma: 'kirn', spmb: 'album' };
  const event = {
    type: 'click',
    eventId: 2101,
    name: 'page_album',
    pageName: 'page_album',
    comName: 'like_btn_click',
    arg1: 'like_btn_click',
    params,
  };
  // Compared as text, because toEqual would accept the keys in another order.
  expect(JSON.stringify(calls)).toBe(JSON.stringify([['commitut', event]]));
});

test('common parameters win over those of the event, and these over what the tracker knows', async () => {
  const track = createTrack(Promise.resolve({ family: 'common' }));
  const params = { family: 'own', spmc: 'own', spma: 'own' };
  // Not awaited: it must still reach the host before the second event, though the common
  // parameters come from a promise.
  track.expose('first', params, { spmc: 'given' });
  await track.custom('second');

  expect(calls).toMatchObject([
    ['commitut', { type: 'expose', eventId: 2201 }],
    ['commitut', { type: 'custom', eventId: 19999 }],
  ]);
  // The object that was passed in is itself filled in. The spm takes spmc from it but keeps the
  // tracker's kirn, and a missing spmd is null as an entry and 0 within spm.
  expect(params).toEqual({
    family: 'common',
    spmc: 'own',
    spmd: null,
    spm: 'kirn.album.own.0',
    spma: 'own',
    spmb: 'album',
  });
});

test.each([
  ['ios', 'customAdvance', 'originalCustom'],
  ['android', 'commitut', 'custom'],
] as const)('on %s an original custom event is sent by "%s"', async (os, method, type) => {
  // The system decides on the method and the type, while the event id stays 19999.
  device.change({ os });
  await createTrack().originalCustom('upload_perf_counting');
  expect(calls).toMatchObject([[method, { type, eventId: 19999 }]]);
});

test('a page is entered after the one before has ended, each time with the same properties', async () => {
  const track = createTrack({ family: 'common', from: 'common' });
  // Here "link" wins over the common "common": parameters of a launch go first, unlike those of an
  // event. The pageName renames the page and isn't among the properties.
  await track.launch({ params: { from: 'link', pageName: 'page_edit' }, spmb: 'edit' });

  const properties = {
    family: 'common',
    from: 'link',
    functype: 'page',
    funcId: '2001',
    flarn: '1',
    _toUT: '2',
    'spm-cnt': 'kirn.edit.0.0',
    spm: 'kirn.edit.0.0',
  };
  const entry = {
    type: 'enter',
    eventId: -1,
    name: 'page_edit',
    pageName: 'page_edit',
    comName: '',
    arg1: '',
    arg2: '',
    arg3: '',
    param: properties,
    params: properties,
  };
  const first = [
    ['pageDisAppear', null],
    ['pageAppear', null],
    ['commitut', entry],
  ];
  expect(JSON.stringify(calls)).toBe(JSON.stringify(first));

  await track.relaunch();
  expect(calls).toEqual([...first, ...first]);
});

test('new common parameters name a tracker that has no name', async () => {
  const named = createTrack();
  await named.setCommon({ pageName: 'page_article' });
  const nameless = new UserTrack('article');
  await nameless.setCommon(Promise.resolve({ pageName: 'page_article' }));
  // The name page_album was given at creation, so it stays.
  expect([named.pageName, nameless.pageName]).toEqual(['page_album', 'page_article']);
});

test('a host without a tracker is no failure, a tracker that fails is one', async () => {
  const print = vi.spyOn(console, 'info').mockImplementation(() => {});
  // This host has no handler for the tracker's channel and takes the place of the one from
  // beforeEach.
  connectTestHost();
  expect(await createTrack().launch()).toBeNull();
  // One for each of the three calls that a launch makes.
  expect(print).toHaveBeenCalledTimes(3);
  print.mockRestore();

  connectTestHost().handle('zq.flarn.io/userTrack', () => {
    throw new ChannelError('full', 'No room');
  });
  await expect(createTrack().click('any')).rejects.toThrow('No room');
});
