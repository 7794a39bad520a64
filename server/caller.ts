import type { FastifyRequest } from 'fastify';
import type { Accounts } from './accounts';
import type { Account } from './phone_api';
import { Refusal } from './requests';
import { sign } from './signature';

declare module 'fastify' {
  interface FastifyRequest {
    /** Whose request it is, once its signature has been checked. A guest has no account. */
    account?: Account;
  }
}

/** Signatures are used again for as long as the app runs, but not for ever. In seconds. */
const signatureLifetime = 7 * 24 * 3600;

/** Finds out who calls. Refuses what nobody has signed whom the server knows. */
export async function checkSignature(request: FastifyRequest, accounts: Accounts) {
  const header = (name: string) => String(request.headers[name]);
  const vcode = header('x-u-vcode');
  const age = Date.now() / 1000 - Number(vcode);
  const caller = accounts.findByTicket(header('x-u-qts-wg'));
  const isSigned =
    caller &&
    Math.abs(age) < signatureLifetime &&
    header('x-u-sign-wg') === (await sign(caller.secret, vcode));
  if (!isSigned) throw new Refusal(401, 'The request is not signed by anybody known here');
  request.account = caller.account;
}

/** The account that calls. Guests are refused. */
export function getAccount({ account }: FastifyRequest) {
  if (!account) throw new Refusal(401, 'Only for those who have logged in');
  return account;
}
