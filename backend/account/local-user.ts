import { userInfo } from 'node:os';
import { LOCAL_LOGIN, LOCAL_OWNER_ID } from '../database/owners.ts';
import type { Caller } from '../http/caller.ts';

/** Whoever is logged in at this computer: presets need an owner and a history needs an author, also without a cloud. */
export const LOCAL_USER: Caller = {
  id: LOCAL_OWNER_ID,
  publicId: LOCAL_LOGIN,
  login: LOCAL_LOGIN,
  displayName: accountName(),
  rights: [],
  roles: [],
  organizations: [],
  client: { source: 'DESKTOP' },
};

function accountName(): string {
  try {
    return userInfo().username;
  } catch {
    return 'Local user';
  }
}
