/*
 * Writes a value as indented JSON for display, with a text in place of what JSON cannot hold.
 */
import { Pipe, type PipeTransform } from '@angular/core';

export function safeJson(value: unknown): string {
  // New for each call, and the root enters it first, so a member that points back to the root is
  // found.
  const written = new WeakSet();
  function once(_key: string, member: unknown): unknown {
    if (typeof member !== 'object' || member === null) return member;
    if (written.has(member)) return '[Circular]';
    written.add(member);
    return member;
  }
  try {
    return JSON.stringify(value, once, 2) ?? '';
  } catch {
    return '[Unserializable object]';
  }
}

@Pipe({ name: 'safeJson' })
export class SafeJsonPipe implements PipeTransform {
  readonly transform = safeJson;
}
