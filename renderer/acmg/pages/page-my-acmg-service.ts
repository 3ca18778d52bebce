import { inject, Injectable } from '@angular/core';
import { map, type Observable } from 'rxjs';
import type { Classification } from '#shared/acmg';
import * as api from '#shared/api/acmg';
import { type BodyOf, outgoing } from '#shared/api/outgoing';
import { searchVariant } from '#shared/api/variants';
import type { CuratedClassification, SavedAcmgClassification } from '#shared/saved-classification';
import type { VariantSearchResult } from '#shared/variant-record';
import { HttpClientWrapperService } from '../../frame/api/http-client-wrapper-service';

/** What the editor starts from: a saved record, or a variant that was looked up. */
export interface ClassificationDraft extends Pick<CuratedClassification, 'variantId' | 'chr' | 'pos' | 'ref' | 'alt'> {
  sampleIds?: number[];
  phenotype?: string;
  classificationResult?: Classification & { classificationLabel?: string };
  /** What the lookup took for granted, or why it found nothing. */
  note?: string;
}

type Id = number | string;

/** One rs number can stand for a deletion and a duplication: the user must not curate the other one unawares. */
function noteOf({ possibleMappings, userQueryWarning }: VariantSearchResult): string {
  const [first, ...others] = possibleMappings?.variants ?? [];
  const ambiguity = others.length > 0 && `This is ${first}. The query also fits ${others.join(', ')}.`;
  return [ambiguity, userQueryWarning?.message].filter(Boolean).join(' ');
}

@Injectable({ providedIn: 'root' })
export class PageMyAcmgService {
  private readonly http = inject(HttpClientWrapperService);

  search(q: string): Observable<ClassificationDraft> {
    return this.http.call(searchVariant, { query: { q } }).pipe(
      map(({ position, details, ...found }) => ({
        variantId: '',
        chr: '',
        pos: 0,
        ref: '',
        alt: '',
        ...position,
        classificationResult: details?.classification,
        note: noteOf(found),
      })),
    );
  }

  fetchById(id: Id) {
    return this.http.call(api.getSavedClassification, { query: { id: String(id) } });
  }

  fetchByVariantId(id: string) {
    return this.http.call(api.listClassificationsOfVariant, { query: { id } });
  }

  fetchAll(query: string, includeDeleted: boolean) {
    return this.http.call(api.listSavedClassifications, { query: { query, includeDeleted } });
  }

  save(record: BodyOf<typeof api.saveClassification>) {
    return this.http.make(api.saveClassification, { body: record });
  }

  /** Not by `call`, which would end the use of the server-rendered answers. */
  delete(id: Id) {
    const { path } = outgoing(api.deleteClassification, { params: { id: String(id) } });
    return this.http.delete<SavedAcmgClassification | null>({
      endpoint: path.slice(1),
      options: { withCredentials: true },
    });
  }

  undelete(id: Id) {
    return this.http.call(api.undeleteClassification, { params: { id: String(id) }, body: {} });
  }
}
