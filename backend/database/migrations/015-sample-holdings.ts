/**
 * Keeps a table of which sample holds which file in step with the JSON in `samples.files`: filled
 * once from the existing rows, then by triggers. An update deletes the old pairs before it inserts
 * the new ones, and DISTINCT keeps a file listed twice in one sample from breaking the primary
 * key.
 */
export const SAMPLE_HOLDINGS = `
  -- An index of samples.files, so that a file leads to its samples. Only the triggers write it.
  CREATE TABLE sample_holdings (
    fileId TEXT NOT NULL,
    sampleId INTEGER NOT NULL REFERENCES samples,
    PRIMARY KEY (fileId, sampleId)
  ) STRICT, WITHOUT ROWID;
  INSERT INTO sample_holdings SELECT DISTINCT value ->> 'id', position FROM samples, json_each(files);

  CREATE TRIGGER sample_added AFTER INSERT ON samples BEGIN
    INSERT INTO sample_holdings SELECT DISTINCT value ->> 'id', new.position FROM json_each(new.files);
  END;
  CREATE TRIGGER sample_files_changed AFTER UPDATE OF files ON samples BEGIN
    DELETE FROM sample_holdings
    WHERE fileId IN (SELECT value ->> 'id' FROM json_each(old.files)) AND sampleId = old.position;
    INSERT INTO sample_holdings SELECT DISTINCT value ->> 'id', new.position FROM json_each(new.files);
  END;
`;
