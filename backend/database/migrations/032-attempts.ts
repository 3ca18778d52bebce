/**
 * Keeps the outcome of a request under its owner and attempt, so two owners may use the same
 * attempt without a clash.
 */
export const ATTEMPTS_TABLE = `
  -- What a request has made, for when it comes again because its answer was lost.
  CREATE TABLE attempts (
    ownerId INTEGER NOT NULL,
    attempt TEXT NOT NULL,
    madeAt TEXT NOT NULL,
    document TEXT NOT NULL,
    PRIMARY KEY (ownerId, attempt)
  ) STRICT, WITHOUT ROWID;
`;
