// `variant` is equal for all spellings of one variant. The id of a deleted entry is never given again.
export const VARIANTS_LIST_ENTRIES = `
  CREATE TABLE variants_list_entries (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    listId INTEGER NOT NULL REFERENCES lists ON DELETE CASCADE,
    variant TEXT NOT NULL,
    createdDate TEXT NOT NULL,
    document TEXT NOT NULL
  ) STRICT;
  CREATE INDEX variants_list_entries_by_variant ON variants_list_entries (listId, variant);
`;
