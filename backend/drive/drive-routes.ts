import * as api from '#shared/api/drive';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';

const SWITCHED_OFF = { enabled: false, clientId: '', scope: '', pickerApiKey: '', appId: '' };

const NEED_GOOGLE = [
  api.startDriveAuthorization,
  api.exchangeDriveCode,
  api.issuePickerToken,
  api.deleteDriveGrant,
  api.getDriveImportQuota,
  api.queueDriveImports,
  api.cancelDriveImport,
  api.retryDriveImport,
];

function refuse(): never {
  throw new HttpError(501, api.DRIVE_NOT_CONFIGURED);
}

/** This service has no way to Google, so nobody can have connected an account or imported a file. */
export function driveRoutes(): Route[] {
  return [
    route(api.getDriveConfig, 'signed-in', () => SWITCHED_OFF),
    route(api.listDriveGrants, 'signed-in', () => []),
    route(api.listDriveImports, 'signed-in', () => ({ content: [] })),
    ...NEED_GOOGLE.map((endpoint) => route(endpoint, 'signed-in', refuse)),
  ];
}
