/**
 * Keeps the jobs that run on samples. SQLite derives `isActive` from `status`, so a status other
 * than the three listed ones counts as active and puts the job in the partial index `active_jobs`.
 */
export const JOBS_TABLE = `
  CREATE TABLE jobs (
    position INTEGER PRIMARY KEY,
    publicId TEXT NOT NULL UNIQUE,
    ownerId INTEGER NOT NULL REFERENCES owners,
    sampleId INTEGER NOT NULL REFERENCES samples,
    pipeline TEXT NOT NULL,
    pipelineType TEXT NOT NULL,
    status TEXT NOT NULL,
    isActive INTEGER GENERATED ALWAYS AS (status NOT IN ('SUCCEEDED', 'FAILED', 'CANCELLED')),
    createdAt TEXT NOT NULL,
    updatedAt TEXT NOT NULL,
    errorMessage TEXT
  ) STRICT;
  CREATE INDEX jobs_by_sample ON jobs (sampleId);
  CREATE INDEX active_jobs ON jobs (sampleId) WHERE isActive;
`;
