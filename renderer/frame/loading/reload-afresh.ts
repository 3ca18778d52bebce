import type { ResourceRef } from '@angular/core';

/** The reload after a change. A plain one is ignored during a load, whose answer may be older than that change. */
export function reloadAfresh<Value>(resource: ResourceRef<Value>): void {
  if (resource.isLoading()) resource.set(resource.value());
  resource.reload();
}
