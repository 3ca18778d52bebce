/**
 * Replaces each occurrence of a token in a text with a fixed marker.
 */
export const REDACTED_DESKTOP_TOKEN = '[desktop-token-redacted]';

export function redactToken(text: string, token: string): string {
  // Replacing an empty token would put the marker between all the characters.
  return token ? text.replaceAll(token, REDACTED_DESKTOP_TOKEN) : text;
}
