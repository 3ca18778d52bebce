/**
 * Maps each file to the one cache folder that holds its added columns, with the size and time of
 * the version they belong to.
 */
export const ANNOTATED_FILES = `
  -- What was added to a file lies in a cache, which may go. One file has the same columns for all who read it.
  CREATE TABLE annotated_files (
    fileId TEXT PRIMARY KEY,
    cacheFolder TEXT NOT NULL,
    -- The version of the file. The first caches did not say.
    size INTEGER,
    modifiedMs REAL
  ) STRICT;
`;
