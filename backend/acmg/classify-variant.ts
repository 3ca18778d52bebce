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
import { variantText } from '#shared/variant-text';
import type { ReferenceSequence } from '../genes/browser-data/reference-sequence.ts';
import { findInClinvar } from '../genes/clinvar.ts';
import { genesIn } from '../genes/genes.ts';
import { mainTranscriptsIn } from '../genes/transcripts.ts';
import { HttpError } from '../http/http-error.ts';

export interface TreeChoice {
  tree?: string;
  version?: string;
}

export interface Evidence {
  /** It meets the criterion at its default strength. Without it nothing is evaluated: the data are too few to refute it. */
  isMet: boolean;
  /** In one sentence. */
  text: string;
}

export interface Check {
  rule: string;
  question: string;
  evidence(variant: GenomicVariant, sequence: ReferenceSequence | undefined): Promise<Evidence | undefined>;
}

export interface Decision extends Check {
  found?: Evidence;
}

const CHECKS: readonly Check[] = [
  {
    rule: 'PP5',
    question: 'Is exactly this variant in the built-in list of pathogenic ClinVar variants?',
    async evidence(variant, sequence) {
      const { known, possible } = await findInClinvar(variant, sequence);
      const entry = known ?? possible;
      if (!entry) return undefined;
      const text = `ClinVar ${entry.clinvarId}: ${entry.classification}, ${entry.reviewStatus}.`;
      return { isMet: !!known, text: known ? text : `May be the same change as ${variantText(entry)}. ${text}` };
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

export function decide(
  variant: GenomicVariant,
  tree: ClassificationTree,
  sequence: ReferenceSequence | undefined,
): Promise<Decision[]> {
  return Promise.all(
    checksOf(tree).map(async (check) => ({ ...check, found: await check.evidence(variant, sequence) })),
  );
}

/** Of a variant in hg38; of one without a place there nothing can be evaluated. Refuses an unknown tree or version with 400. */
export async function classifyVariant(
  variant: GenomicVariant | undefined,
  sequence: ReferenceSequence | undefined,
  choice: TreeChoice = {},
): Promise<VariantClassification> {
  const tree = findTree(choice);
  const decisions = variant ? await decide(variant, tree, sequence) : [];
  const met = decisions.filter(({ found }) => found?.isMet);
  const { criteria, points, verdict, score } = scored(
    tree.criteria.map(({ id, defaultLevel }): CriterionAssessment => {
      return { rule: id, level: defaultLevel, type: met.some(({ rule }) => rule === id) ? 'PASS' : 'NOT_EVALUATED' };
    }),
  );
  return {
    verdict,
    points,
    score,
    summary: [
      met.length === 0 && 'No criterion could be evaluated automatically.',
      ...decisions.map(({ found }) => found?.text),
    ]
      .filter(Boolean)
      .join(' '),
    details: criteria,
    classification: met.map(({ rule }) => rule),
    classificationLabel: `${tree.guideline} ${tree.version}, ${met.length} of ${criteria.length} criteria evaluated`,
    classificationTree: tree.treeId,
    classificationVersion: tree.version,
    transcriptDetails: variant ? await geneOf(variant, sequence) : {},
  };
}

/** Where genes overlap: the one that ClinVar names, else one that codes for a protein, best with an exon there. */
async function geneOf(variant: GenomicVariant, sequence: ReferenceSequence | undefined): Promise<ClassifiedTranscript> {
  const { pos, ref } = variant;
  const range = { chr: chromosomeKey(variant.chr), start: pos, end: pos + Math.max(ref.length - 1, 0) };
  const [{ known: entry }, genes, transcripts] = await Promise.all([
    findInClinvar(variant, sequence),
    genesIn(range),
    mainTranscriptsIn(range),
  ]);
  const coding = transcripts.filter((transcript) => transcript.coding);
  const inExon = coding.find(({ exons }) => exons.some(({ start, end }) => start <= range.end && end >= pos));
  const transcript = inExon ?? coding[0] ?? transcripts[0];
  const gene = genes.find(({ symbol }) => symbol === entry?.geneSymbol) ?? transcript?.gene ?? genes[0];
  return { geneName: gene?.symbol ?? entry?.geneSymbol, hgncId: gene?.hgncId };
}
