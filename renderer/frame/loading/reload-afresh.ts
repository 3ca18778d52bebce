import type { ResourceRef } from '@angular/core';

/** The reload after a change. A plain one is ignored during a load, whose answer may be older than that change. */
export function reloadAfresh<Value>(resource: ResourceRef<Value>): void {
  if (resource.isLoading()) resource.set(resource.value());
  resource.reload();
}

/** Puts a stored change into a loaded list. One new entry must not pass for the whole of a list that has not come. */
export function changeOrReload<Value>(resource: ResourceRef<Value | undefined>, change: (value: Value) => Value): void {
  const value = resource.hasValue() ? resource.value() : undefined;
  if (value === undefined) reloadAfresh(resource);
  else resource.set(change(value));
}
