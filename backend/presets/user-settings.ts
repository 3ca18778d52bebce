import { sameSemanticDescriptor } from '#shared/semantic-descriptor';
import type { SemanticDescriptor } from '#shared/table-database';
import type { UserSettings } from '#shared/view-preset';
import type { Database } from '../database/database.ts';
import type { Caller } from '../http/caller.ts';

/** One document for each person, which nobody else shares. */
export class UserSettingsStore {
  private readonly database: Database;

  constructor(database: Database) {
    this.database = database;
  }

  get(caller: Caller): UserSettings {
    const [stored] = this.database.documents<UserSettings>`
      SELECT document FROM user_settings WHERE ownerId = ${caller.id}`;
    return stored ?? { defaultViewPresets: [] };
  }

  /** Without a preset's name, the table type has no default view any more. */
  setDefaultView(caller: Caller, tableType: SemanticDescriptor, selectedColumnsFullName?: string): UserSettings {
    return this.database.atomically(() => {
      const stored = this.get(caller);
      const defaultViewPresets = stored.defaultViewPresets.filter(
        ({ semanticDescriptor }) => !sameSemanticDescriptor(semanticDescriptor, tableType),
      );
      if (selectedColumnsFullName) defaultViewPresets.push({ semanticDescriptor: tableType, selectedColumnsFullName });
      const settings = { ...stored, defaultViewPresets };
      this.database.run`
        REPLACE INTO user_settings (ownerId, document) VALUES (${caller.id}, ${JSON.stringify(settings)})`;
      return settings;
    });
  }
}
