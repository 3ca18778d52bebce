/*
 * Serves the default views of the local user: `caller` is a constant here and does not come from
 * the request. The bodies go through a shape before the store gets their parts.
 */
import { LOCAL_USER as caller } from '../account/local-user.ts';
import { route, type Route } from '../http/route.ts';
import { filledText, object, text } from '../http/shape.ts';
import type { UserSettingsStore } from './user-settings.ts';

const BASE = '/api-x/v1/user-settings';

export const semanticDescriptor = object({ authority: text, contentType: text, semanticVersion: text });

export function userSettingsRoutes(settings: UserSettingsStore): Route[] {
  return [
    route('GET', BASE, () => settings.get(caller)),
    route('POST', `${BASE}/actions/set-default-view-preset`, ({ body }) => {
      // The name has to be filled, because the store takes an empty one as the wish to have no
      // default view.
      const entry = object({ semanticDescriptor, selectedColumnsFullName: filledText })(body);
      return settings.setDefaultView(caller, entry.semanticDescriptor, entry.selectedColumnsFullName);
    }),
    route('POST', `${BASE}/actions/clear-default-view-preset`, ({ body }) =>
      settings.setDefaultView(caller, object({ semanticDescriptor })(body).semanticDescriptor),
    ),
  ];
}
