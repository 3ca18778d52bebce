// The service's own classification. It evaluates only what the installed data can answer, and says how little that is.
import {
  DEFAULT_ACMG_TREE,
  DEFAULT_ACMG_VERSION,
  findByRule,
  scored,
  type ClassifiedTranscript,
  type CriterionAssessment,
  type VariantClassification,
} from '#shared/acmg';
import { CLASSIFICATION_TREES, type ClassificationTree } from '#shared/acmg-trees';
import { chromosomeKey } from '#shared/chromosome-key';
import type { AcmgStrength } from '#shared/enumerations';
import type { GenomicVariant } from '#shared/genome-records';
import type { TranscriptEffect } from '#shared/variant-record';
import { variantText } from '#shared/variant-text';
import type { ReferenceSequence } from '../genes/browser-data/reference-sequence.ts';
import { findInClinvar, type ClinvarMatch } from '../genes/clinvar.ts';
import { genesByAlias } from '../genes/genes.ts';
import { modelEffects, type ModelContext } from '../genes/model-effects.ts';
import { transcriptNamed } from '../genes/transcripts.ts';
import { HttpError } from '../http/http-error.ts';
import { unevaluated, type Evidence } from './evidence.ts';
import { lossBy } from './null-variant.ts';

/**
 * Each part has its own default: a tree named without a version is looked up with the default
 * version, and that pair must exist.
 */
export interface TreeChoice {
  tree?: string;
  version?: string;
}

/** What the variant's page shows in place of the gravest effect on the first transcripts. */
export interface ShownEffect extends Pick<TranscriptEffect, 'geneSymbol' | 'hgncId' | 'effectTypes'> {
  /** Only one that was asked for. */
  transcript?: string;
}

interface Subject {
  /** In hg38. */
  variant: GenomicVariant;
  sequence?: ReferenceSequence;
  clinvar: ClinvarMatch;
  /** On a built-in transcript. */
  effect?: TranscriptEffect;
  shown: ShownEffect;
}

interface Check {
  rule: string;
  question: string;
  evidence(subject: Subject): Promise<Evidence>;
}

/**
 * Keeps the question beside what was found, so that the diagrams explain the same run that gave
 * the points.
 */
export interface Decision extends Check {
  found: Evidence;
}

/**
 * The order here is that of the decisions, and so of the sentences in the summary and of the
 * branches in the diagrams. A rule that the chosen tree lacks is not run.
 */
const CHECKS: readonly Check[] = [
  {
    rule: 'PVS1',
    question: 'Does it destroy a gene whose loss causes disease?',
    async evidence({ effect = {}, shown, ...subject }) {
      // Without an effect, or without a built-in transcript of that name, `transcript` stays
      // undefined and fails the comparison below, just as one on another chromosome does.
      const { transcript } = (await transcriptNamed(effect.transcript ?? '')) ?? {};
      // In the pseudoautosomal regions an id means the transcript on X.
      const isThere = transcript?.chr === chromosomeKey(subject.variant.chr);
      if (!isThere) {
        const text = shown.transcript && `PVS1 is not judged on ${shown.transcript}: its exons are not built in.`;
        // The later `text` decides about the summary. If a transcript was asked for, the same
        // sentence stands in the summary and in the steps; otherwise the summary stays silent and
        // the general sentence is left to the steps.
        return { ...unevaluated(text ?? 'No built-in transcript tells of it.'), text };
      }
      // The two lists of effects stay apart: the modelled one decides about the damage, while the
      // shown one decides whether a missing sequence is worth a word.
      return lossBy({ ...subject, transcript, effectTypes: effect.effectTypes ?? [], shownTypes: shown.effectTypes });
    },
  },
  {
    rule: 'PP5',
    question: 'Is exactly this variant in the built-in list of pathogenic ClinVar variants?',
    // An exact entry goes before a possible one. Only the exact one gets a level: for a possible
    // one `known && 'SUPPORTING'` is undefined, so the summary tells of it but it gives no points.
    async evidence({ clinvar: { known, possible } }) {
      const entry = known ?? possible;
      if (!entry) return unevaluated();
      const found = `ClinVar ${entry.clinvarId}: ${entry.classification}, ${entry.reviewStatus}.`;
      const text = known ? found : `May be the same change as ${variantText(entry)}. ${found}`;
      return { level: known && 'SUPPORTING', text, steps: async () => [text] };
    },
  },
];

/**
 * Identifier and version must match in the same entry. Otherwise the 400 lists each pair there is,
 * so the caller can choose again.
 */
export function findTree({ tree = DEFAULT_ACMG_TREE, version = DEFAULT_ACMG_VERSION }: TreeChoice): ClassificationTree {
  const known = CLASSIFICATION_TREES.find((one) => one.treeId === tree && one.version === version);
  if (known) return known;
  const choices = CLASSIFICATION_TREES.map((one) => `${one.treeId} ${one.version}`).join(', ');
  throw new HttpError(400, `There is no such classification tree and version. Choose one of: ${choices}.`);
}

export function checksOf({ criteria }: ClassificationTree): Check[] {
  return CHECKS.filter(({ rule }) => criteria.some(({ id }) => id === rule));
}

/**
 * What one evaluation found, before it is scored. `effect` is absent if the variant has no place
 * in hg38 or no modelled effect fits what was asked for.
 */
export interface Decided {
  tree: ClassificationTree;
  decisions: Decision[];
  clinvar: ClinvarMatch;
  effect?: TranscriptEffect;
}

/** Of a variant in hg38; of one without a place there nothing can be evaluated. Refuses an unknown tree or version with 400. */
export async function decide(
  variant: GenomicVariant | undefined,
  sequence: ReferenceSequence | undefined,
  choice: TreeChoice = {},
  shown: ShownEffect = {},
): Promise<Decided> {
  // Comes before the test for a variant, so a wrong tree or version is refused even where nothing
  // could be evaluated.
  const tree = findTree(choice);
  if (!variant) return { tree, decisions: [], clinvar: {} };
  // ClinVar is asked first because the modelling of the effect takes its exact entry as context.
  // Both checks then read this same match.
  const clinvar = await findInClinvar(variant, sequence);
  const effect = await effectOf(variant, { clinvar: clinvar.known, sequence }, shown);
  const subject = { variant, sequence, clinvar, effect, shown };
  // The checks run side by side, so none may rely on the result of another. Their order is kept,
  // and if one of them fails, the whole call fails.
  const decisions = await Promise.all(
    checksOf(tree).map(async (check) => ({ ...check, found: await check.evidence(subject) })),
  );
  return { tree, decisions, clinvar, effect };
}

/** Of the gene models. */
export async function effectOf(
  variant: GenomicVariant,
  context: ModelContext,
  { geneSymbol, hgncId, transcript }: ShownEffect,
): Promise<TranscriptEffect | undefined> {
  const asked = transcript && (await transcriptNamed(transcript))?.transcript.name;
  // Another one must not stand in for a transcript that is only known to a file.
  if (transcript && !asked) return undefined;
  const effects = await modelEffects(variant, { ...context, transcript: asked });
  // With no gene to look for, the first effect stands. With one, an effect on a different gene is
  // not passed off as its own: if neither symbol, identifier nor alias fits, the result is
  // undefined.
  if (!geneSymbol) return effects[0];
  // The identifier counts only if one was given. Otherwise an effect without one would match, as
  // undefined equals undefined.
  const shown = effects.find((one) => one.geneSymbol === geneSymbol || (hgncId && one.hgncId === hgncId));
  if (shown) return shown;
  // An older file has an older name, such as MLL2 for KMT2D.
  const renamed = (await genesByAlias(geneSymbol)).map(({ symbol }) => symbol);
  return effects.find((one) => one.geneSymbol && renamed.includes(one.geneSymbol));
}

export async function classifyVariant(...question: Parameters<typeof decide>): Promise<VariantClassification> {
  return classificationOf(await decide(...question));
}

/**
 * Scores the whole tree and not just the checks that ran. A criterion without a level is passed on
 * as NOT_EVALUATED with its default level, so nothing here is marked as refuted.
 */
export function classificationOf({ tree, decisions, effect }: Decided): VariantClassification {
  // Holds the met criteria alone. If PVS1 has the level STRONG and PP5 none, the map has one
  // entry, and in a tree of 28 criteria the label says "1 of 28 criteria evaluated".
  const levels = new Map(decisions.flatMap(({ rule, found: { level } }) => (level ? [[rule, level]] : [])));
  const { criteria, points, verdict, score } = scored(
    tree.criteria.map(({ id, defaultLevel }): CriterionAssessment => {
      const level = levels.get(id);
      return { rule: id, level: level ?? defaultLevel, type: level ? 'PASS' : 'NOT_EVALUATED' };
    }),
  );
  return {
    verdict,
    points,
    score,
    summary: [
      levels.size === 0 && 'No criterion could be evaluated automatically.',
      ...decisions.map(({ found }) => found.text),
      levels.size > 0 && "The variant's frequency in the population was not weighed.",
    ]
      .filter(Boolean)
      .join(' '),
    details: criteria,
    classification: [...levels].map(([rule, level]) => codeOf(rule, level)),
    classificationLabel: `${tree.guideline}, ${levels.size} of ${criteria.length} criteria evaluated`,
    classificationTree: tree.treeId,
    classificationVersion: tree.version,
    transcriptDetails: effect ? detailsOf(effect) : {},
  };
}

/** With its strength, unless that is the criterion's usual one. */
export function codeOf(rule: string, level: AcmgStrength): string {
  // PVS1 at VERY_STRONG stays "PVS1", and at MODERATE it becomes "PVS1_MODERATE". A rule that
  // `findByRule` does not know gets the suffix at any strength.
  return findByRule(rule)?.level === level ? rule : `${rule}_${level}`;
}

export function detailsOf(effect: TranscriptEffect): ClassifiedTranscript {
  const { geneSymbol, hgncId, transcript, hgvsCoding, hgvsProtein, effectTypes } = effect;
  return { geneName: geneSymbol, hgncId, transcript, hgvsCoding, hgvsProtein, effectTypes };
}
