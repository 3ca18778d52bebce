/*
 * A table of sample files, each with the tab kind it must open as. The rows pin down the order in
 * which editorTypeFor tries its rules as well as single results.
 */
import { describe, expect, it } from 'vitest';
import { editorTypeFor } from './editor-type';

/**
 * Builds a descriptor in which just contentType varies, the one member that editorTypeFor reads.
 */
const holding = (contentType: string) => ({ authority: 'local', contentType, semanticVersion: '1' });

describe('editorTypeFor', () => {
  // The first two rows differ by location alone, so the location must win over the role.
  it.each<[Parameters<typeof editorTypeFor>[0], string]>([
    [
      { fileType: 'JSON', artifactRole: 'SEX_COVERAGE_STATS', fileLocation: 'a/Coverage-Per-Transcript.JSON.gz' },
      'transcript-coverage',
    ],
    [{ fileType: 'JSON', artifactRole: 'SEX_COVERAGE_STATS' }, 'sex-cov'],
    [{ fileType: 'JSON' }, 'text'],
    [{ fileType: 'PARQUET', semanticDescriptor: holding('vcf-preview') }, 'vcf'],
    [{ fileType: 'PARQUET', semanticDescriptor: holding('bigbed-region') }, 'bed'],
    [{ fileType: 'PARQUET', artifactRole: 'DATAFRAME_TABLE' }, 'table'],
    [{ fileType: 'PARQUET' }, 'variant-table'],
    [{ fileType: 'BIGBED' }, 'bed'],
    [{ fileType: 'CRAM' }, 'igv'],
    [{ fileType: 'PDF' }, 'table'],
    [{}, 'table'],
  ])('%j opens as %s', (file, expected) => expect(editorTypeFor(file)).toBe(expected));
});
