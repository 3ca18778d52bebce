import * as v from 'valibot';
import { answers, answersBytes, endpoint } from '#shared/api/endpoint';
import { count } from '#shared/api/fields';
import { MAX_PAGE_ROWS, structuredQuery } from '#shared/api/structured-query';
import type { RecordsPage } from '#shared/table-database';

const FILE = '/api-x/vbrowser/:sampleId/:filename';

/** Whose calls a file with several samples shows. */
export interface BrowsedCalls {
  /** The one whom `gt`, `depth` and `vaf` tell of. */
  sample: string;
  /** Otherwise it is merely the file's first. */
  isPedigreeChild: boolean;
  /** The columns with the genotypes of the others. */
  otherGenotypes: string[];
}

export interface BrowsedPage extends RecordsPage {
  calls?: BrowsedCalls;
}

/** A sample without a file of this name answers with its only variant file on hg38. */
export const resultFileName = (sampleName: string) => `${sampleName}.hg38.v3.parquet`;

export const browseVariants = endpoint('POST', FILE, {
  query: v.object({ pageSize: v.optional(v.pipe(count, v.maxValue(MAX_PAGE_ROWS))) }),
  body: structuredQuery,
  answer: answers<BrowsedPage>(),
});

/** Every matching row, whatever page the query names. */
export const exportBrowsedVariants = endpoint('POST', `${FILE}/export-xlsx`, {
  body: structuredQuery,
  answer: answersBytes,
});
