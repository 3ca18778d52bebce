// Predictor scores in a user's file. They are passed on as they stand: nobody knows which release wrote them, so none is rated.
import type { ColumnMeaning } from '#shared/column-meaning';
import { isDecimal } from '#shared/decimal';
import type { StandardAnnotationField } from '#shared/standard-annotation-field';
import type {
  ComputationalScore,
  DbnsfpData,
  DbnsfpScore,
  PredictorKey,
  StandardAnnotations,
} from '#shared/variant-record';

/** A text with what its column holds. */
export type MeantValue = readonly [meaning: ColumnMeaning, text: string];

/**
 * A key stands here only if a readable number was found for it. A value is a number, or a text
 * such as "0.3;0.2" where the file has several distinct ones, so whoever reads it must take both.
 */
export interface FileScores {
  predictors: Partial<Record<PredictorKey, ComputationalScore>>;
  annotations: StandardAnnotations;
  dbnsfp: DbnsfpData;
}

const PREDICTORS: [key: PredictorKey, source: string, meaning: ColumnMeaning][] = [
  ['alphamissense', 'AlphaMissense', 'alphamissense'],
  ['apogee2', 'APOGEE', 'apogee'],
  ['bayesDel_addAF', 'BayesDel addAF', 'bayesdel_addaf'],
  ['bayesDel_noAF', 'BayesDel noAF', 'bayesdel_noaf'],
  ['cadd', 'CADD', 'cadd'],
  ['dann', 'DANN', 'dann'],
  ['dbscSNV1_ADA', 'dbscSNV ADA', 'dbscsnv_ada'],
  ['dbscSNV1_RF', 'dbscSNV RF', 'dbscsnv_rf'],
  ['deogen2', 'DEOGEN2', 'deogen2'],
  ['fathmm', 'FATHMM', 'fathmm'],
  ['hmtvar', 'HmtVar', 'hmtvar'],
  ['list_S2', 'LIST-S2', 'list_s2'],
  ['m_CAP', 'M-CAP', 'm_cap'],
  ['metaRNN', 'MetaRNN', 'metarnn'],
  ['metaSVM', 'MetaSVM', 'metasvm'],
  ['mitotip', 'MitoTIP', 'mitotip'],
  ['mutationAssessor', 'MutationAssessor', 'mutation_assessor'],
  ['primateAI', 'PrimateAI', 'primateai'],
  ['provean', 'PROVEAN', 'provean'],
  ['revel', 'REVEL', 'revel'],
  ['sift', 'SIFT', 'sift'],
  ['sift4G', 'SIFT4G', 'sift4g'],
];

const SPLICE_CHANGES = ['AG', 'AL', 'DG', 'DL'] as const;

export const PHYLOP = 'phyloP100way_vertebrate_dbnsfp';

const ANNOTATIONS: [StandardAnnotationField, ColumnMeaning][] = [
  [PHYLOP, 'phylop'],
  ['gMVP_score_dbnsfp', 'gmvp'],
  ['VARITY_R_varity_hg38', 'varity'],
  ['max_spliceai', 'spliceai_max'],
  ['DS_AG_spliceai', 'spliceai_ag'],
  ['DS_AL_spliceai', 'spliceai_al'],
  ['DS_DG_spliceai', 'spliceai_dg'],
  ['DS_DL_spliceai', 'spliceai_dl'],
  ['DP_AG_spliceai', 'spliceai_ag_distance'],
  ['DP_AL_spliceai', 'spliceai_al_distance'],
  ['DP_DG_spliceai', 'spliceai_dg_distance'],
  ['DP_DL_spliceai', 'spliceai_dl_distance'],
];

/**
 * In order of preference. The score and the verdict are both looked up through this list, so both
 * come from the same column.
 */
const POLYPHEN: ColumnMeaning[] = ['polyphen', 'polyphen_hdiv', 'polyphen_hvar'];

const DBNSFP: [DbnsfpScore, ...meanings: ColumnMeaning[]][] = [
  ['polyphen2_HDIV_score', ...POLYPHEN],
  ['vest4_score', 'vest4'],
  ['mutPred_score', 'mutpred'],
  ['mvp_score', 'mvp'],
  ['mpc_score', 'mpc'],
  ['clinPred_score', 'clinpred'],
  ['gerp___RS', 'gerp'],
];

/**
 * Built from the three tables, so a meaning that is added to one of them counts as a score at
 * once.
 */
const SCORES = new Set([
  ...PREDICTORS.map(([, , meaning]) => meaning),
  ...ANNOTATIONS.map(([, meaning]) => meaning),
  ...DBNSFP.flatMap(([, ...meanings]) => meanings),
]);

export const isScore = (meaning: ColumnMeaning) => SCORES.has(meaning);

/** Of several values with a score's meaning, the first counts. */
export function fileScores(values: readonly MeantValue[]): FileScores {
  // The order of the meanings counts before that of the values: a "polyphen" text wins over a
  // "polyphen_hdiv" that stands before it. A text without a number yields an empty list and the
  // next is tried. A score of 0 is kept, for the test is of the object that holds it.
  const scoreOf = (...meanings: ColumnMeaning[]) =>
    meanings.flatMap((wanted) =>
      values.flatMap(([meaning, text]) => (meaning === wanted && readScore(meaning, text)) || []),
    )[0];
  const scores: FileScores = { predictors: {}, annotations: {}, dbnsfp: {} };

  for (const [key, source, meaning] of PREDICTORS) {
    const score = scoreOf(meaning);
    if (score) scores.predictors[key] = { source, ...score };
  }
  for (const [key, meaning] of ANNOTATIONS) {
    const score = scoreOf(meaning);
    if (score) scores.annotations[key] = score.value;
  }
  for (const [key, ...meanings] of DBNSFP) {
    const score = scoreOf(...meanings);
    if (score) scores.dbnsfp[key] = score.value;
  }
  const pred = scoreOf(...POLYPHEN)?.pred;
  if (pred) scores.dbnsfp.polyphen2_HDIV_pred = pred;

  // Each of the four may be a number or a joined text, so all are joined and split again before
  // the maximum is taken: 0.02 and "0.91;0.3" become "0.02;0.91;0.3" and give 0.91. This replaces
  // what a "spliceai_max" column gave.
  const spliceScores = SPLICE_CHANGES.flatMap((change) => scores.annotations[`DS_${change}_spliceai`] ?? []);
  if (spliceScores.length > 0) {
    scores.annotations.max_spliceai = Math.max(...spliceScores.join(';').split(';').filter(isDecimal).map(Number));
  }
  return scores;
}

const LOWER_IS_WORSE: ColumnMeaning[] = ['sift', 'sift4g', 'fathmm', 'provean'];

/** "0.93", "deleterious(0.01)", or a number for each transcript, as in ".&0.2&0.3". The worst leads: only it is coloured. */
function readScore(meaning: ColumnMeaning, text: string): { value: number | string; pred?: string } | undefined {
  // Without brackets nothing matches, and the whole text is taken for the numbers.
  const [, pred, numbers = text] = /^(\w+)\((.*)\)$/.exec(text) ?? [];
  // Equal texts count once, so "0.2&0.2" stays a plain number. They are compared as texts: "0.2"
  // and "0.20" are two.
  const distinct = [...new Set(numbers.split(/[&,]/).filter(isDecimal))];
  if (distinct.length === 0) return undefined;
  // Descending, or ascending where lower is worse: ".&0.2&0.3" becomes "0.3;0.2" for REVEL and
  // "0.2;0.3" for SIFT.
  distinct.sort((a, b) => (Number(b) - Number(a)) * (LOWER_IS_WORSE.includes(meaning) ? -1 : 1));
  return { value: distinct.length > 1 ? distinct.join(';') : Number(distinct[0]), pred: pred?.replaceAll('_', ' ') };
}
