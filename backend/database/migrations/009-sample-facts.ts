// What the list of samples filters by is a column; the rest of what is known of a patient is in `document`.
export const SAMPLE_FACTS = `
  ALTER TABLE samples ADD COLUMN experimentType TEXT NOT NULL DEFAULT 'OTHER';
  ALTER TABLE samples ADD COLUMN project TEXT;
  ALTER TABLE samples ADD COLUMN sequencingId TEXT;
  ALTER TABLE samples ADD COLUMN target TEXT;
  ALTER TABLE samples ADD COLUMN assignment INTEGER REFERENCES accounts;
  ALTER TABLE samples ADD COLUMN reviewAssignment INTEGER REFERENCES accounts;
  ALTER TABLE samples ADD COLUMN document TEXT NOT NULL DEFAULT '{}';

  UPDATE samples SET experimentType = 'VCF'
  WHERE EXISTS (SELECT 1 FROM json_each(files) WHERE value ->> 'fileType' = 'VCF');

  CREATE TABLE sample_labels (
    position INTEGER PRIMARY KEY,
    sampleId INTEGER NOT NULL REFERENCES samples,
    label TEXT NOT NULL,
    UNIQUE (sampleId, label)
  ) STRICT;
  CREATE INDEX sample_labels_by_label ON sample_labels (label, sampleId);

  CREATE TABLE sample_events (
    position INTEGER PRIMARY KEY,
    ownerId INTEGER NOT NULL REFERENCES owners,
    sampleId INTEGER NOT NULL REFERENCES samples,
    document TEXT NOT NULL
  ) STRICT;
  CREATE INDEX sample_events_by_sample ON sample_events (sampleId);
`;
