// What a column holds, whoever wrote it and under whatever name. The backend marks each column when its file is opened.

export const FREQUENCIES = [
  'gnomad_af',
  'gnomad_exomes_af',
  'gnomad_genomes_af',
  'exac_af',
  'thousand_genomes_af',
  'highest_af',
  'population_af',
] as const;

type GnomadCount = `gnomad_${'' | 'exomes_' | 'genomes_'}${'ac' | 'hom'}`;

export type SpliceChange = 'ag' | 'al' | 'dg' | 'dl';

export type ScoreMeaning =
  | 'alphamissense'
  | 'apogee'
  | 'bayesdel_addaf'
  | 'bayesdel_noaf'
  | 'cadd'
  | 'cadd_raw'
  | 'clinpred'
  | 'dann'
  | 'dbscsnv_ada'
  | 'dbscsnv_rf'
  | 'deogen2'
  | 'fathmm'
  | 'gerp'
  | 'gmvp'
  | 'hmtvar'
  | 'list_s2'
  | 'm_cap'
  | 'metarnn'
  | 'metasvm'
  | 'mitotip'
  | 'mpc'
  | 'mutation_assessor'
  | 'mutpred'
  | 'mvp'
  | 'phylop'
  | 'polyphen'
  | 'polyphen_hdiv'
  | 'polyphen_hvar'
  | 'primateai'
  | 'provean'
  | 'revel'
  | 'sift'
  | 'sift4g'
  | 'varity'
  | 'vest4'
  | `spliceai_${SpliceChange}`
  | `spliceai_${SpliceChange}_distance`
  | 'spliceai_max';

export type ColumnMeaning =
  | 'gene_symbol'
  | 'hgnc_id'
  | 'consequence'
  | 'impact'
  | 'hgvs_c'
  | 'hgvs_p'
  | 'hgvs_g'
  | 'amino_acid_change'
  | 'mane_transcript'
  /** As "15/18": the fifteenth of eighteen. */
  | 'place_in_transcript'
  | 'rs_number'
  /** Those of rs numbers and other catalogues at the same place. */
  | 'known_variants'
  | 'clinvar_significance'
  | 'clinvar_review_status'
  | 'clinvar_disease'
  | 'clinvar_id'
  | 'condel'
  /** SpliceAI's own entries, each with four scores and four distances. */
  | 'spliceai'
  | (typeof FREQUENCIES)[number]
  | GnomadCount
  | ScoreMeaning;

interface Marked {
  meaning?: ColumnMeaning;
  role?: unknown;
  categoryOverride?: string;
  isAdded?: boolean;
}

/** Whether it tells something of a VCF's line, and not of one transcript. */
export const isOfWholeLine = ({ categoryOverride }: Marked) => categoryOverride === 'INFO';

/**
 * The columns that hold one of these, in the order in which they are believed: as the meanings are given, the file's own
 * before an added one, then that with the role, then a transcript's own before one for the whole line.
 */
export function holdersOf<Column extends Marked>(
  columns: readonly Column[],
  ...meanings: readonly ColumnMeaning[]
): Column[] {
  const rank = (column: Column) =>
    4 * Number(column.isAdded ?? false) + 2 * Number(!column.role) + Number(isOfWholeLine(column));
  return meanings.flatMap((wanted) =>
    columns.filter(({ meaning }) => meaning === wanted).sort((a, b) => rank(a) - rank(b)),
  );
}
