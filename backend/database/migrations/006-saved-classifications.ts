/**
 * Keeps saved classifications, which one index finds by owner and variant. Several rows may share
 * both, and AUTOINCREMENT never gives a deleted row's id again.
 */
export const SAVED_CLASSIFICATIONS = `
  CREATE TABLE saved_classifications (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    ownerId INTEGER NOT NULL REFERENCES owners,
    authorName TEXT NOT NULL,
    createdDate TEXT NOT NULL,
    deletedDate TEXT,
    variant TEXT NOT NULL,
    document TEXT NOT NULL
  ) STRICT;
  CREATE INDEX saved_classifications_by_owner ON saved_classifications (ownerId, variant);
`;
