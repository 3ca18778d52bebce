// The service's own classification. It evaluates only what the installed data can answer, and says how little that is.
import {
  DEFAULT_ACMG_TREE,
  DEFAULT_ACMG_VERSION,
  scored,
  type ClassifiedTranscript,
  type CriterionAssessment,
  type VariantClassification,
} from '#shared/acmg';
import { CLASSIFICATION_TREES, type ClassificationTree } from '#shared/acmg-trees';
import { chromosomeKey } from '#shared/chromosome-key';
import type { GenomicVariant } from '#shared/genome-records';
import { clinvarEntryOf } from '../genes/clinvar.ts';
import { genesIn } from '../genes/genes.ts';
import { transcriptsIn } from '../genes/transcripts.ts';
import { HttpError } from '../http/http-error.ts';

export interface TreeChoice {
  tree?: string;
  version?: string;
}

/** A yes meets the criterion at its default strength. A no leaves it unevaluated: the data are too few to refute it. */
export interface Check {
  rule: string;
  question: string;
  /** For a yes, the evidence in one sentence. */
  evidence(variant: GenomicVariant): Promise<string | undefined>;
}

export interface Decision extends Check {
  found?: string;
}

const CHECKS: readonly Check[] = [
  {
    rule: 'PP5',
    question: 'Is exactly this variant in the built-in list of pathogenic ClinVar variants?',
    async evidence(variant) {
      const entry = await clinvarEntryOf(variant);
      return entry && `ClinVar ${entry.clinvarId}: ${entry.classification}, ${entry.reviewStatus}.`;
    },
  },
];

export function findTree({ tree = DEFAULT_ACMG_TREE, version = DEFAULT_ACMG_VERSION }: TreeChoice): ClassificationTree {
  const known = CLASSIFICATION_TREES.find((one) => one.treeId === tree && one.version === version);
  if (known) return known;
  const choices = CLASSIFICATION_TREES.map((one) => `${one.treeId} ${one.version}`).join(', ');
  throw new HttpError(400, `There is no such classification tree and version. Choose one of: ${choices}.`);
}

export function checksOf({ criteria }: ClassificationTree): Check[] {
  return CHECKS.filter(({ rule }) => criteria.some(({ id }) => id === rule));
}

export function decide(variant: GenomicVariant, tree: ClassificationTree): Promise<Decision[]> {
  return Promise.all(checksOf(tree).map(async (check) => ({ ...check, found: await check.evidence(variant) })));
}

/** Of a variant in hg38; of one without a place there nothing can be evaluated. Refuses an unknown tree or version with 400. */
export async function classifyVariant(
  variant: GenomicVariant | undefined,
  choice: TreeChoice = {},
): Promise<VariantClassification> {
  const tree = findTree(choice);
  const met = variant ? (await decide(variant, tree)).filter(({ found }) => found) : [];
  const { criteria, points, verdict, score } = scored(
    tree.criteria.map(({ id, defaultLevel }): CriterionAssessment => {
      return { rule: id, level: defaultLevel, type: met.some(({ rule }) => rule === id) ? 'PASS' : 'NOT_EVALUATED' };
    }),
  );
  return {
    verdict,
    points,
    score,
    summary: met.map(({ found }) => found).join(' ') || 'No criterion could be evaluated automatically.',
    details: criteria,
    classification: met.map(({ rule }) => rule),
    classificationLabel: `${tree.guideline} ${tree.version}, ${met.length} of ${criteria.length} criteria evaluated`,
    classificationTree: tree.treeId,
    classificationVersion: tree.version,
    transcriptDetails: variant ? await geneOf(variant) : {},
  };
}

/** Where genes overlap: the one that ClinVar names, else one with an exon there, else one with a transcript. */
async function geneOf(variant: GenomicVariant): Promise<ClassifiedTranscript> {
  const { pos, ref } = variant;
  const range = { chr: chromosomeKey(variant.chr), start: pos, end: pos + Math.max(ref.length - 1, 0) };
  const [entry, genes, transcripts] = await Promise.all([
    clinvarEntryOf(variant),
    genesIn(range),
    transcriptsIn(range),
  ]);
  const inExon = transcripts.find(({ exons }) => exons.some(({ start, end }) => start <= range.end && end >= pos));
  const gene = genes.find(({ symbol }) => symbol === entry?.geneSymbol) ?? (inExon ?? transcripts[0])?.gene ?? genes[0];
  return { geneName: gene?.symbol ?? entry?.geneSymbol, hgncId: gene?.hgncId };
}
