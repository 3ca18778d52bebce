const OWN_COLOURS = new Map([
  ['open', 'slate'],
  ['extraction', 'amber'],
  ['library-prep', 'fuchsia'],
  ['sequencing', 'cyan'],
  ['analysis', 'violet'],
  ['done', 'emerald'],
]);
const OTHER_COLOURS = ['pink', 'lime', 'indigo', 'orange', 'teal', 'rose'];

/** The name of a column's colour. A column that a user made always gets the same one. */
export function getColumnColor(id: string): string {
  let hash = 0;
  // Only the shift is cut to 32 bits, not the sum.
  for (let i = 0; i < id.length; i++) hash = id.charCodeAt(i) + ((hash << 5) - hash);
  return OWN_COLOURS.get(id) ?? OTHER_COLOURS[Math.abs(hash) % OTHER_COLOURS.length] ?? 'slate';
}
