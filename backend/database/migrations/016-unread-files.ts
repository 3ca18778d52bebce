// A job can fail over a sound file, such as one of hg19. Only one that could not read a file marks its sample.
export const UNREAD_FILES = `
  ALTER TABLE jobs ADD COLUMN hasUnreadFile INTEGER NOT NULL DEFAULT 0;
  CREATE INDEX jobs_with_unread_files ON jobs (sampleId) WHERE hasUnreadFile;
`;
