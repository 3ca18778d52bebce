import { inject, Injectable } from '@angular/core';
import { catchError, map, type Observable, of } from 'rxjs';
import type { GenomeBuild } from '#shared/local-import';
import { ApiService } from '../../frame/api/api-service';
import type { TableColumn } from '../columns/table-column';
import { GeneSearchService } from '../genes/gene-search-service';
import { convertedEntries, smartEntries } from './smart-entries';
import type { SuggestItem } from './suggest-item';

@Injectable({ providedIn: 'root' })
export class SmartSuggest {
  private readonly apiService = inject(ApiService);
  private readonly geneSearch = inject(GeneSearchService);

  getSuggestions(text: string, columns: readonly TableColumn[]): SuggestItem[] {
    return smartEntries(text, columns, (prefix) => this.geneSearch.searchGenePrefix(prefix));
  }

  /** The positions that the server reads in a notation such as HGVS, and what it says of them. A failed request gives neither. */
  resolveVariantNotation(
    text: string,
    columns: readonly TableColumn[],
    genome?: GenomeBuild,
  ): Observable<{ entries: SuggestItem[]; note?: string }> {
    return this.apiService.hgvsMultiple([text], genome).pipe(
      map(([result]) => ({
        entries: convertedEntries(result?.error ? [] : (result?.variants ?? []), columns),
        note: result?.note,
      })),
      catchError(() => of({ entries: [] })),
    );
  }
}
