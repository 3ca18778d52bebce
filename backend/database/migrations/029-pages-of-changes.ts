/**
 * Adds a nullable `page` to workspace events, NULL for those already there, and removes
 * `previousRevision` from the workspaces' documents.
 */
export const PAGES_OF_CHANGES = `
  -- Who signs a notebook need not read again what they have changed from the same page.
  ALTER TABLE workspace_events ADD COLUMN page TEXT;
  UPDATE workspaces SET document = json_remove(document, '$.previousRevision');
`;
