// The copy in the data directory is named by `id`: a name that a user gave is never part of a path.
export const ATTACHMENTS_TABLE = `
  CREATE TABLE sample_attachments (
    position INTEGER PRIMARY KEY,
    id TEXT NOT NULL UNIQUE,
    ownerId INTEGER NOT NULL REFERENCES owners,
    sampleId INTEGER NOT NULL REFERENCES samples,
    name TEXT NOT NULL,
    length INTEGER NOT NULL,
    modifiedDate TEXT NOT NULL,
    UNIQUE (sampleId, name)
  ) STRICT;
`;
