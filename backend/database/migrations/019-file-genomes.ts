// Of files whose header names no genome. One file has one genome for all who read it, so there is no owner.
export const FILE_GENOMES = `
  CREATE TABLE file_genomes (
    fileId TEXT PRIMARY KEY,
    -- The version of the file that it was said of.
    size INTEGER NOT NULL,
    modifiedMs REAL NOT NULL,
    chosen TEXT,
    byAlleles TEXT
  ) STRICT;
`;
