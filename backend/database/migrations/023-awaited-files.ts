/**
 * Records the files still expected for a sample, one row for each name; `receiverPid` may be NULL.
 */
export const AWAITED_FILES = `
  -- What was sent to a sample and has not arrived. A service that receives it stands beside it; without one it is lost.
  CREATE TABLE awaited_files (
    sampleId INTEGER NOT NULL REFERENCES samples,
    name TEXT NOT NULL,
    receiverPid INTEGER,
    PRIMARY KEY (sampleId, name)
  ) STRICT, WITHOUT ROWID;
`;
