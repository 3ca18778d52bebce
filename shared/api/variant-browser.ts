import * as v from 'valibot';
import { answers, answersBytes, endpoint } from '#shared/api/endpoint';
import { count } from '#shared/api/fields';
import { MAX_PAGE_ROWS, structuredQuery } from '#shared/api/structured-query';
import type { RecordsPage } from '#shared/table-database';

const FILE = '/api-x/vbrowser/:sampleId/:filename';

export interface BrowsedPage extends RecordsPage {
  /** Of a file with several samples: the one whom `gt`, `depth` and `vaf` tell of. */
  calledSample?: string;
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
