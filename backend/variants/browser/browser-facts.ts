// The variant browser shows what a file holds of each known fact under the name that result files give it.
import { holdersOf, type ColumnMeaning } from '#shared/column-meaning';
import type { ColumnConfig, ColumnConfigEntry } from '#shared/table-database';
import { textSql, valueKind } from '../../tables/columns.ts';
import type { DerivedColumn } from '../../tables/table.ts';

/** With the meanings of the columns that tell it, the preferred first. */
const FACTS: [name: string, ...meanings: ColumnMeaning[]][] = [
  ['AF_gnomad', 'gnomad_af', 'gnomad_genomes_af'],
  ['AF_gnomad_exome', 'gnomad_exomes_af'],
  ['CLNSIG_clinvar', 'clinvar_significance'],
  ['CLNREVSTAT_clinvar', 'clinvar_review_status'],
  ['CLNDN_clinvar', 'clinvar_disease'],
  ['RS_dbsnp', 'rs_number', 'known_variants'],
  ['SIFT_pred_dbnsfp', 'sift'],
  ['Polyphen2_HDIV_pred_dbnsfp', 'polyphen_hdiv'],
  // VEP's own, unless it is told otherwise.
  ['Polyphen2_HVAR_pred_dbnsfp', 'polyphen_hvar', 'polyphen'],
  ['REVEL_score_dbnsfp', 'revel'],
  ['score_alphamissense', 'alphamissense'],
  ['score_cadd', 'cadd'],
  ['score_dann', 'dann'],
  ['score_clinpred', 'clinpred'],
  ['phyloP100way_vertebrate_dbnsfp', 'phylop'],
  ['FATHMM_pred_dbnsfp', 'fathmm'],
  ['PrimateAI_pred_dbnsfp', 'primateai'],
  ['MetaSVM_pred_dbnsfp', 'metasvm'],
  ['GERP___RS_dbnsfp', 'gerp'],
  ['max_spliceai', 'spliceai_max', 'spliceai_ag', 'spliceai_al', 'spliceai_dg', 'spliceai_dl'],
];

/** Each fact once, from the first of its columns that has a value. A result file has its own. */
export function browserFacts({ columns }: ColumnConfig): DerivedColumn[] {
  const taken = new Set(columns.map(({ name }) => name.toLowerCase()));
  const others = columns.filter(({ source }) => source !== 'Parquet');
  return FACTS.flatMap(([name, ...meanings]) => {
    const from = holdersOf(others, ...meanings);
    return from.length > 0 && !taken.has(name.toLowerCase()) ? [derived(name, from)] : [];
  });
}

function derived(name: string, from: ColumnConfigEntry[]): DerivedColumn {
  const [preferred] = from;
  const meaning = preferred?.meaning;
  const numbers = from.map((one) => `try_cast(${textSql(one)} AS DOUBLE)`).join();
  if (name === 'max_spliceai') return { column: { name, type: 'FLOAT' }, from, sql: `greatest(${numbers})` };
  if (name === 'RS_dbsnp') {
    const digits = from.map((one) => `try_cast(regexp_extract(${textSql(one)}, '(?i)\\brs(\\d+)', 1) AS BIGINT)`);
    return { column: { name, type: 'INTEGER' }, from, sql: `coalesce(${digits.join()})` };
  }
  // A frequency stays one, whatever else the file tells of it in words.
  if (preferred && valueKind(preferred) === 'number' && !preferred.multiValued) {
    return { column: { name, type: 'FLOAT', meaning }, from, sql: `coalesce(${numbers})` };
  }
  // ClinVar's word is never a number, and a list of nothing but gaps is no value.
  const isValue = meaning === 'clinvar_significance' ? '[A-Za-z]' : '[^.,&|]';
  const texts = from.map((one) => {
    const text = `CAST(${textSql(one)} AS VARCHAR)`;
    return `if(regexp_matches(${text}, '${isValue}'), ${text}, NULL)`;
  });
  return { column: { name, type: 'STRING', meaning, itemSeparators: ',&|' }, from, sql: `coalesce(${texts.join()})` };
}
