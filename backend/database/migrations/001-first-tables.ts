// `position` keeps the order in which records were first stored.
const TABLES = `
  -- Whoever can own a record takes an id from here, so that one column names an owner of any kind.
  CREATE TABLE owners (id INTEGER PRIMARY KEY AUTOINCREMENT, kind TEXT NOT NULL) STRICT;
  INSERT INTO owners (id, kind) VALUES (1, 'local');

  CREATE TABLE samples (
    position INTEGER PRIMARY KEY,
    publicId TEXT NOT NULL UNIQUE,
    ownerId INTEGER NOT NULL REFERENCES owners,
    name TEXT NOT NULL,
    path TEXT NOT NULL,
    createdDate TEXT NOT NULL,
    sampleNames TEXT NOT NULL, -- JSON
    files TEXT NOT NULL -- JSON
  ) STRICT;
  CREATE INDEX samples_by_path ON samples (ownerId, path);

  -- Every file that a sample has ever listed: a notebook still refers to one that has left its folder.
  CREATE TABLE sample_files (
    id TEXT PRIMARY KEY,
    ownerId INTEGER NOT NULL REFERENCES owners,
    document TEXT NOT NULL
  ) STRICT;

  CREATE TABLE workspaces (
    position INTEGER PRIMARY KEY,
    id TEXT NOT NULL UNIQUE,
    ownerId INTEGER NOT NULL REFERENCES owners,
    samplePublicId TEXT NOT NULL REFERENCES samples (publicId),
    status TEXT NOT NULL,
    document TEXT NOT NULL
  ) STRICT;
  CREATE INDEX workspaces_by_sample ON workspaces (samplePublicId);

  -- workspaceId is no foreign key: a sample's history outlives a deleted notebook.
  CREATE TABLE workspace_events (
    position INTEGER PRIMARY KEY,
    ownerId INTEGER NOT NULL REFERENCES owners,
    samplePublicId TEXT NOT NULL REFERENCES samples (publicId),
    workspaceId TEXT NOT NULL,
    workspaceName TEXT,
    workspaceEventType TEXT NOT NULL,
    description TEXT NOT NULL,
    date TEXT NOT NULL,
    userPublicId TEXT NOT NULL,
    displayName TEXT NOT NULL
  ) STRICT;
  CREATE INDEX workspace_events_by_sample ON workspace_events (samplePublicId);
  CREATE INDEX workspace_events_by_workspace ON workspace_events (workspaceId);

  CREATE TABLE presets (
    kind TEXT NOT NULL,
    fullName TEXT NOT NULL,
    ownerId INTEGER NOT NULL REFERENCES owners,
    name TEXT NOT NULL,
    document TEXT NOT NULL,
    PRIMARY KEY (kind, fullName)
  ) STRICT;
  CREATE INDEX presets_by_owner ON presets (ownerId, kind, name COLLATE NOCASE, fullName);

  CREATE TABLE user_settings (ownerId INTEGER PRIMARY KEY REFERENCES owners, document TEXT NOT NULL) STRICT;

  CREATE TABLE managed_files (
    position INTEGER PRIMARY KEY,
    id TEXT NOT NULL UNIQUE,
    ownerId INTEGER NOT NULL REFERENCES owners,
    originalFilename TEXT NOT NULL,
    fileType TEXT NOT NULL,
    sizeBytes INTEGER NOT NULL,
    uploadedAt TEXT NOT NULL
  ) STRICT;
  CREATE INDEX managed_files_by_owner ON managed_files (ownerId);

  CREATE TABLE recent_files (
    position INTEGER PRIMARY KEY,
    id TEXT NOT NULL UNIQUE,
    ownerId INTEGER NOT NULL REFERENCES owners,
    kind TEXT NOT NULL,
    name TEXT NOT NULL,
    path TEXT NOT NULL,
    size INTEGER,
    fileCount INTEGER,
    lastOpened TEXT NOT NULL,
    UNIQUE (ownerId, path)
  ) STRICT;
`;

// Earlier versions kept everything as JSON in the one table `records`. All of it is the local user's.
const MOVE_RECORDS = `
  CREATE TABLE IF NOT EXISTS records (position, kind, id, parent, body);

  INSERT INTO samples
  SELECT position, id, 1, body ->> 'name', body ->> 'path', body ->> 'createdDate', body -> 'sampleNames',
    body -> 'files'
  FROM records WHERE kind = 'sample';

  INSERT INTO sample_files SELECT id, 1, body FROM records WHERE kind = 'sample-file';

  INSERT INTO workspaces
  SELECT position, id, 1, parent, body ->> 'status', body FROM records WHERE kind = 'workspace';

  INSERT INTO workspace_events
  SELECT position, 1, parent, body ->> 'workspaceId', body ->> 'workspaceName', body ->> 'workspaceEventType',
    body ->> 'description', body ->> 'date', body ->> '$.actor.userPublicId', body ->> '$.actor.displayName'
  FROM records WHERE kind = 'workspace-event';

  INSERT INTO presets
  SELECT replace(kind, '-preset', ''), id, 1, body ->> 'name', body
  FROM records WHERE kind IN ('filter-preset', 'view-preset');

  INSERT INTO user_settings SELECT 1, body FROM records WHERE kind = 'user-settings';

  INSERT INTO managed_files
  SELECT position, id, 1, body ->> 'originalFilename', body ->> 'fileType', body ->> 'sizeBytes', body ->> 'uploadedAt'
  FROM records WHERE kind = 'managed-file';

  INSERT INTO recent_files
  SELECT position, id, 1, body ->> 'kind', body ->> 'name', body ->> 'path', body ->> 'size', body ->> 'fileCount',
    body ->> 'lastOpened'
  FROM records WHERE kind = 'recent-file';

  DROP TABLE records;
`;

/**
 * The tables come first, because the move fills them and its owner 1 is the row `local` inserted
 * there. On a new database `records` is created empty, so the same statements copy nothing and the
 * final DROP still works. The INSERTs name no columns: each SELECT must keep the column order of
 * its table. `->` keeps a part as JSON text, as for `files`, while `->>` takes the plain value, as
 * for `name`. A preset of kind `filter-preset` is stored as `filter`. A body without a required
 * field breaks a NOT NULL rule, and `migrate` then undoes everything, so `records` is still there.
 */
export const FIRST_TABLES = TABLES + MOVE_RECORDS;
