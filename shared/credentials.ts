export function isLogin(text: string): boolean {
  return /^[a-z][a-z0-9-]{2,22}[a-z0-9]$/.test(text) && !text.includes('--');
}

export function isPassword(text: string, longest = 30): boolean {
  return (
    text.length >= 8 && text.length <= longest && [/^.*$/, /[0-9]/, /[a-z]/, /[A-Z]/].every((rule) => rule.test(text))
  );
}
