/**
 * Indexes the files that have a fault, and the links by `sampleId`, which comes second in their
 * primary key.
 */
export const FAULTY_FILES = `
  CREATE INDEX faulty_files ON sample_files (id) WHERE document ->> 'fault' NOT NULL;
  CREATE INDEX sample_links_by_sample ON sample_links (sampleId);
`;
