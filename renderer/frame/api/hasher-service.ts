/*
 * Computes the token that signs a request, and supplies the time in whole seconds that goes into
 * it.
 */
import { Injectable } from '@angular/core';
import type { FieldValue } from '#shared/api/outgoing';
import { environment } from '../boot/environment';

export type QueryParams = Record<string, FieldValue | FieldValue[]>;

@Injectable({ providedIn: 'root' })
export class HasherService {
  /** The request token: XXH64 over endpoint, time and the parameters in the order of their names. */
  async countHash({
    endpoint,
    queryParams = {},
    timestampSeconds,
  }: {
    endpoint: string;
    queryParams?: QueryParams;
    timestampSeconds: number;
  }): Promise<string> {
    // Sorting makes the token independent of the order in which parameters were written: `{ b: 2,
    // a: 1 }` gives the lines `a:1` and `b:2`. An array value is joined by commas.
    const lines = Object.keys(queryParams)
      .toSorted()
      .map((name) => `${name}:${String(queryParams[name])}`);
    const { default: loadHasher } = await import('xxhash-wasm');
    return (await loadHasher()).h64ToString(
      `${endpoint}:${timestampSeconds}:${lines.join('\n')}`,
      environment.requestTokenSeed,
    );
  }

  getTimestampSeconds(): number {
    return Math.floor(Date.now() / 1000);
  }
}
