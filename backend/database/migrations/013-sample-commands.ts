/**
 * Gives samples a nullable deletion date and a table of shares. Its primary key leads from a
 * sample to its organisations, the index from an organisation to its samples.
 */
export const SAMPLE_COMMANDS = `
  ALTER TABLE samples ADD COLUMN deletedDate TEXT;

  -- The sample stays its owner's. The members of these organisations work on it too.
  CREATE TABLE sample_shares (
    sampleId INTEGER NOT NULL REFERENCES samples,
    organizationId INTEGER NOT NULL REFERENCES organizations,
    PRIMARY KEY (sampleId, organizationId)
  ) STRICT;
  CREATE INDEX sample_shares_by_organization ON sample_shares (organizationId, sampleId);
`;
