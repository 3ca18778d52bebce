// The one place that tells what a column holds from the name that an annotation tool gave it. Everybody else reads the
// mark `meaning` that is made of it when a file is opened.
import type { ColumnMeaning } from '#shared/column-meaning';
import type { ColumnSemantic } from '#shared/enumerations';

/** As VEP's plugins, dbNSFP, SnpSift and result files write a score. */
const score = (pattern: string) => new RegExp(`^((dbNSFP_)?(${pattern})(_?score)?(_dbnsfp)?|score_(${pattern}))$`, 'i');

const spliceAi = (value: string) => new RegExp(`^(SpliceAI_(pred_)?${value}|${value}_spliceai)$`, 'i');

const gnomad = (part: string, figure: string) =>
  new RegExp(`^((dbNSFP_)?gnomAD${part}_?(${figure})|(${figure})_gnomad${part}\\d?)$`, 'i');

const [EXOMES, GENOMES] = ['(e|\\d?_?exomes?)', '(g|\\d?_?genomes?)'];
const HOMOZYGOTES = 'nhomalt|n?hom|HN|AC_hom';

/** Of a fusion's two genes, and of a repeat, which is named after its gene: no such text alone is the variant's gene. */
export const PARTIAL_GENE = /^(GENE_?[AB12]|REPID)$/i;

const SYMBOLS = [/(^|_)(symbol|gene_name)$/i, /^(gene|Gene\.\w+Gene(WithVer)?|HGNC)$/];
const GENE = { meaning: 'gene_symbol', preference: SYMBOLS.length } as const;

/** The first that fits counts. Of two columns with one meaning, that with the earlier name is the preferred one. */
const KNOWN: [ColumnMeaning, ...names: RegExp[]][] = [
  ['gene_symbol', ...SYMBOLS, PARTIAL_GENE],
  ['hgnc_id', /hgnc_id/i],
  ['consequence', /^((most_severe|clinvar)_)?consequence$/i],
  ['impact', /^(annotation_)?impact$/i],
  ['hgvs_c', /hgvs[._]?c$/i],
  ['hgvs_p', /hgvs[._]?p$/i],
  ['hgvs_g', /hgvs[._]?g$/i],
  ['amino_acid_change', /^amino_acid_change$/],
  ['mane_transcript', /^MANE(_SELECT|_PLUS_CLINICAL)?$/],
  ['place_in_transcript', /^(exon|intron|rank|(cdna|cds|protein|aa)[._]pos(ition)?\b.*)$/i],
  ['rs_number', /^(dbsnp_)?rs_?id$/i, /^rs_dbsnp$/i, /^clinvar_dbsnp$/],
  ['known_variants', /^existing_variation$/i],

  // That of the very allele comes before what VEP tells of all variants at the place.
  ['clinvar_significance', /^(clinvar_)?clnsig(_clinvar)?$/i, /cli?n_?sig$/i, /^clinvar_(sig|classification)$/i],
  ['clinvar_review_status', /^(clinvar_)?clnrevstat(_clinvar)?$/i, /^clinvar_review_status$/i],
  ['clinvar_disease', /^(clinvar_)?clndb?n(_clinvar)?$/i, /^clinvar_disease$/i],
  ['clinvar_id', /^clinvar(_(cln)?id)?$/i],

  ['gnomad_af', gnomad('(\\d|_joint)?', 'AF')],
  ['gnomad_exomes_af', gnomad(EXOMES, 'AF|ALL')],
  ['gnomad_genomes_af', gnomad(GENOMES, 'AF|ALL')],
  ['gnomad_ac', gnomad('(\\d|_joint)?', 'AC')],
  ['gnomad_exomes_ac', gnomad(EXOMES, 'AC')],
  ['gnomad_genomes_ac', gnomad(GENOMES, 'AC')],
  ['gnomad_hom', gnomad('(\\d|_joint)?', HOMOZYGOTES)],
  ['gnomad_exomes_hom', gnomad(EXOMES, HOMOZYGOTES)],
  ['gnomad_genomes_hom', gnomad(GENOMES, HOMOZYGOTES)],
  ['highest_af', /(^|_)max_?af$/i],
  ['exac_af', /^exac_?(af|all)$/i],
  ['thousand_genomes_af', /^1000g(\w?_?af|\d+\w+_all)$/i],
  ['population_af', /^gnomad\w{0,9}af$/i],

  ['alphamissense', score('am_pathogenicity|AlphaMissense')],
  ['apogee', score('apogee2?')],
  ['bayesdel_addaf', score('BayesDel_addAF')],
  ['bayesdel_noaf', score('BayesDel_noAF')],
  ['cadd', score('CADD|CADD_PHRED')],
  ['cadd_raw', score('CADD_RAW')],
  ['clinpred', score('ClinPred')],
  ['condel', /(^|_)condel$/i],
  ['dann', score('DANN')],
  ['dbscsnv_ada', score('ada_score')],
  ['dbscsnv_rf', score('rf_score')],
  ['deogen2', score('DEOGEN2')],
  ['fathmm', score('FATHMM')],
  ['gerp', score('GERP.{2,3}RS')],
  ['gmvp', score('gMVP')],
  ['hmtvar', score('hmtvar_Disease')],
  ['list_s2', score('LIST.S2')],
  ['m_cap', score('M.CAP')],
  ['metarnn', score('MetaRNN')],
  ['metasvm', score('MetaSVM')],
  ['mitotip', score('mitoTip')],
  ['mpc', score('MPC')],
  ['mutation_assessor', score('MutationAssessor')],
  ['mutpred', score('MutPred')],
  ['mvp', score('MVP')],
  ['phylop', score('phyloP(100(way)?(_vertebrate)?)?')],
  ['polyphen', score('PolyPhen')],
  ['polyphen_hdiv', score('Polyphen2_HDIV')],
  ['polyphen_hvar', score('Polyphen2_HVAR')],
  ['primateai', score('PrimateAI')],
  ['provean', score('PROVEAN')],
  ['revel', score('REVEL')],
  ['sift', score('SIFT')],
  ['sift4g', score('SIFT4G')],
  ['varity', score('VARITY_R')],
  ['vest4', score('VEST4')],
  ...(['ag', 'al', 'dg', 'dl'] as const).flatMap((change): [ColumnMeaning, RegExp][] => [
    [`spliceai_${change}`, spliceAi(`DS_${change}`)],
    [`spliceai_${change}_distance`, spliceAi(`DP_${change}`)],
  ]),
  ['spliceai', /^SpliceAI(_(snvs?|indels?))?$/i],
  ['spliceai_max', spliceAi('(DS_)?max')],
];

/** Names that mean this only as a part of an annotation entry. In INFO, a caller counts "AF" over the file's own samples. */
const KNOWN_PARTS: typeof KNOWN = [
  ['consequence', /^annotation$/i],
  ['thousand_genomes_af', /^AF$/i],
  ['population_af', /_AF$|^gnomAD[eg]?_AF_(?!.*pops?$)/i],
];

const ROLES: [ColumnSemantic, meanings: ColumnMeaning[]][] = [
  // The notebook stores this role as the gnomAD frequency.
  ['ALLELE_FREQUENCY', ['gnomad_af', 'gnomad_exomes_af', 'gnomad_genomes_af']],
  ['CLINICAL_SIGNIFICANCE', ['clinvar_significance']],
  ['DISEASE', ['clinvar_disease']],
  ['DBSNP_ID', ['rs_number']],
  ['HGVS_G', ['hgvs_g']],
];

export interface KnownColumn {
  meaning?: ColumnMeaning;
  /** Of columns that mean the same, only the preferred one has it. */
  role?: ColumnSemantic;
}

/** What the columns of one source hold, in the order of their names there. */
export function knownColumns(names: readonly string[], from: 'entries' | 'line' = 'line'): KnownColumn[] {
  // VEP's own gnomAD_AF, which comes with one for each population, is that of the exomes. Any other does not say.
  const bareIsExomes = names.some((name) => /^gnomAD_NFE_AF$/i.test(name));
  const hasSymbols = names.some((name) => SYMBOLS.some((pattern) => pattern.test(name)));
  const found = names.map((name) => {
    for (const [known, ...patterns] of from === 'entries' ? [...KNOWN, ...KNOWN_PARTS] : KNOWN) {
      const preference = patterns.findIndex((pattern) => pattern.test(name));
      const meaning = known === 'gnomad_af' && bareIsExomes && /^gnomAD_AF$/i.test(name) ? 'gnomad_exomes_af' : known;
      if (preference >= 0) return { meaning, preference };
    }
    // In an entry "Gene" is Ensembl's number, and so it may be beside a column of symbols.
    return from === 'line' && !hasSymbols && /^gene$/i.test(name) ? GENE : undefined;
  });
  const holders = ROLES.map(([role, meanings]) => {
    const ranks = found.map((one) => (one ? meanings.indexOf(one.meaning) + one.preference / 10 : -1));
    return { role, index: ranks.indexOf(Math.min(...ranks.filter((rank) => rank >= 0))) };
  });
  return found.map((one, place) => ({
    meaning: one?.meaning,
    role: holders.find(({ index }) => index === place)?.role,
  }));
}
