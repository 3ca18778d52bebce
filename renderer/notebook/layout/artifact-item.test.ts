/*
 * Checks how run artifacts, attached files and local imports merge into one list, with duplicates
 * dropped and names filled in, and how a location that ends in a slash is named.
 */
import { describe, expect, it } from 'vitest';
import type { AnalysisRun } from '#shared/analysis-context';
import { fileNameFromLocation, listArtifacts, type LocalImportEntry } from './artifact-item';

describe('listArtifacts', () => {
  // The second artifact has no file and no name, which leads to `Untitled`. Its own variant type
  // wins over the run's.
  const run: AnalysisRun = {
    id: 'run',
    tool: 'manta',
    variantType: 'NUCLEAR_SV',
    artifacts: [
      { id: 'calls', file: { location: 'out/calls.vcf' }, metadata: { originalFileName: 'patient.vcf' } },
      { id: 'bare', variantType: 'ROH' },
    ],
  };
  const imported = (sourceId: string): LocalImportEntry => ({
    sourceId,
    importId: 'i',
    samplePublicId: 'other',
    fileLocation: 'local-vcf:x',
    statusUrl: '/status',
    displayName: 'mother.vcf',
    editorType: 'vcf',
    fileType: 'VCF',
  });

  it('lists a file once, as the artifact of its run if it is one', () => {
    // The first file shares its location with an artifact of the run and is dropped, although its
    // id differs.
    const files = [
      { id: 'again', fileRef: { location: 'out/calls.vcf' } },
      { id: 'plot', fileRef: { location: 'qc/plot.png' } },
    ];
    // A run without artifacts adds nothing. Imports are compared by source id, so `calls` is
    // dropped despite its other location.
    const items = listArtifacts([run, { id: 'empty', tool: 't' }], files, [imported('calls'), imported('mother')]);

    expect(items.map((item) => [item.sourceId, item.displayName, item.toolLabel, item.variantType])).toEqual([
      ['calls', 'patient.vcf', 'manta', 'NUCLEAR_SV'],
      ['bare', 'Untitled', 'manta', 'ROH'],
      ['plot', 'plot.png', 'plot.png', undefined],
      ['mother', 'mother.vcf', 'mother.vcf', undefined],
    ]);
  });

  it('names a folder by its whole location', () => expect(fileNameFromLocation('a/b/')).toBe('a/b/'));
});
