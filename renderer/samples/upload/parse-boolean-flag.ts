/** For inputs given as attributes; one without a value is false. */
export function parseBooleanFlag(value: unknown): boolean {
  return value === true || (typeof value === 'string' && value.toLowerCase() === 'true');
}
