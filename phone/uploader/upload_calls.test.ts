/*
 * Sends real requests through `UploadCalls` to a test address on the page's own origin, where the
 * query describes the answer.
 */
import { expect, test } from 'vitest';
import type { Account } from '../components/account';
import { Settings } from '../settings';
import { UploadCalls } from './upload_calls';

test.each([
  ['the data of an answer', 'body={"data":{"fid":"1"}}', undefined, { fid: '1' }],
  ['the status of a refusal', 'status=410', undefined, { code: 410 }],
  ['no code for a server that hangs', 'head=3000', 50, { message: 'The server does not answer' }],
])('a call gives %s', async (_, query, patience, expected) => {
  const account = { getCredentials: async () => ({ ticket: 'ticket', secret: 'secret' }) };
  const calls = new UploadCalls(new Settings(), account as unknown as Account);
  const address = `${location.origin}/test?${query}`;
  calls.addresses = {
    CONFIG_PRE_URL: address,
    CONFIG_AUTH_URL: address,
    CONFIG_FINISH_URL: address,
    CONFIG_ABORT_URL: address,
  };
  // Without a patience of its own a call gets `usualPatience`; with 50 it is aborted after 50 ms
  // without upload progress.
  const answer = calls.call('CONFIG_PRE_URL', {}, { patience });
  // A rejection becomes a value here, so one comparison serves both data and errors.
  expect(await answer.catch((error) => error)).toMatchObject(expected);
});
