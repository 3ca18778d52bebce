/** Two letters at most, for an avatar. A title counts as a word. */
export function initials(name = ''): string {
  const firstLetters = name.split(' ').map((word) => word.charAt(0));
  return firstLetters.join('').slice(0, 2).toUpperCase() || '?';
}
