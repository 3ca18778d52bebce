// What a column holds, whoever wrote it and under whatever name. The backend marks each column when its file is opened.

export type FrequencyMeaning =
  | 'gnomad_af'
  | 'gnomad_exomes_af'
  | 'gnomad_genomes_af'
  | 'exac_af'
  | 'thousand_genomes_af'
  | 'highest_af'
  | 'population_af';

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
  | FrequencyMeaning
  | GnomadCount
  | ScoreMeaning;
