/** Without the characters at its end that `leftOut` matches. A pattern for this takes the square of a long run's length. */
export function withoutEnd(text: string, leftOut: RegExp): string {
  let end = text.length;
  while (end > 0 && leftOut.test(text.charAt(end - 1))) end--;
  return text.slice(0, end);
}
