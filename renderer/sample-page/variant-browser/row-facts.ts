// What the details panel and the box tell of a result file's row.
import { valueText } from '../../query/columns/cell-value';
import { cellValue } from '../../table/dataframe/dataframe-cells';
import type { LooseRow } from '../../table/in-memory/row-matching';

/** By heading, each label with its column. */
export const FACT_SECTIONS = Object.entries({
  Frequency: {
    'AF GnomAD:': 'AF_gnomad',
    'AF Denmark:': 'AF_denmark',
    'AF KWT:': 'AF_kwt',
    'AF GnomAD Exome:': 'AF_gnomad_exome',
    'AC KWT:': 'AC_kwt',
    'AN KWT:': 'AN_kwt',
    'NHOMALT GnomAD4:': 'nhomalt_gnomad4',
    'AF Freebayes:': 'AF_mnp_freebayes',
    'AF ALFA:': 'AF_alfa',
    'AF Qatar:': 'AF_quatar',
    'AF UK10K:': 'AF_uk10k',
    'AF Ambry New:': 'AF_ambry_new',
    'AF Ambry Old:': 'AF_ambry_old',
    'AC XY GnomAD4:': 'AC_XY_gnomad4',
    'AC XY GnomAD4 Exome:': 'AC_XY_gnomad4_exome',
  },
  Confidence: {
    'depth:': 'depth',
    'ref_depth:': 'ref_depth',
    'alt_depth:': 'alt_depth',
    'filter:': 'filter',
    'vaf:': 'vaf',
    'qual:': 'qual',
    'KWT_vcf_sources:': 'KWT_vcf_sources',
  },
  Prediction: {
    'Score DANN:': 'score_dann',
    'PhyloP100:': 'phyloP100way_vertebrate_dbnsfp',
    'SOMATIC Score:': 'SOMATIC_SCORE',
    'FATHMM:': 'FATHMM_pred_dbnsfp',
    'SIFT:': 'SIFT_pred_dbnsfp',
    'Mutation Taster:': 'MutationTaster_pred_dbnsfp',
    'Primate AI:': 'PrimateAI_pred_dbnsfp',
    'CCRS:': 'CCRS',
    'LASSIE Score:': 'score_lassie',
    'Max SpliceAI:': 'max_spliceai',
    'ACMG Points:': 'acmg_points',
    'Confidence HGMD:': 'confidence_hgmd',
    'Score CADD:': 'score_cadd',
    'Score ClinPred:': 'score_clinpred',
    'MetaSVM:': 'MetaSVM_pred_dbnsfp',
    'Polyphen2 HDIV:': 'Polyphen2_HDIV_pred_dbnsfp',
    'Polyphen2 HVAR:': 'Polyphen2_HVAR_pred_dbnsfp',
    'GERP RS:': 'GERP___RS_dbnsfp',
    'REVEL Score:': 'REVEL_score_dbnsfp',
    'MetaLR:': 'MetaLR_pred_dbnsfp',
  },
  'Clinical Information': {
    'ANN KWTANN:': 'ann_kwtann',
    'RS dbSNP:': 'RS_dbsnp',
    'CLNSIG ClinVar:': 'CLNSIG_clinvar',
    'Disease HGMD:': 'disease_hgmd',
    'ACMG Verdict:': 'acmg_verdict',
    'ACMG Effects:': 'acmg_effects',
    'PMID HGMD:': 'pmid_hgmd',
    'CLNREVSTAT ClinVar:': 'CLNREVSTAT_clinvar',
    'Target Distance:': 'target_distance',
    'Access HGMD:': 'accession_hgmd',
    'Phenotype Longevity:': 'phen_longevity',
    'Variant Type HGMD:': 'variant_type_hgmd',
    'CLNDN ClinVar:': 'CLNDN_clinvar',
  },
}).map(([heading, facts]) => ({ heading, facts: Object.entries(facts).map(([label, column]) => ({ label, column })) }));

/**
 * Keys match by exact spelling, underscores and capitals included. A verdict written as "Likely
 * pathogenic" with a space would miss "Likely_pathogenic" and be shown in full.
 */
const ABBREVIATIONS = new Map([
  ['Pathogenic', 'P'],
  ['Likely_pathogenic', 'LP'],
  ['Likely_benign', 'LB'],
  ['Benign', 'B'],
  ['Uncertain_significance', 'US'],
]);

/**
 * Turns a verdict into the short form that fits the box's narrow first column. "Likely_pathogenic"
 * becomes "LP"; a verdict without an entry comes back unchanged, so an unknown one stays readable
 * instead of vanishing.
 */
export function getAbbreviation(verdict: string): string {
  // The fallback is the argument itself, so callers need no check for undefined and can pass the
  // result straight to a template.
  return ABBREVIATIONS.get(verdict) ?? verdict;
}

/**
 * Picks the raw value with cellValue and lets valueText word it. The box and the details panel
 * both read their columns through here, so a change of wording in this place reaches both and the
 * same column reads alike in each. The column must be the name used in the row, such as
 * "score_cadd", not the label from the sections.
 */
export function factText(row: LooseRow, column: string): string {
  return valueText(cellValue(row, column));
}
