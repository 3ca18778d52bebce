import { inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { tap } from 'rxjs';
import { SavedSqlQueryService } from './saved-sql-query-service';

/** The presets that one editor lists, fetched whenever its list comes into view. */
export function filterPresetList(isShown: () => boolean, logText: string) {
  const client = inject(SavedSqlQueryService);
  return rxResource({
    params: () => isShown() || undefined,
    stream: () => client.getAllSqlQueries().pipe(tap({ error: (error) => console.error(logText, error) })),
  });
}
