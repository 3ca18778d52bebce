// Lists of every kind share one table. The id of a deleted list is never given again: a page may still hold it.
export const LIST_TABLES = `
  CREATE TABLE lists (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    kind TEXT NOT NULL,
    ownerId INTEGER NOT NULL REFERENCES owners,
    name TEXT NOT NULL,
    publiclyAvailable INTEGER NOT NULL,
    document TEXT NOT NULL,
    UNIQUE (kind, ownerId, name)
  ) STRICT;

  CREATE TABLE list_subscriptions (
    ownerId INTEGER NOT NULL REFERENCES owners,
    listId INTEGER NOT NULL REFERENCES lists ON DELETE CASCADE,
    PRIMARY KEY (ownerId, listId)
  ) STRICT;

  CREATE TABLE genes_list_entries (
    position INTEGER PRIMARY KEY,
    id TEXT NOT NULL UNIQUE,
    listId INTEGER NOT NULL REFERENCES lists ON DELETE CASCADE,
    document TEXT NOT NULL
  ) STRICT;
  CREATE INDEX genes_list_entries_by_list ON genes_list_entries (listId);
`;
