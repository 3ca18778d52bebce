/*
 * Turns short lists of cells into table columns and one row, passes them to evidenceOf and checks
 * the parts of the evidence that the case names. The cases settle which column wins when several
 * could supply a value, and which values are left out.
 */
import { describe, expect, it } from 'vitest';
import type { ColumnMeaning } from '#shared/column-meaning';
import type { CellValue, ColumnConfigEntry } from '#shared/table-database';
import { buildTableColumns } from '../../query/columns/table-column';
import { evidenceOf } from './variant-evidence';

/**
 * Holds a column's settings and the row's value together; the test body parts them again. As more
 * is spread first, it cannot override meaning or value.
 */
const cell = (meaning: ColumnMeaning, value: CellValue, more: Partial<ColumnConfigEntry> = {}) => ({
  ...more,
  meaning,
  value,
});
const ofLine = { categoryOverride: 'INFO' };

describe('the evidence in a row', () => {
  // In the splice case 40 is a distance, not a score, so 0.9 is expected as the highest.
  it.each<[string, ReturnType<typeof cell>[], object]>([
    [
      'the genomes where the exomes have none',
      [
        cell('gnomad_exomes_af', null, { role: 'ALLELE_FREQUENCY' }),
        cell('gnomad_genomes_af', 0.31),
        cell('gnomad_genomes_hom', 0),
      ],
      { frequencies: [{ database: 'gnomAD_genomes', af: 0.31, homozygotes: 0 }] },
    ],
    [
      'no figure of one population',
      [cell('population_af', 0.5), cell('gnomad_exomes_af', 0.1, { role: 'ALLELE_FREQUENCY' })],
      { frequencies: [{ database: 'gnomAD', af: 0.1 }] },
    ],
    [
      'predictors, but for gaps and raw values',
      [cell('revel', '.&.'), cell('cadd_raw', 4), cell('cadd', 27.7), cell('sift', 'deleterious(0)')],
      {
        variantScores: [
          { tool: 'CADD', score: 27.7 },
          { tool: 'SIFT', text: 'deleterious(0)' },
        ],
      },
    ],
    [
      'the highest splice score',
      [cell('spliceai_ag_distance', 40), cell('spliceai_ag', 0.1), cell('spliceai_dl', 0.9)],
      { variantSpliceScores: [{ score: 0.9 }] },
    ],
    [
      "the transcript's own word before that of the line",
      [cell('clinvar_significance', 'Benign', ofLine), cell('clinvar_significance', 'Pathogenic')],
      { clinvarData: { significance: 'Pathogenic' } },
    ],
    [
      'what "Annotate" added, where the file says nothing',
      [
        cell('clinvar_significance', null, { role: 'CLINICAL_SIGNIFICANCE' }),
        cell('clinvar_significance', 'Pathogenic', { role: 'CLINICAL_SIGNIFICANCE' }),
        cell('clinvar_disease', 'Cystic_fibrosis|not_provided', ofLine),
      ],
      { clinvarData: { significance: 'Pathogenic', clinvarPhenotype: 'Cystic fibrosis; not provided' } },
    ],
    ['no verdict from a number', [cell('clinvar_significance', '0')], { clinvarData: { significance: undefined } }],
  ])('is %s', (_, cells, expected) => {
    // Names come from the index because a meaning can occur twice in a case, as
    // clinvar_significance does. Named by meaning, the second value would overwrite the first in
    // the row.
    const entries = cells.map(({ value: __, ...entry }, index) => ({ ...entry, name: `c${index}` }));
    const row = Object.fromEntries(cells.map(({ value }, index) => [`c${index}`, value]));
    // Properties that the expectation leaves out are ignored, but arrays must match in length: a
    // third variant score, such as one from cadd_raw, would fail.
    expect(evidenceOf(buildTableColumns(entries, []), row)).toMatchObject(expected);
  });
});
