/** Of a notebook that nobody has named. */
export function defaultWorkspaceName(createdAt = new Date().toISOString()): string {
  return `Workspace ${createdAt.slice(0, 19).replace('T', ' ')}`;
}
