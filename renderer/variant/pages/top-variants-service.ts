/*
 * Asks the server, through the shared HTTP wrapper, for one page of the top variants on hg38 and
 * for the count that paging through them needs.
 */
import { inject, Injectable } from '@angular/core';
import { countTopVariantPages, listTopVariants } from '#shared/api/variants';
import { HttpClientWrapperService } from '../../frame/api/http-client-wrapper-service';

@Injectable({ providedIn: 'root' })
export class TopVariantsService {
  private readonly http = inject(HttpClientWrapperService);

  listVariantsByPage(page: number) {
    return this.http.call(listTopVariants, { query: { page, genome: 'hg38' } });
  }

  /** One more than there are pages. */
  listVariantsPagesCount() {
    return this.http.call(countTopVariantPages);
  }
}
