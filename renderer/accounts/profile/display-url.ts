/**
 * A missing address gives an empty string; only one closing slash goes.
 */
export function displayUrl(website?: string | null): string {
  return (website ?? '').replace(/^https?:\/\//, '').replace(/\/$/, '');
}
