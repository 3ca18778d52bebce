/**
 * Keeps penetrance evidence as documents, found by gene and then by owner; `id` is unique across
 * all owners.
 */
export const PENETRANCE_TABLE = `
  CREATE TABLE penetrance_evidences (
    position INTEGER PRIMARY KEY,
    id TEXT NOT NULL UNIQUE,
    ownerId INTEGER NOT NULL REFERENCES owners,
    hgncId INTEGER NOT NULL,
    document TEXT NOT NULL
  ) STRICT;
  CREATE INDEX penetrance_evidences_by_gene ON penetrance_evidences (hgncId, ownerId);
`;
