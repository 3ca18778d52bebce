/** A login to propose for an address. It may break the rules of a login; the visitor then edits it. */
export function generateLogin(email: string): string {
  const [localPart = ''] = email.split('@');
  return localPart
    .toLowerCase()
    .replaceAll(/[^a-z0-9]+/g, '-')
    .replaceAll(/^-|-$/g, '');
}

export function isLogin(text: string): boolean {
  return /^[a-z][a-z0-9-]{2,22}[a-z0-9]$/.test(text) && !text.includes('--');
}

export function isPassword(text: string, longest = 30): boolean {
  return (
    text.length >= 8 && text.length <= longest && [/^.*$/, /[0-9]/, /[a-z]/, /[A-Z]/].every((rule) => rule.test(text))
  );
}
