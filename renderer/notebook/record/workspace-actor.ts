import type { WorkspaceActor } from '#shared/workspace';

export function actorOf(user: { publicId?: string; displayName?: string } | undefined): WorkspaceActor {
  return user?.publicId
    ? { userPublicId: user.publicId, displayName: user.displayName ?? 'Anonymous' }
    : { userPublicId: '', displayName: 'Anonymous' };
}
