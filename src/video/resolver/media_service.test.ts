/*
 * Takes a media id through a whole `VideoManager`, with a mocked fetch in place of the service.
 * The adapter leaves bytes as they are, so `writeProto` can write the answers directly.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { VideoManager } from '../video_manager';
import { VideoInit } from './media_service';
import { writeProto } from './proto_message';

test('a media id plays once its address is found, also after a refusal', async () => {
  const adapt = async (bytes: Uint8Array) => bytes;
  // Has to be set before the manager is made, as its constructor reads the service.
  VideoInit.mediaService = {
    encryptAdapter: { encBytes: adapt, decBytes: adapt },
    releaseUrl: '/find',
    testUrl: '',
    appIdJoin: '',
    pageHost: '',
  };
  const fetch = vi.spyOn(window, 'fetch');
  const answer = (...fields: Parameters<typeof writeProto>) => {
    // The controller cuts off 16 bytes before it reads the message.
    const body = new Uint8Array([...new Uint8Array(16), ...writeProto(...fields)]);
    fetch.mockResolvedValueOnce(new Response(body));
  };

  const manager = new VideoManager({ url: '7', dataSourceType: 'kelo' });
  onTestFinished(() => {
    manager.destroy();
    VideoInit.mediaService = undefined;
  });
  answer([[1, 4]]);
  manager.startPlay();
  await expect.poll(() => manager.store.state.errorInfo).toEqual({ type: 'vps', code: 4 });

  const address = '/packages/user/assets/welcome.mp4';
  answer([
    [1, 0],
    [6, [[2, [[2, address]]]]],
  ]);
  // The refusal left no address, so this sends a second request.
  manager.retry();
  await expect.poll(() => manager.store.state.playerState).toBe('started');
  expect(manager.store.state.errorInfo).toBeUndefined();
});
