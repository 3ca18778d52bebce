/*
 * Finds the route for a method and a path. The routes are checked and sorted once, from the most
 * exact to the vaguest, so that a lookup can take the first that fits. Paths are split at slashes
 * before anything is decoded, which lets a parameter hold an encoded slash: "a%2Fb" is one segment
 * and becomes "a/b".
 */
import { HttpError } from './http-error.ts';
import type { Route } from './route.ts';

export type Router = (method: string, path: string) => { route: Route; params: Record<string, string> } | undefined;

/** The order of the routes means nothing: from the left, a fixed segment wins over a parameter, and that over a rest. */
export function createRouter(routes: readonly Route[]): Router {
  checkDeclarations(routes);
  const candidates = routes
    .map((route) => ({ route, segments: route.endpoint.path.split('/') }))
    .sort((a, b) => vagueness(a.segments).localeCompare(vagueness(b.segments)));

  return (method, path) => {
    const parts = path.split('/');
    const match = candidates.find(({ route, segments }) => route.endpoint.method === method && fits(segments, parts));
    return match && { route: match.route, params: paramsOf(match.segments, parts) };
  };
}

const isParameter = (segment: string) => segment.startsWith(':');
const isRest = (segment: string) => segment.startsWith('*');

function vagueness(segments: string[]): string {
  return segments.map((segment) => (isRest(segment) ? 2 : isParameter(segment) ? 1 : 0)).join('');
}

function checkDeclarations(routes: readonly Route[]): void {
  const seen = new Set<string>();
  for (const { method, path } of routes.map(({ endpoint }) => endpoint)) {
    if (path.split('/').slice(0, -1).some(isRest)) throw new Error(`Only the last segment of ${path} can be a rest.`);
    const form = `${method} ${path.replace(/(?<=\/[:*])\w+/g, '')}`;
    if (seen.has(form)) throw new Error(`${method} ${path} is declared twice.`);
    seen.add(form);
  }
}

function fits(segments: string[], parts: string[]): boolean {
  return (
    (segments.length === parts.length || segments.some(isRest)) &&
    segments.every((segment, at) => {
      if (isRest(segment)) return parts.slice(at).some(Boolean);
      return isParameter(segment) ? parts[at] : segment === parts[at];
    })
  );
}

function paramsOf(segments: string[], parts: string[]): Record<string, string> {
  const params: Record<string, string> = {};
  for (const [at, segment] of segments.entries()) {
    if (isParameter(segment)) params[segment.slice(1)] = decode(parts[at] ?? '');
    if (isRest(segment)) params[segment.slice(1)] = decode(parts.slice(at).join('/'));
  }
  return params;
}

/**
 * A stray "%" or bytes that aren't UTF-8 make `decodeURIComponent` throw, which is the caller's
 * mistake and so a 400, not a 500.
 */
function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    throw new HttpError(400, 'The address is not properly encoded.');
  }
}
