import type { AccountRole } from '#shared/account-record';
import { SIGN_IN_FIRST } from '#shared/api/account';
import { HttpError } from './http-error.ts';

/**
 * Who may use a route. "signed-in" includes the computer's own user and "account" does not.
 * "desktop" is for what takes a path of this computer or acts on the installation.
 * "signature" asks for neither token nor sign-in: the route itself checks that the service has signed the address.
 */
export type Right = 'anyone' | 'signature' | 'signed-in' | 'account' | 'confirmed' | 'administrator' | 'desktop';

/** Where a request came from. "API" is the web door with a key. */
export interface Client {
  source: 'DESKTOP' | 'WEB' | 'API' | 'COMMAND';
  ip?: string;
  userAgent?: string;
  /** See `PAGE_HEADER`. A script names none. */
  page?: string;
}

export interface Membership {
  id: number;
  publicId: string;
  /** The organisation's short name, which is unique and fixed. */
  name: string;
}

/** Who sent a request, as the door found it. Owners and authors come from here, never from a body. */
export interface Caller {
  /** What the records of this person name as their owner. */
  id: number;
  publicId: string;
  login: string;
  /** "Anna as Ben" while Anna impersonates him: every record that names an author has it from here. */
  displayName: string;
  /** Beyond being signed in, which every caller is. None implies another. */
  rights: readonly Exclude<Right, 'anyone' | 'signature' | 'signed-in'>[];
  /** For showing. What a caller may do is in `rights`. */
  roles: readonly AccountRole[];
  organizations: readonly Membership[];
  client: Client;
  /** Of a browser that signed in with a password. */
  signInId?: number;
  /** The administrator who really acts, with none of their own rights. */
  impersonator?: Caller;
}

/** The public id of whoever really acts, as what they write names its author. */
export function authorId({ publicId, impersonator }: Caller): string {
  return impersonator?.publicId ?? publicId;
}

/** Only a route that is open to anyone or to a signature can be asked by nobody. */
export type CallerWith<Needed extends Right> = Needed extends 'anyone' | 'signature' ? Caller | undefined : Caller;

/**
 * Somebody else may have signed in in another window of the browser since a page was opened: what was typed there is
 * not theirs. `named` is the account that the page names. Signing in and out, which anyone may, stays possible.
 */
export function checkAccount(caller: Caller | undefined, right: Right, named: string | string[] | undefined): void {
  if (named === undefined || !caller || right === 'anyone' || named === `${caller.id}`) return;
  throw new HttpError(
    403,
    'Another account has signed in in this browser, so nothing was stored. Sign in as yourself again first.',
  );
}

export function checkRight(caller: Caller | undefined, right: Right): void {
  if (right === 'anyone' || right === 'signature') return;
  if (caller && (right === 'signed-in' || caller.rights.includes(right))) return;
  if (right === 'desktop') throw new HttpError(404, 'There is nothing at this address.');
  if (!caller) throw new HttpError(401, SIGN_IN_FIRST);
  if (!caller.rights.includes('account')) throw new HttpError(403, 'Connect an account first.');
  if (right === 'confirmed') throw new HttpError(403, 'Confirm your e-mail address first.');
  throw new HttpError(403, 'Only an administrator may do this.');
}
