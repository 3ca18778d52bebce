/**
 * Keeps each visit as one document under its owner, indexed by owner.
 */
export const VISITS_TABLE = `
  CREATE TABLE visits (
    id INTEGER PRIMARY KEY,
    ownerId INTEGER NOT NULL REFERENCES owners,
    document TEXT NOT NULL
  ) STRICT;
  CREATE INDEX visits_by_owner ON visits (ownerId);
`;
