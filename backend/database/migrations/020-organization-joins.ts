// The order in which somebody joined decides whose report templates they are offered.
export const ORGANIZATION_JOINS = `
  -- Since when an address, the head's or one of the staff, has belonged to an organisation without a break.
  CREATE TABLE organization_joins (
    organizationId INTEGER NOT NULL REFERENCES organizations,
    email TEXT NOT NULL COLLATE NOCASE,
    joinedAt TEXT NOT NULL,
    PRIMARY KEY (organizationId, email)
  ) STRICT, WITHOUT ROWID;
  INSERT OR IGNORE INTO organization_joins
  SELECT organizations.id, accounts.email, organizations.createdAt FROM organizations JOIN accounts ON accounts.id = creatorId
  WHERE headEmail IS NULL
  UNION ALL SELECT id, headEmail, createdAt FROM organizations WHERE headEmail NOT NULL
  UNION ALL SELECT id, email, createdAt FROM organizations JOIN organization_staff ON organizationId = id;

  DROP VIEW memberships;
  -- Only a confirmed address counts: anybody can sign up with a colleague's.
  CREATE VIEW memberships AS
  SELECT organizations.id AS organizationId, accounts.id AS accountId,
    iif(headEmail IS NULL, creatorId = accounts.id, headEmail = accounts.email) AS isHead,
    coalesce((SELECT joinedAt FROM organization_joins AS own
      WHERE own.organizationId = organizations.id AND own.email = accounts.email), organizations.createdAt) AS joinedAt
  FROM accounts, organizations
  WHERE 'ROLE_USER_CONFIRMED' IN (SELECT value FROM json_each(accounts.document, '$.roles'))
    AND (isHead OR EXISTS (
      SELECT 1 FROM organization_staff AS staff
      WHERE staff.organizationId = organizations.id AND staff.email = accounts.email));
`;
