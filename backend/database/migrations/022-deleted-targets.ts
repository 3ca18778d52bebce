/**
 * Keeps the names of deleted targets by id, and indexes samples by the target id inside their
 * document.
 */
export const DELETED_TARGETS = `
  -- What their samples still call the target regions that they were tested with.
  CREATE TABLE deleted_targets (
    id TEXT PRIMARY KEY,
    name TEXT NOT NULL
  ) STRICT;
  CREATE INDEX samples_by_target ON samples (document ->> 'targetManagedFileId');
`;
