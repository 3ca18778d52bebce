import { userInfo } from 'node:os';
import type { WorkspaceActor } from '#shared/workspace';
import { LOCAL_OWNER_ID } from '../database/owners.ts';
import type { Caller } from '../http/caller.ts';

/** Fixed, so that presets stay their owner's when the data directory moves to another computer. */
export const LOCAL_LOGIN = 'local';

/** Whoever is logged in at this computer: presets need an owner and a history needs an author, also without a cloud. */
export const LOCAL_ACTOR: WorkspaceActor = { userPublicId: LOCAL_LOGIN, displayName: accountName() };

export const LOCAL_USER: Caller = {
  id: LOCAL_OWNER_ID,
  publicId: LOCAL_LOGIN,
  login: LOCAL_LOGIN,
  displayName: accountName(),
  rights: [],
};

function accountName(): string {
  try {
    return userInfo().username;
  } catch {
    return 'Local user';
  }
}
