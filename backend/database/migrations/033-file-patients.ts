// Of files whose path and column names may be another patient's tomorrow. One file is one patient's for all who read it.
export const FILE_PATIENTS = `
  CREATE TABLE file_patients (
    -- The last one is the patient whose file lies there now.
    position INTEGER PRIMARY KEY,
    place TEXT NOT NULL,
    fileId TEXT NOT NULL UNIQUE,
    -- The version of the file that was last seen.
    size INTEGER NOT NULL,
    modifiedMs REAL NOT NULL,
    document TEXT NOT NULL -- its first calls
  ) STRICT;
  CREATE INDEX file_patients_by_place ON file_patients (place);
`;
