import type { FastifyRequest } from 'fastify';
import { record, text } from '../src/toolkit/record';
import type { Accounts } from './accounts';
import { decrypt } from './cipher';
import { type Families, findMember } from './families';
import type { Account } from './phone_api';
import { Refusal, read } from './requests';
import { sign } from './signature';

declare module 'fastify' {
  interface FastifyRequest {
    /** Whose request it is, once its signature has been checked. A guest has no account. */
    account?: Account;
  }
}

/** Signatures are used again for as long as the app runs, but not for ever. In seconds. */
const signatureLifetime = 7 * 24 * 3600;

function isFresh(time: string | null) {
  return Math.abs(Date.now() / 1000 - Number(time)) < signatureLifetime;
}

/** Finds out who calls. Refuses what nobody has signed whom the server knows. */
export async function checkSignature(request: FastifyRequest, accounts: Accounts) {
  const header = (name: string) => String(request.headers[name]);
  const vcode = header('x-u-vcode');
  const caller = accounts.findByTicket(header('x-u-qts-wg'));
  const isSigned =
    caller && isFresh(vcode) && header('x-u-sign-wg') === (await sign(caller.secret, vcode));
  if (!isSigned) throw new Refusal(401, 'The request is not signed by anybody known here');
  request.account = caller.account;
}

/** The account that calls. Guests are refused. */
export function getAccount({ account }: FastifyRequest) {
  if (!account) throw new Refusal(401, 'Only for those who have logged in');
  return account;
}

class FamilyRequest extends record({ familyId: text('family_id') }) {}

/** The family that a request names, with the caller's own place in it, if they are there. */
export function findFamily(request: FastifyRequest, families: Families) {
  const { uid } = getAccount(request);
  const { familyId } = read(FamilyRequest, request.query, 'familyId');
  const family = families.get(familyId);
  return { family, me: family && findMember(family, uid) };
}

/** As `findFamily`, but refuses all but members. */
export function getMember(request: FastifyRequest, families: Families) {
  const { family, me } = findFamily(request, families);
  if (!family || !me) throw new Refusal(403, 'Only for members of the family');
  return { family, me };
}

/** Whoever asks for a stored file: the phone has encrypted the cookie with the login's own secret. */
export async function readStorageCookie({ headers }: FastifyRequest, accounts: Accounts) {
  const [, ticket = '', token = ''] =
    headers.cookie?.match(/(?<![^; ])__uus=([^;.]+)\.([^;]+)/) ?? [];
  const caller = accounts.findByTicket(ticket);
  const text = caller && (await decrypt(caller.secret, token).catch(() => ''));
  return isFresh(new URLSearchParams(text).get('time')) ? caller?.account : undefined;
}
