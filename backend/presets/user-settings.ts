import { sameSemanticDescriptor } from '#shared/semantic-descriptor';
import type { SemanticDescriptor } from '#shared/table-database';
import type { DefaultViewPreset, UserSettings } from '#shared/view-preset';
import { LOCAL_LOGIN } from '../account/local-user.ts';
import { route, type Route } from '../http/route.ts';
import { filledText, object, text } from '../http/shape.ts';
import type { Records } from '../records/records.ts';

const BASE = '/api-x/v1/user-settings';

export const semanticDescriptor = object({ authority: text, contentType: text, semanticVersion: text });

export function userSettingsRoutes(records: Records): Route[] {
  const stored = records.collection<UserSettings>('user-settings');
  const current = () => stored.get(LOCAL_LOGIN) ?? { defaultViewPresets: [] };

  function replaceDefault(tableType: SemanticDescriptor, replacement: DefaultViewPreset[]): UserSettings {
    const others = current().defaultViewPresets.filter(
      (entry) => !sameSemanticDescriptor(entry.semanticDescriptor, tableType),
    );
    const settings = { defaultViewPresets: [...others, ...replacement] };
    stored.put(LOCAL_LOGIN, settings);
    return settings;
  }

  return [
    route('GET', BASE, current),
    route('POST', `${BASE}/actions/set-default-view-preset`, ({ body }) => {
      const entry = object({ semanticDescriptor, selectedColumnsFullName: filledText })(body);
      return replaceDefault(entry.semanticDescriptor, [entry]);
    }),
    route('POST', `${BASE}/actions/clear-default-view-preset`, ({ body }) =>
      replaceDefault(object({ semanticDescriptor })(body).semanticDescriptor, []),
    ),
  ];
}
