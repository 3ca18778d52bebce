import { computed, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { form } from '@angular/forms/signals';
import type { Observable } from 'rxjs';
import { keepingLast } from '../../../frame/loading/keeping-last';

interface PageRequest {
  page: number;
  size: number;
  query: string;
}

/** A list that the server searches and pages. Every action asks anew, with the text as it stands in the field. */
export function pagedSearch<Answer>(size: number, ask: (request: PageRequest) => Observable<Answer>) {
  const typed = signal({ query: '' });
  const request = signal<PageRequest>({ page: 0, size, query: '' });

  function goToPage(page: number, size = request().size): void {
    const { query } = typed();
    // The third page of another search may be empty though it has matches.
    request.set({ page: query === request().query ? page : 0, size, query });
  }

  return {
    filterForm: form(typed, { submission: { action: async () => goToPage(request().page) } }),
    answer: keepingLast(rxResource({ params: request, stream: ({ params }) => ask(params) })),
    currentPage: computed(() => request().page),
    pageSize: computed(() => request().size),
    goToPage,
    onPageSizeChange: (size: number) => goToPage(0, size),
  };
}
