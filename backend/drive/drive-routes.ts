import { deleteDriveGrant, listDriveGrants, listDriveImports } from '#shared/api/drive';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';

/** This service has no way to Google, so nobody can have connected an account or imported a file. */
export function driveRoutes(): Route[] {
  return [
    route(listDriveGrants, 'signed-in', () => []),
    route(deleteDriveGrant, 'signed-in', () => {
      throw new HttpError(501, 'Google Drive import is not configured on this server.');
    }),
    route(listDriveImports, 'signed-in', () => ({ content: [] })),
  ];
}
