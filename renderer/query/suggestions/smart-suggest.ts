import { inject, Injectable } from '@angular/core';
import { catchError, map, type Observable, of } from 'rxjs';
import { ApiService } from '../../frame/api/api-service';
import type { TableColumn } from '../columns/table-column';
import { GeneSearchService } from '../genes/gene-search-service';
import { buildCoordinateSuggestion, normalizeChromosome, smartEntries } from './smart-entries';
import type { SuggestItem } from './suggest-item';

@Injectable({ providedIn: 'root' })
export class SmartSuggest {
  private readonly apiService = inject(ApiService);
  private readonly geneSearch = inject(GeneSearchService);

  getSuggestions(text: string, columns: readonly TableColumn[]): SuggestItem[] {
    return smartEntries(text, columns, (prefix) => this.geneSearch.searchGenePrefix(prefix));
  }

  /** The positions that the server reads in a notation such as HGVS. Any failure gives none. */
  resolveVariantNotation(text: string, columns: readonly TableColumn[]): Observable<SuggestItem[]> {
    return this.apiService.hgvsMultiple([text]).pipe(
      map(([result]) => (result?.error ? [] : (result?.variants ?? []))),
      map((variants) =>
        variants.flatMap(
          ({ chr, pos, ref, alt }) =>
            (chr && buildCoordinateSuggestion(normalizeChromosome(chr), pos, ref, alt, columns)) || [],
        ),
      ),
      catchError(() => of([])),
    );
  }
}
