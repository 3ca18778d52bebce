import type { Unsubscribe } from '#shared/desktop-api';

/** An event that keeps up to `capacity` values while nobody listens and hands them to the first listener. */
export function replayingEvent<Value>(capacity: number) {
  const listeners = new Set<(value: Value) => void>();
  const pending: Value[] = [];

  return {
    emit: (value: Value): void => {
      if (listeners.size === 0) pending.push(value);
      if (pending.length > capacity) pending.shift();
      for (const listener of listeners) listener(value);
    },
    subscribe: (listener: (value: Value) => void): Unsubscribe => {
      listeners.add(listener);
      for (const value of pending.splice(0)) queueMicrotask(() => listener(value));
      return () => void listeners.delete(listener);
    },
  };
}
