import { sameSemanticDescriptor } from '#shared/semantic-descriptor';
import type { SemanticDescriptor } from '#shared/table-database';
import type { UserSettings } from '#shared/view-preset';
import type { Database } from '../database/database.ts';
import { actsForNamespace, LOCAL_LOGIN, LOCAL_OWNER_ID } from '../database/owners.ts';
import type { Caller } from '../http/caller.ts';

/** Far more than there are kinds of tables. */
const MOST_VIEWS = 1000;

type DefaultView = UserSettings['defaultViewPresets'][number];

/** One document for each person, which nobody else shares. */
export class UserSettingsStore {
  private readonly database: Database;

  constructor(database: Database) {
    this.database = database;
  }

  /** On a connected desktop, the local user's default view holds for each table type that the account has none for. */
  get(caller: Caller): UserSettings {
    const stored = this.stored(caller.id);
    // The account may have chosen a view that is out of reach here: the local user's, or a former organisation's.
    const own = stored.defaultViewPresets.filter(({ selectedColumnsFullName }) =>
      actsForNamespace(caller, selectedColumnsFullName.split('/')[0]),
    );
    const local = actsForNamespace(caller, LOCAL_LOGIN) ? this.stored(LOCAL_OWNER_ID).defaultViewPresets : [];
    const inherited = local.filter(({ semanticDescriptor }) => !own.some((view) => isFor(semanticDescriptor, view)));
    return { ...stored, defaultViewPresets: [...own, ...inherited] };
  }

  /** Without a preset's name, the table type has no default view any more, not even the local user's. */
  setDefaultView(caller: Caller, tableType: SemanticDescriptor, selectedColumnsFullName?: string): UserSettings {
    return this.database.atomically(() => {
      this.store(caller.id, tableType, selectedColumnsFullName);
      if (!selectedColumnsFullName && actsForNamespace(caller, LOCAL_LOGIN)) this.store(LOCAL_OWNER_ID, tableType);
      return this.get(caller);
    });
  }

  private stored(ownerId: number): UserSettings {
    const [stored] = this.database.documents<UserSettings>`
      SELECT document FROM user_settings WHERE ownerId = ${ownerId}`;
    return stored ?? { defaultViewPresets: [] };
  }

  private store(ownerId: number, tableType: SemanticDescriptor, selectedColumnsFullName?: string): void {
    const stored = this.stored(ownerId);
    const defaultViewPresets = stored.defaultViewPresets.filter((view) => !isFor(tableType, view));
    if (selectedColumnsFullName) defaultViewPresets.push({ semanticDescriptor: tableType, selectedColumnsFullName });
    const document = JSON.stringify({ ...stored, defaultViewPresets: defaultViewPresets.slice(-MOST_VIEWS) });
    this.database.run`REPLACE INTO user_settings (ownerId, document) VALUES (${ownerId}, ${document})`;
  }
}

function isFor(tableType: SemanticDescriptor, { semanticDescriptor }: DefaultView): boolean {
  return sameSemanticDescriptor(semanticDescriptor, tableType);
}
