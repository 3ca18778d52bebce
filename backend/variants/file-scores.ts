// Predictor scores in a user's file. They are passed on as they stand: nobody knows which release wrote them, so none is rated.
import { isDecimal } from '#shared/decimal';
import type { StandardAnnotationField } from '#shared/standard-annotation-field';
import type {
  ComputationalScore,
  DbnsfpData,
  DbnsfpScore,
  PredictorKey,
  StandardAnnotations,
} from '#shared/variant-record';

/** Parts of an entry and INFO keys, each with its text. */
export type NamedValues = Iterable<readonly [name: string, text: string]>;

export interface FileScores {
  predictors: Partial<Record<PredictorKey, ComputationalScore>>;
  annotations: StandardAnnotations;
  dbnsfp: DbnsfpData;
}

/** As VEP's plugins, dbNSFP and SnpSift write them. */
const named = (pattern: string) => new RegExp(`^(dbNSFP_)?(${pattern})(_?score)?$`, 'i');

const PREDICTORS: [key: PredictorKey, source: string, names: RegExp][] = [
  ['alphamissense', 'AlphaMissense', named('am_pathogenicity|AlphaMissense')],
  ['apogee2', 'APOGEE', named('apogee2?')],
  ['bayesDel_addAF', 'BayesDel addAF', named('BayesDel_addAF')],
  ['bayesDel_noAF', 'BayesDel noAF', named('BayesDel_noAF')],
  ['cadd', 'CADD', named('CADD|CADD_PHRED')],
  ['dann', 'DANN', named('DANN')],
  ['dbscSNV1_ADA', 'dbscSNV ADA', named('ada_score')],
  ['dbscSNV1_RF', 'dbscSNV RF', named('rf_score')],
  ['deogen2', 'DEOGEN2', named('DEOGEN2')],
  ['fathmm', 'FATHMM', named('FATHMM')],
  ['hmtvar', 'HmtVar', named('hmtvar_Disease')],
  ['list_S2', 'LIST-S2', named('LIST.S2')],
  ['m_CAP', 'M-CAP', named('M.CAP')],
  ['metaRNN', 'MetaRNN', named('MetaRNN')],
  ['metaSVM', 'MetaSVM', named('MetaSVM')],
  ['mitotip', 'MitoTIP', named('mitoTip')],
  ['mutationAssessor', 'MutationAssessor', named('MutationAssessor')],
  ['primateAI', 'PrimateAI', named('PrimateAI')],
  ['provean', 'PROVEAN', named('PROVEAN')],
  ['revel', 'REVEL', named('REVEL')],
  ['sift', 'SIFT', named('SIFT')],
  ['sift4G', 'SIFT4G', named('SIFT4G')],
];

const SPLICE_CHANGES = ['AG', 'AL', 'DG', 'DL'] as const;

export const PHYLOP = 'phyloP100way_vertebrate_dbnsfp';

const ANNOTATIONS: [StandardAnnotationField, RegExp][] = [
  [PHYLOP, named('phyloP(100(way)?(_vertebrate)?)?')],
  ['gMVP_score_dbnsfp', named('gMVP')],
  ['VARITY_R_varity_hg38', named('VARITY_R')],
  ...SPLICE_CHANGES.flatMap((change): [StandardAnnotationField, RegExp][] => [
    [`DS_${change}_spliceai`, named(`SpliceAI_pred_DS_${change}`)],
    [`DP_${change}_spliceai`, named(`SpliceAI_pred_DP_${change}`)],
  ]),
];

const POLYPHEN = named('PolyPhen|Polyphen2_HDIV');

const DBNSFP: [DbnsfpScore, RegExp][] = [
  ['polyphen2_HDIV_score', POLYPHEN],
  ['vest4_score', named('VEST4')],
  ['mutPred_score', named('MutPred')],
  ['mvp_score', named('MVP')],
  ['mpc_score', named('MPC')],
  ['clinPred_score', named('ClinPred')],
  ['gerp___RS', named('GERP.{2,3}RS')],
];

const ALL_NAMES = [...PREDICTORS.map(([, , names]) => names), ...[...ANNOTATIONS, ...DBNSFP].map(([, names]) => names)];

export const isScoreName = (name: string) => ALL_NAMES.some((names) => names.test(name));

/** Of several values under a score's names, the first counts. */
export function fileScores(values: NamedValues): FileScores {
  const all = [...values];
  const scoreOf = (names: RegExp) =>
    all.flatMap(([name, text]) => (names.test(name) && readScore(name, text)) || [])[0];
  const scores: FileScores = { predictors: {}, annotations: {}, dbnsfp: {} };

  for (const [key, source, names] of PREDICTORS) {
    const score = scoreOf(names);
    if (score) scores.predictors[key] = { source, ...score };
  }
  for (const [key, names] of ANNOTATIONS) {
    const score = scoreOf(names);
    if (score) scores.annotations[key] = score.value;
  }
  for (const [key, names] of DBNSFP) {
    const score = scoreOf(names);
    if (score) scores.dbnsfp[key] = score.value;
    if (score?.pred && names === POLYPHEN) scores.dbnsfp.polyphen2_HDIV_pred = score.pred;
  }

  const spliceScores = SPLICE_CHANGES.flatMap((change) => scores.annotations[`DS_${change}_spliceai`] ?? []);
  if (spliceScores.length > 0) {
    scores.annotations.max_spliceai = Math.max(...spliceScores.join(';').split(';').filter(isDecimal).map(Number));
  }
  return scores;
}

const LOWER_IS_WORSE = named('SIFT|SIFT4G|FATHMM|PROVEAN');

/** "0.93", "deleterious(0.01)", or a number for each transcript, as in ".&0.2&0.3". The worst leads: only it is coloured. */
function readScore(name: string, text: string): { value: number | string; pred?: string } | undefined {
  const [, pred, numbers = text] = /^(\w+)\((.*)\)$/.exec(text) ?? [];
  const distinct = [...new Set(numbers.split(/[&,]/).filter(isDecimal))];
  if (distinct.length === 0) return undefined;
  distinct.sort((a, b) => (Number(b) - Number(a)) * (LOWER_IS_WORSE.test(name) ? -1 : 1));
  return { value: distinct.length > 1 ? distinct.join(';') : Number(distinct[0]), pred: pred?.replaceAll('_', ' ') };
}
