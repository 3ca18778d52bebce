/**
 * Drops `ownerId` from both workspace tables, which SQLite refuses while an index still uses the
 * column.
 */
export const NOTEBOOKS_OF_SAMPLES = `
  -- Whose they are, and who may read them, is asked of their sample.
  ALTER TABLE workspaces DROP COLUMN ownerId;
  ALTER TABLE workspace_events DROP COLUMN ownerId;
`;
