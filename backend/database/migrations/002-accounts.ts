// Of a secret, only its SHA-256 is stored. Addresses are ASCII, so NOCASE ignores all of their case.
export const ACCOUNT_TABLES = `
  CREATE TABLE accounts (
    id INTEGER PRIMARY KEY REFERENCES owners,
    publicId TEXT NOT NULL UNIQUE,
    login TEXT NOT NULL UNIQUE COLLATE NOCASE,
    email TEXT NOT NULL UNIQUE COLLATE NOCASE,
    createdAt TEXT NOT NULL,
    passwordHash TEXT NOT NULL,
    document TEXT NOT NULL
  ) STRICT;

  -- accountId is who gave the password, also while they act as somebody else.
  CREATE TABLE sign_ins (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    secretHash TEXT NOT NULL UNIQUE,
    accountId INTEGER NOT NULL REFERENCES accounts,
    impersonatedId INTEGER REFERENCES accounts,
    lastUsedAt INTEGER NOT NULL
  ) STRICT;

  CREATE TABLE links (
    secretHash TEXT PRIMARY KEY,
    purpose TEXT NOT NULL,
    accountId INTEGER NOT NULL REFERENCES accounts,
    email TEXT NOT NULL COLLATE NOCASE,
    issuedAt INTEGER NOT NULL,
    usedAt INTEGER
  ) STRICT;

  CREATE TABLE api_keys (
    position INTEGER PRIMARY KEY,
    keyId TEXT NOT NULL UNIQUE,
    ownerId INTEGER NOT NULL REFERENCES accounts,
    secretHash TEXT NOT NULL UNIQUE,
    name TEXT,
    createdAt TEXT NOT NULL
  ) STRICT;
  CREATE INDEX api_keys_by_owner ON api_keys (ownerId);

  -- The key by which the desktop acts for an account. It goes with its key.
  CREATE TABLE desktop_connection (
    id INTEGER PRIMARY KEY CHECK (id = 1),
    keyId TEXT NOT NULL REFERENCES api_keys (keyId) ON DELETE CASCADE
  ) STRICT;

  CREATE TABLE organizations (
    id INTEGER PRIMARY KEY REFERENCES owners,
    publicId TEXT NOT NULL UNIQUE,
    name TEXT NOT NULL,
    shortName TEXT NOT NULL UNIQUE,
    headEmail TEXT COLLATE NOCASE,
    creatorId INTEGER NOT NULL REFERENCES accounts,
    createdAt TEXT NOT NULL
  ) STRICT;

  CREATE TABLE organization_staff (
    organizationId INTEGER NOT NULL REFERENCES organizations,
    email TEXT NOT NULL COLLATE NOCASE,
    PRIMARY KEY (organizationId, email)
  ) STRICT;

  -- Only a confirmed address counts: anybody can sign up with a colleague's.
  CREATE VIEW memberships AS
  SELECT organizations.id AS organizationId, accounts.id AS accountId,
    iif(headEmail IS NULL, creatorId = accounts.id, headEmail = accounts.email) AS isHead
  FROM accounts, organizations
  WHERE 'ROLE_USER_CONFIRMED' IN (SELECT value FROM json_each(accounts.document, '$.roles'))
    AND (isHead OR EXISTS (
      SELECT 1 FROM organization_staff AS staff
      WHERE staff.organizationId = organizations.id AND staff.email = accounts.email));

  CREATE TABLE audit_events (
    id INTEGER PRIMARY KEY,
    createdAt TEXT NOT NULL,
    eventType TEXT NOT NULL,
    result TEXT NOT NULL,
    actorId INTEGER NOT NULL,
    subjectId TEXT,
    document TEXT NOT NULL
  ) STRICT;
  CREATE INDEX audit_events_by_time ON audit_events (createdAt);
  CREATE INDEX audit_events_by_type ON audit_events (eventType, createdAt);
  CREATE INDEX audit_events_by_result ON audit_events (result, createdAt);
  CREATE INDEX audit_events_by_outcome ON audit_events (eventType, result, createdAt);
  -- With the other filters' columns, so that a search reads no event that it does not answer.
  CREATE INDEX audit_events_by_actor ON audit_events (actorId, createdAt, id, eventType, result);
  CREATE INDEX audit_events_by_subject ON audit_events (subjectId, createdAt, id, eventType, result, actorId);
`;
