/**
 * Adds a partial index, which SQLite uses just for queries whose conditions imply its WHERE
 * clause.
 */
export const REPORTS_WITHOUT_SUBJECT = `
  -- So that no start has to read all notebooks for those that were signed without their sample's facts.
  CREATE INDEX reports_without_subject ON workspaces (id)
  WHERE status IN ('FINAL', 'ARCHIVED') AND document ->> 'subject' IS NULL;
`;
