import { inject, Injectable } from '@angular/core';
import { catchError, map, type Observable, of } from 'rxjs';
import type { GenomeBuild } from '#shared/local-import';
import { ApiService } from '../../frame/api/api-service';
import type { TableColumn } from '../columns/table-column';
import { GeneSearchService } from '../genes/gene-search-service';
import { convertedEntry, smartEntries } from './smart-entries';
import type { SuggestItem } from './suggest-item';

@Injectable({ providedIn: 'root' })
export class SmartSuggest {
  private readonly apiService = inject(ApiService);
  private readonly geneSearch = inject(GeneSearchService);

  getSuggestions(text: string, columns: readonly TableColumn[]): SuggestItem[] {
    return smartEntries(text, columns, (prefix) => this.geneSearch.searchGenePrefix(prefix));
  }

  /** The positions that the server reads in a notation such as HGVS. Any failure gives none. */
  resolveVariantNotation(
    text: string,
    columns: readonly TableColumn[],
    genome?: GenomeBuild,
  ): Observable<SuggestItem[]> {
    return this.apiService.hgvsMultiple([text], genome).pipe(
      map(([result]) => (result?.error ? [] : (result?.variants ?? []))),
      map((variants) => variants.flatMap((variant) => convertedEntry(variant, columns) ?? [])),
      catchError(() => of([])),
    );
  }
}
