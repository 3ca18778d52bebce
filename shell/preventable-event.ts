import type { EventEmitter } from 'node:events';

/** Emits an event, and says whether a listener called its `preventDefault`. */
export function isPrevented(emitter: EventEmitter, name: string, details: object = {}): boolean {
  let prevented = false;
  emitter.emit(name, { ...details, preventDefault: () => (prevented = true) });
  return prevented;
}
