import { computed, DestroyRef, inject, linkedSignal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationStart, type ParamMap, type Params, Router } from '@angular/router';

interface AddressRules<Filters> {
  read: (params: ParamMap) => Filters;
  /** The address of the first page under these filters. */
  write: (filters: Filters) => Params;
  pauseMs: number;
}

/** Filters that live in the address. The form edits `draft`; only what stands in the address is ever loaded. */
export function addressForm<Filters>({ read, write, pauseMs }: AddressRules<Filters>) {
  const route = inject(ActivatedRoute);
  const router = inject(Router);
  const params = toSignal(route.queryParamMap, { requireSync: true });
  const filters = computed(() => read(params()));
  const draft = linkedSignal(filters);

  let pause: ReturnType<typeof setTimeout> | undefined;
  const dropEdit = () => clearTimeout(pause);
  inject(DestroyRef).onDestroy(dropEdit);
  // Otherwise it would undo a step back, or call off the way to another page.
  router.events.pipe(takeUntilDestroyed()).subscribe((event) => event instanceof NavigationStart && dropEdit());

  /** False when the address was that already, so that nothing loads by itself. */
  async function go(queryParams: Params): Promise<boolean> {
    dropEdit();
    const before = params();
    await router.navigate([], { relativeTo: route, queryParams });
    return params() !== before;
  }

  function edited(): void {
    dropEdit();
    pause = setTimeout(() => void go(write(draft())), pauseMs);
  }

  function edit(changes: Partial<Filters>): void {
    draft.update((present) => ({ ...present, ...changes }));
    edited();
  }

  return { params, filters, draft, go, edited, edit };
}

/** A whole number from 1 to `limit`. Any other text counts as absent. */
export function numberIn(text: string | null, limit = Number.MAX_SAFE_INTEGER): number | undefined {
  const number = /^\d+$/.test(text ?? '') ? Number(text) : 0;
  return number >= 1 && number <= limit ? number : undefined;
}

export const pageIn = (params: ParamMap) => numberIn(params.get('page'), 1_000_000) ?? 1;
