/** A rule for `validate` of a text's field. */
export function maxLines(limit: number) {
  return ({ value }: { value: () => string }) =>
    value().split(/\r\n|\r|\n/).length > limit ? { kind: 'maxLines', message: `At most ${limit} lines.` } : null;
}
