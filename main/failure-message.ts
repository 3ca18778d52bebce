/** The text the user is shown for a failed start or a failed open. */
export function errorMessage(error: unknown): string {
  if (error instanceof Error) return error.message;
  return typeof error === 'string' ? error : 'Could not open the local file or folder.';
}
