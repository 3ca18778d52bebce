/*
 * Sends variants and notations to the backend through ApiHttp and hands back what it answers. Long
 * annotation jobs are cut into batches that are sent strictly one after another, and their records
 * are joined in the order of the input. The conversion methods send one request each. The service
 * keeps no state between calls, so calls may overlap.
 */
import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { convertNotations, convertOneNotation } from '#shared/api/genes';
import { getUniprotAnnotations } from '#shared/api/genome';
import { annotateEffects, annotateVariants, BATCH_SIZE } from '#shared/api/variants';
import type { GenomeVersion } from '#shared/enumerations';
import { ApiHttp, type ApiRequestOptions } from './api-http';
import type { ConversionResult, GenomicVariant } from '#shared/genome-records';
import { parseGenomic } from './parse-genomic';

export type AnnotationRecord = Record<string, unknown>;

/**
 * queryParams and statusReporter may both be left out: without them the defaults go out unchanged
 * and no progress is told.
 */
export interface AnnotationRequest {
  variants: readonly GenomicVariant[];
  /** Laid over the defaults; null takes a default away. */
  queryParams?: ApiRequestOptions['params'];
  statusReporter?: { set(status: string): void };
}

const ANNOTATION_DEFAULTS = {
  useRefseq: true,
  useEnsembl: false,
  omitAcmg: false,
  omitCsq: false,
  omitBasic: false,
  omitAdvanced: false,
  omitNormalization: false,
  allGenes: true,
  genome: 'hg38',
};

/** The public variant resources. */
@Injectable({ providedIn: 'root' })
export class MirevoApiService {
  private readonly http = inject(ApiHttp);

  readonly parseGenomic = parseGenomic;

  convertVariants(texts: readonly string[]): Promise<ConversionResult[]> {
    const headers = { 'Content-Type': 'application/json', Accept: '*/*' };
    return firstValueFrom(
      this.http.call(convertNotations, { query: { genome: 'hg38' }, body: texts, headers, withCredentials: false }),
    );
  }

  /** Record k belongs to variant k. */
  async annotateVariants({ variants, queryParams, statusReporter }: AnnotationRequest): Promise<AnnotationRecord[]> {
    statusReporter?.set('Preparing to annotate variants');
    const params = { ...ANNOTATION_DEFAULTS, ...queryParams };
    // An empty list gives 0 batches: no request is sent and the result is an empty array.
    const batchCount = Math.ceil(variants.length / BATCH_SIZE);
    const records: AnnotationRecord[] = [];

    for (let number = 1; number <= batchCount; number++) {
      statusReporter?.set(`Annotating chunk ${number} of ${batchCount}`);
      // The records gathered so far double as the read position, which holds only because the
      // count check below lets no short answer through. With a BATCH_SIZE of 1000, 2500 variants
      // would give three chunks, starting at 0, 1000 and 2000, the last with 500.
      const batch = variants.slice(records.length, records.length + BATCH_SIZE);
      const request = this.http.post<{ variants?: AnnotationRecord[] } | null>(annotateVariants.path, batch, {
        params,
      });
      // A null body or one without variants counts as no records. As a batch is never empty, that
      // ends in the error below, and the records of earlier chunks are lost with it.
      const answered = (await firstValueFrom(request))?.variants ?? [];
      // One record too few or too many would put every later annotation on the wrong variant.
      if (answered.length !== batch.length) {
        throw new Error(
          `The server annotated ${answered.length} of the ${batch.length} variants of chunk ${number}. Please try again.`,
        );
      }
      records.push(...answered);
    }
    return records;
  }

  annotateEffects(variants: readonly Required<GenomicVariant>[]) {
    return firstValueFrom(this.http.call(annotateEffects, { body: variants }));
  }

  parseVariantRepresentation({
    id,
    genome = 'hg38',
    ignoreErrors = false,
  }: {
    id: string;
    genome?: GenomeVersion;
    ignoreErrors?: boolean;
  }): Promise<ConversionResult[]> {
    const options = { query: { id, genome, ignoreErrors }, withCredentials: false };
    return firstValueFrom(this.http.call(convertOneNotation, options));
  }

  /**
   * Unlike its neighbours, this hands back the stream itself, not a promise.
   */
  getUniprotAnnotations(transcriptId: string) {
    return this.http.call(getUniprotAnnotations, { params: { transcript: transcriptId } });
  }
}
