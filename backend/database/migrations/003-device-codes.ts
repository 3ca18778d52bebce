// A code is pending until accountId has decided. An approval without a key found the account at its limit.
export const DEVICE_CODES = `
  CREATE TABLE device_codes (
    codeHash TEXT PRIMARY KEY,
    deviceName TEXT NOT NULL,
    expiresAt INTEGER NOT NULL,
    accountId INTEGER REFERENCES accounts,
    decision TEXT CHECK (decision IN ('approved', 'denied')),
    keyId TEXT
  ) STRICT;
`;
