/** A login to propose for an address. It may break the rules of a login; the visitor then edits it. */
export function generateLogin(email: string): string {
  const [localPart = ''] = email.split('@');
  return localPart
    .toLowerCase()
    .replaceAll(/[^a-z0-9]+/g, '-')
    .replaceAll(/^-|-$/g, '');
}
