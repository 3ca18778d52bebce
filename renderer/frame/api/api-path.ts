import { pathSegment } from '#shared/api/outgoing';

/** A request path in which every inserted id is exactly one segment: path`/api-x/v1/workspace/${id}/history`. */
export function path(literals: TemplateStringsArray, ...ids: (string | number)[]): string {
  return String.raw(literals, ...ids.map(pathSegment));
}
