/*
 * Checks which label each variant's file gets, and which genome builds a set of variants names.
 * The cases are built with `from`, whose source id also serves as the variant's id, so that labels
 * of different files do not overwrite each other.
 */
import { describe, expect, it } from 'vitest';
import type { WorkspaceVariant } from '#shared/workspace';
import { notebook, variantIn } from '../notebook.fixture';
import { assembliesOf, fileLabels } from './variant-origins';

const from = (sourceId: string, fileName?: string, sampleId = 'S1', isRemoved = false) =>
  variantIn(
    sourceId,
    { variantRef: { type: 'NUCLEAR_SNV', sourceId, variantId: '{}' }, isRemoved },
    { fileName, observations: [{ sampleId }] },
  );

describe('the origin of a variant', () => {
  // In the first row the removed variant does not count as a second file, so no label is needed.
  // Namesakes get the start of their source id: "x.vcf #a". In the last row only the foreign
  // sample is known, so it alone is the label.
  it.each<[string, WorkspaceVariant[], string[]]>([
    ['the only file', [from('a', 'a.vcf'), from('b', 'b.vcf', 'S1', true)], []],
    ['two files', [from('a', 'snv.vcf'), from('b', 'cnv.vcf')], ['snv.vcf', 'cnv.vcf']],
    ["another sample's file alone", [from('b', 'x.vcf', 'S2')], ['x.vcf of sample S2']],
    [
      "one person's file of a family's folder",
      [variantIn('a', {}, { fileName: 'mother.vcf', observations: [{ sampleId: 'S1', sampleName: 'SAMPLE' }] })],
      ['mother.vcf'],
    ],
    ['namesakes in one folder', [from('a', 'x.vcf'), from('b', 'x.vcf')], ['x.vcf #a', 'x.vcf #b']],
    ['a notebook from before files were kept', [from('a'), from('b', undefined, 'S2')], ['sample S2']],
  ])('names %s', (_, variants, labels) => expect([...fileLabels(notebook({ variants })).values()]).toEqual(labels));

  it('names each known build once', () => {
    const variants = (['hg38', undefined, 'hg19', 'hg38'] as const).map((genome) => variantIn('X', {}, { genome }));
    // The missing build is left out, hg38 counts once, and the result is sorted.
    expect(assembliesOf(variants)).toEqual(['GRCh37', 'GRCh38']);
    expect(assembliesOf([variantIn('X', {}, { otherGenome: 'mm10' })])).toEqual(['neither GRCh38 nor GRCh37']);
  });
});
