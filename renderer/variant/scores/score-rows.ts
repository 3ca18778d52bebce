// Which predictors the scores section shows, and where the record keeps their values.
import { StandardAnnotationField as Field } from '#shared/standard-annotation-field';
import type { ComputationalScore, PredictorKey, VariantSearchResult } from '#shared/variant-record';
import { environment } from '../../frame/boot/environment';
import { outside } from '../links/outside-address';
import { missingData } from '../missing-data';
import { annotatedNumber, annotatedText, isMitochondrial } from '../record-facts';
import { isEmptyScore } from '../values/score-text';

/**
 * What one line of the list shows. The value is either in `score` or inside `csa`, and a row with
 * neither is dropped by `hasScore` before it gets to the page.
 */
export interface ScoreRow {
  name?: string;
  score?: number | string | null;
  csa?: ComputationalScore;
  pred?: string;
  /** Benign below this score. */
  benign?: number;
  /** Pathogenic from this one. */
  pathogenic?: number;
  other?: string;
  helpmsg?: string;
  link?: string;
}

const SPLICE_CHANGES = ['AG', 'AL', 'DG', 'DL'] as const;
const SPLICE_AI_THRESHOLDS = { benign: 0.2, pathogenic: 0.5 };

/**
 * `isEmptyScore` decides here instead of truthiness: a PhyloP100 of 0 keeps its row, while a text
 * like ".;." does not.
 */
const hasScore = ({ score, csa }: ScoreRow) => !isEmptyScore(score) || !isEmptyScore(csa?.value);

/**
 * Unlike `annotatedNumber`, this leaves text as it is, so ".;0.3" is shown whole where parsing
 * would have made it null. An array counts as no score.
 */
function annotatedScore({ details }: VariantSearchResult, key: Field): ScoreRow['score'] {
  const value = details?.standardAnnotations?.[key];
  return Array.isArray(value) ? undefined : value;
}

/**
 * Lays out a row for every predictor, whether the record has it or not, and filters at the end.
 * The order of the array is therefore the order on the page.
 */
export function mainScoreRows(record: VariantSearchResult): ScoreRow[] {
  const scores = record.model?.computationalScores ?? {};
  const dbnsfp = record.details?.dbnsfp ?? {};
  const branchpoint = record.details?.branchpoint;
  // These rows have no `name` of their own. A key that the record lacks leaves `csa` undefined,
  // and the row is filtered out.
  const predictors = (...keys: PredictorKey[]) => keys.map((key) => ({ csa: scores[key] }));
  const annotated = (name: string, key: Field) => ({ name, score: annotatedScore(record, key) });
  // Nobody knows which release wrote the score in a user's file.
  const caddVersion = missingData(record, 'scores') ? '' : ', version 1.7';

  const rows: ScoreRow[] = [
    ...predictors('apogee2', 'mitotip', 'hmtvar', 'alphamissense', 'cardiacboost_arm', 'cardiacboost_cm'),
    ...predictors('bayesDel_addAF', 'bayesDel_noAF'),
    {
      name: 'CADD',
      csa: scores.cadd,
      helpmsg: `Combined Annotation Dependent Depletion${caddVersion}. Freely available only for non-commercial use.`,
      link: outside('cadd')`/snv`,
    },
    { name: 'DANN', csa: scores.dann },
    ...predictors(
      'deogen2',
      'eigen',
      'eigenPC',
      'fathmm',
      'list_S2',
      'm_CAP',
      'metaRNN',
      'metaSVM',
      'mutationAssessor',
    ),
    { ...annotated('PhyloP100', Field.PhyloP100wayVertebrateDbnsfp), benign: 3.71, pathogenic: 7.52 },
    ...predictors('primateAI', 'provean', 'revel', 'sift', 'sift4G'),
    { name: 'Polyphen', score: dbnsfp.polyphen2_HDIV_score, pred: dbnsfp.polyphen2_HDIV_pred },
    { name: 'Vest4', score: dbnsfp.vest4_score },
    { name: 'MutPred', score: dbnsfp.mutPred_score, other: dbnsfp.mutPred_Top5features },
    { name: 'MVP', score: dbnsfp.mvp_score },
    { name: 'MPC', score: dbnsfp.mpc_score },
    { name: 'ClinPred', score: dbnsfp.clinPred_score, pred: dbnsfp.clinPred_pred },
    { name: 'GERP RS', score: dbnsfp.gerp___RS, pathogenic: 2 },
    {
      name: 'La Branchor',
      score: branchpoint?.laBranchorScore,
      pathogenic: 0.8,
      helpmsg: 'La Branchor score, measures the variant impact to the splice branch point.',
    },
    {
      name: 'BranchPoint Hunter',
      score: branchpoint?.bpHunterScore,
      pathogenic: 6,
      helpmsg: 'BranchPoint Hunter score, measures the variant impact to the splice branch point.',
    },
    promoterAi(record),
    annotated('RBP_binding_hub_radar', Field.RbpBindingHubRadar),
    annotated('RBP_regulation_power_radar', Field.RbpRegulationPowerRadar),
    annotated('Varity_R', Field.VarityRVarity),
    annotated('gMVP', Field.GmvpScoreDbnsfp),
    mutationTaster(record),
  ];
  return rows.filter(hasScore);
}

function promoterAi(record: VariantSearchResult): ScoreRow {
  const score = annotatedNumber(record, Field.ScorePromoterai);
  // A score of 0 is left out just like a missing or unreadable one. The empty row has nothing that
  // `hasScore` accepts, so the caller's filter removes it.
  if (!score) return {};
  return {
    name: 'PromoterAI',
    score,
    pred: promoterAiPred(score),
    link: environment.outsideResources.promoterAi,
    helpmsg:
      'PromoterAI score, measures the variant impact to the promoter region. Scores range from –1 to 1, with negative values indicating under-expression and positive values indicating over-expression. Recommended thresholds are ±0.1, ±0.2, and ±0.5.',
  };
}

function promoterAiPred(score: number): string {
  // The bound itself is still neutral: 0.5 gives "Neutral" and -0.7 gives "Under-expression".
  if (Math.abs(score) <= 0.5) return 'Neutral';
  return score < 0 ? 'Under-expression' : 'Over-expression';
}

function mutationTaster(record: VariantSearchResult): ScoreRow {
  // The benign votes come first, and the score text keeps this order: 0 benign and 88 deleterious
  // trees read "=0/88".
  const trees = [Field.TreesBenignMutationTaster, Field.TreesDeleteriousMutationTaster].map((key) =>
    annotatedNumber(record, key),
  );
  // One count other than 0 is enough for a row. Two zeros mean no result, as do two missing
  // counts.
  if (!trees.some(Boolean)) return {};
  // The link needs the position; without one the row is still shown, but unlinked.
  const { position: at } = record;
  return {
    name: 'Mutation Taster',
    // The sign keeps the votes from being read as one number.
    score: `=${trees.join('/')}`,
    pred: annotatedText(record, Field.PredictionMutationTaster),
    link:
      at &&
      outside(
        'mutationTaster',
      )`/MutationTaster2025/cgi-bin/ChrPos.cgi?genome_version=38&hgvs_notation=${at.chr}:${at.pos}${at.ref}%3E${at.alt}`,
  };
}

/**
 * Gives the rows on splicing, or none at all when the record has nothing beyond a Splicevardb
 * score, which is never shown alone.
 */
export function splicingScoreRows(record: VariantSearchResult): ScoreRow[] {
  const { dbscSNV1_ADA, dbscSNV1_RF } = record.model?.computationalScores ?? {};
  const highest = annotatedScore(record, Field.MaxSpliceai);
  // A change counts only if its score is a number other than 0, so a `DS_AG_spliceai` of 0 does
  // not open the section.
  const hasChange = SPLICE_CHANGES.some((change) => annotatedNumber(record, `DS_${change}_spliceai`));
  // The highest score is compared with null and not tested for truth, because a maximum of 0 is a
  // result worth a row.
  if (isMitochondrial(record) || !(dbscSNV1_ADA || dbscSNV1_RF || hasChange || highest != null)) return [];

  const rows: ScoreRow[] = [
    { csa: dbscSNV1_ADA },
    { csa: dbscSNV1_RF },
    { name: 'Splicevardb', score: annotatedScore(record, Field.ScoreSplicevardb) },
    {
      name: 'SpliceAI score (max)',
      score: highest,
      // A user's file has the details of every score.
      other: missingData(record, 'scores') ? undefined : 'Details are displayed if max score is > 0.2',
      ...SPLICE_AI_THRESHOLDS,
    },
    ...SPLICE_CHANGES.map((change) => {
      const name = `DS_${change}_spliceai` as const;
      const offset = annotatedText(record, `DP_${change}_spliceai`);
      // The offset is text here, so "0" is truthy and reads "Position offset: 0"; only a missing
      // offset, as an empty string, adds no note.
      const other = offset && `Position offset: ${offset}`;
      return { name, score: annotatedScore(record, name), other, ...SPLICE_AI_THRESHOLDS };
    }),
  ];
  // A change with an offset but no score is dropped here, since `hasScore` does not look at
  // `other`.
  return rows.filter(hasScore);
}

/** The names of what gave the scores, where that is not dbNSFP. The conservation score may have a source of its own. */
export function ownScoreSources(record: VariantSearchResult): string[] {
  // Compared with null so that a conservation score of 0 still has its source named.
  const hasPhyloP = annotatedNumber(record, Field.PhyloP100wayVertebrateDbnsfp) != null;
  // A data set in state "none" gave nothing. The conservation set counts only when its score is
  // there, or the page would name a source for a value it does not show.
  const sources = record.dataSets?.filter(
    ({ id, state }) => state !== 'none' && (id === 'scores' || (id === 'conservation' && hasPhyloP)),
  );
  // One file can supply both data sets, and the Set names it once. A record without `dataSets`
  // gives an empty list.
  return [...new Set(sources?.map(({ name }) => name))];
}
