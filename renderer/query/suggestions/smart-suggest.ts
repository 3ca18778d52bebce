/*
 * Turns typed text into suggestion entries in two ways: at once, from the text, the table's
 * columns and the gene search, and later, from the server's reading of a variant notation. The
 * second way drops variants that the table cannot be asked for, then hands the rest on with a
 * note. Nothing is kept between calls, so ending an outdated request is up to the subscriber.
 */
import { inject, Injectable } from '@angular/core';
import { catchError, map, type Observable, of } from 'rxjs';
import type { GenomeBuild } from '#shared/local-import';
import { ApiService } from '../../frame/api/api-service';
import type { TableColumn } from '../columns/table-column';
import { GeneSearchService } from '../genes/gene-search-service';
import { convertedEntries, isOnOtherMitochondrion, smartEntries } from './smart-entries';
import type { SuggestItem } from './suggest-item';

const OTHER_MITOCHONDRION_NOTE =
  'The "chrM" of this file may be the older one of hg19, where this variant has another position. Filter by the position in the file.';

@Injectable({ providedIn: 'root' })
export class SmartSuggest {
  private readonly apiService = inject(ApiService);
  private readonly geneSearch = inject(GeneSearchService);

  getSuggestions(text: string, columns: readonly TableColumn[], genome?: GenomeBuild): SuggestItem[] {
    return smartEntries(text, columns, (prefix) => this.geneSearch.searchGenePrefix(prefix), genome);
  }

  /** The positions that the server reads in a notation such as HGVS, and what it says of them. A failed request gives neither. */
  resolveVariantNotation(
    text: string,
    columns: readonly TableColumn[],
    genome?: GenomeBuild,
    databaseId?: string,
  ): Observable<{ entries: SuggestItem[]; note?: string }> {
    return this.apiService.hgvsMultiple([text], genome, databaseId).pipe(
      map(([result]) => {
        // A result with an error counts as having no variants, but its note still goes out: 0
        // known of 0 is not fewer.
        const variants = result?.error ? [] : (result?.variants ?? []);
        const known = variants.filter((variant) => !isOnOtherMitochondrion(variant, columns));
        // One dropped variant is enough to replace the server's note, even if others remain as
        // entries.
        const note = known.length < variants.length ? OTHER_MITOCHONDRION_NOTE : result?.note;
        return { entries: convertedEntries(known, columns, note), note };
      }),
      catchError(() => of({ entries: [] })),
    );
  }
}
