import {
  linkedSignal,
  type Resource,
  resourceFromSnapshots,
  type ResourceRef,
  type ResourceSnapshot,
} from '@angular/core';
import { reloadAfresh } from './reload-afresh';

/**
 * For searches and pages: the last answer stays until the next has come, and `[class.stale]="rows.isLoading()"` dims it.
 * Not for a resource keyed by a sample or a person, where it would show one's data under the other's name.
 */
export function keepingLast<Value>(source: ResourceRef<Value>): Resource<Value> & { reload(): void } {
  const snapshot = linkedSignal<ResourceSnapshot<Value>, ResourceSnapshot<Value>>({
    source: source.snapshot,
    computation: (next, previous) =>
      next.status === 'loading' && previous && previous.value.status !== 'error'
        ? { status: 'loading', value: previous.value.value }
        : next,
  });
  return Object.assign(resourceFromSnapshots(snapshot), { reload: () => reloadAfresh(source) });
}
