/*
 * Checks which meaning and role knownColumns gives to column names as annotation tools write them.
 * The first test looks up each name alone, so that only the patterns decide. The others pass
 * several names at once, or say that the names come from annotation entries, because neighbours
 * and source can change the answer.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { ColumnMeaning } from '#shared/column-meaning';
import { knownColumns } from './known-columns.ts';

/**
 * Names are separated by blanks under the meaning they must get; those under "unknown" must get
 * none.
 */
const SPELLINGS: Partial<Record<ColumnMeaning | 'unknown', string>> = {
  gene_symbol: 'SYMBOL Gene_Name HGNC Gene.refGene Gene.ensGene GENE',
  gnomad_af: 'gnomAD_AF GNOMAD_AF gnomadAF gnomAD_joint_AF AF_gnomad4',
  gnomad_exomes_af: 'gnomADe_AF gnomAD_exomes_AF dbNSFP_gnomAD_exomes_AF AF_gnomad4_exome gnomAD_exome_ALL',
  gnomad_genomes_af: 'gnomADg_AF gnomAD_genomes_AF AF_gnomad_genomes4',
  gnomad_hom: 'gnomAD_HN gnomAD_nhomalt',
  exac_af: 'EXACAF ExAC_AF ExAC_ALL',
  clinvar_significance: 'CLNSIG CLIN_SIG clinVar_CLNSIG CLNSIG_clinvar CLINVAR_SIG clinvar_classification',
  clinvar_review_status: 'CLNREVSTAT ClinVar_CLNREVSTAT clinvar_review_status',
  cadd: 'CADD CADD_PHRED dbNSFP_CADD_phred score_cadd',
  revel: 'REVEL REVEL_score dbNSFP_REVEL_score REVEL_score_dbnsfp',
  spliceai_ag: 'SpliceAI_pred_DS_AG SpliceAI_DS_AG DS_AG_spliceai',
  spliceai_ag_distance: 'SpliceAI_pred_DP_AG',
  sift: 'SIFT dbNSFP_SIFT_score',
  // Counts of the file's own samples, further verdicts, letters in place of a score.
  unknown: 'AF AC CLNSIGINCL CLNSIGCONF gnomAD_FAF95 SIFT_pred CADD_x',
};

test('a column is known under every name that a tool gives it', () => {
  // The type lets a meaning be absent, hence the default for names.
  for (const [meaning, names = ''] of Object.entries(SPELLINGS)) {
    for (const name of names.split(' ')) {
      assert.equal(knownColumns([name])[0]?.meaning ?? 'unknown', meaning, name);
    }
  }
});

test('only the part of an annotation says which population "AF" is of, and only its neighbours what "gnomAD_AF" is', () => {
  const meanings = (...names: string[]) => knownColumns(names, 'entries').map(({ meaning }) => meaning);
  // As parts of entries, a bare "AF" gets a meaning and "EUR_AF" counts as a population's
  // frequency. Without gnomAD_NFE_AF beside it, gnomAD_AF stays the general one.
  assert.deepEqual(meanings('AF', 'EUR_AF', 'gnomAD_AF'), ['thousand_genomes_af', 'population_af', 'gnomad_af']);
  assert.deepEqual(meanings('gnomAD_AF', 'gnomAD_NFE_AF'), ['gnomad_exomes_af', 'population_af']);
});

test('"Gene" is a symbol, but for the number of Ensembl in an entry or beside a symbol', () => {
  const known = (names: string[], from?: 'entries') => knownColumns(names, from).map(({ meaning }) => meaning);
  assert.deepEqual(known(['Gene']), ['gene_symbol']);
  // The symbol column takes the meaning away from "Gene", whatever their order, since all names
  // are looked at first.
  assert.deepEqual(known(['Gene', 'SYMBOL']), [undefined, 'gene_symbol']);
  assert.deepEqual(known(['Gene'], 'entries'), [undefined]);
});

test("ClinVar's word on the very allele has the role before the word on all variants at its place", () => {
  // The lowest rank wins a role. clinVar_CLNSIG fits the first pattern and gets 0, CLIN_SIG the
  // second and gets 0.1. For the frequency, exomes stand at place 1 of the role's meanings and
  // genomes at 2, so gnomADe_AF wins although it comes later.
  const roles = knownColumns(['CLIN_SIG', 'clinVar_CLNSIG', 'gnomADg_AF', 'gnomADe_AF']).map(({ role }) => role);
  assert.deepEqual(roles, [undefined, 'CLINICAL_SIGNIFICANCE', undefined, 'ALLELE_FREQUENCY']);
});
