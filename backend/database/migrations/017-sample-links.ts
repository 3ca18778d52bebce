/**
 * Links member samples to the sample that lists their files; the key allows a member one folder in
 * each such sample.
 */
export const SAMPLE_LINKS = `
  -- Under which folder a linked sample lists the files of each member.
  CREATE TABLE sample_links (
    memberId INTEGER NOT NULL REFERENCES samples,
    sampleId INTEGER NOT NULL REFERENCES samples,
    folder TEXT NOT NULL,
    PRIMARY KEY (memberId, sampleId)
  ) STRICT, WITHOUT ROWID;
`;
