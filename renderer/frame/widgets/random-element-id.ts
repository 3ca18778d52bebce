/** Ties a field to its completion list, of which a page may hold many. */
export function randomElementId(): string {
  return `id-${Array.from(crypto.getRandomValues(new Uint8Array(10)), (byte) => (byte % 36).toString(36)).join('')}`;
}
