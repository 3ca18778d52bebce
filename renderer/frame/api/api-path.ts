/** A request path in which every inserted id is exactly one segment: path`/api-x/v1/workspace/${id}/history`. */
export function path(literals: TemplateStringsArray, ...ids: (string | number)[]): string {
  return String.raw(literals, ...ids.map(segment));
}

/** A stored file's location as part of a path: its folders stay folders. */
export function folderPath(location: string): string {
  return location.split('/').map(segment).join('/');
}

function segment(id: string | number): string {
  // Browsers resolve these two even when their dots are percent-encoded.
  if (id === '.' || id === '..') throw new Error(`"${id}" is not a valid identifier.`);
  return encodeURIComponent(id);
}
