import { linkedSignal, type ResourceRef, type ResourceSnapshot, type Signal } from '@angular/core';
import { reloadAfresh } from './reload-afresh';

/**
 * For searches and pages: the last answer stays until the next has come; `[class.stale]="rows.isLoading()"` dims it.
 * Not for a resource keyed by a sample or a person, where it would show one's data under the other's name.
 */
export function keepingLast<Value>(source: ResourceRef<Value | undefined>): KeptResource<Value | undefined> {
  const value = linkedSignal<ResourceSnapshot<Value | undefined>, Value | undefined>({
    source: source.snapshot,
    computation: (next, last) => {
      if (next.status === 'error') return undefined;
      return next.status === 'loading' ? last?.value : next.value;
    },
  });
  return new KeptResource(value, source);
}

class KeptResource<Value> {
  readonly value: Signal<Value>;
  readonly isLoading: Signal<boolean>;
  readonly error: Signal<Error | undefined>;
  readonly reload: () => void;

  constructor(value: Signal<Value>, source: ResourceRef<unknown>) {
    this.value = value;
    this.isLoading = source.isLoading;
    this.error = source.error;
    this.reload = () => reloadAfresh(source);
  }

  hasValue(): this is KeptResource<Exclude<Value, undefined>> {
    return this.value() !== undefined;
  }
}
