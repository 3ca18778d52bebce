/**
 * Adds a nullable `refusal` to awaited files; the rows already there get NULL.
 */
export const REFUSED_FILES = `
  -- Why a file was refused. One that broke off has none.
  ALTER TABLE awaited_files ADD COLUMN refusal TEXT;
`;
