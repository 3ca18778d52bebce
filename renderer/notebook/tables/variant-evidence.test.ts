import { describe, expect, it } from 'vitest';
import type { ColumnSemantic } from '#shared/enumerations';
import type { RowValues } from '../../query/columns/cell-value';
import { buildTableColumns } from '../../query/columns/table-column';
import { evidenceOf } from './variant-evidence';

const ROLES: Partial<Record<string, ColumnSemantic>> = {
  csq_gnomADe_AF: 'ALLELE_FREQUENCY',
  csq_CLIN_SIG: 'CLINICAL_SIGNIFICANCE',
  clinvar_classification: 'CLINICAL_SIGNIFICANCE',
  clinvar_disease: 'DISEASE',
};

describe('the evidence in a row', () => {
  it.each<[RowValues, object]>([
    [
      { csq_gnomADe_AF: null, csq_gnomADg_AF: 0.31, csq_gnomADg_nhomalt: 0 },
      { frequencies: [{ database: 'gnomAD_genomes', af: 0.31, homozygotes: 0 }] },
    ],
    [{ csq_gnomADe_AF: 0.1, csq_gnomADe_AFR_AF: 0.5, info_AF: 1 }, { frequencies: [{ database: 'gnomAD', af: 0.1 }] }],
    [{ csq_gnomAD_AF: 0.1, csq_gnomAD_NFE_AF: 0.2 }, { frequencies: [{ database: 'gnomAD', af: 0.1 }] }],
    [
      { info_gnomAD_AF: 0.1, info_gnomAD_HN: 4 },
      { frequencies: [{ database: 'gnomAD_overall', af: 0.1, homozygotes: 4 }] },
    ],
    [
      { csq_REVEL: '.&.', csq_CADD_RAW: 4, csq_CADD_PHRED: 27.7, csq_SIFT: 'deleterious(0)' },
      {
        variantScores: [
          { tool: 'CADD', score: 27.7 },
          { tool: 'SIFT', text: 'deleterious(0)' },
        ],
      },
    ],
    [
      { csq_SpliceAI_pred_DP_AG: 40, csq_SpliceAI_pred_DS_AG: 0.1, csq_SpliceAI_pred_DS_DL: 0.9 },
      { variantSpliceScores: [{ score: 0.9 }] },
    ],
    [
      { csq_CLIN_SIG: null, clinvar_classification: 'Pathogenic', clinvar_disease: 'Cystic fibrosis' },
      { clinvarData: { significance: 'Pathogenic', clinvarPhenotype: 'Cystic fibrosis' } },
    ],
    [
      { info_CLNSIG: '5|2', info_CLNDN: 'Cystic_fibrosis|not_provided' },
      { clinvarData: { significance: 'Pathogenic|Benign', clinvarPhenotype: 'Cystic fibrosis; not provided' } },
    ],
  ])('%j', (row, expected) => {
    const entries = Object.keys(row).map((name) => ({ name, role: ROLES[name] }));
    expect(evidenceOf(buildTableColumns(entries, []), row)).toMatchObject(expected);
  });
});
