import { expect, test } from 'vitest';
import { connectTestHost } from '../../platform/test_host';
import { JuxBaseframeworkPlugin } from './jux_baseframework_plugin';

test('answers come back as they are, and one of another kind fails', async () => {
  const phone = connectTestHost();
  const calls: unknown[] = [];
  let answer: unknown = { sv: 'app', os: 'Pixel%203' };
  phone.handle('jux_baseframework_plugin', (...call) => {
    calls.push(call);
    return answer;
  });

  expect(await JuxBaseframeworkPlugin.getZQParam('svos')).toEqual(answer);
  await expect(JuxBaseframeworkPlugin.encStringBase64('a')).rejects.toThrow('encStringBase64');
  answer = '';
  expect(await JuxBaseframeworkPlugin.expandZQParam('')).toBe('');
  await expect(JuxBaseframeworkPlugin.getZQParam('sv')).rejects.toThrow('getZQParam');
  answer = null;
  expect(await JuxBaseframeworkPlugin.getXdvid()).toBeUndefined();
  expect(calls).toEqual([
    ['getZQParam', { keys: 'svos' }],
    ['encStringBase64', { data: 'a' }],
    ['expandZQParam', { url: '' }],
    ['getZQParam', { keys: 'sv' }],
    ['getXdvid', null],
  ]);
});
