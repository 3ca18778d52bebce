// Shows how the service classifies, from the very checks that it runs.
import type { ClassificationTree } from '#shared/acmg-trees';
import type { DiagramEntry } from '#shared/api/acmg';
import type { GenomicVariant } from '#shared/genome-records';
import { variantText } from '#shared/variant-text';
import type { ReferenceSequence } from '../genes/browser-data/reference-sequence.ts';
import { checksOf, classificationOf, codeOf, decide, findTree, type TreeChoice } from './classify-variant.ts';

/**
 * In characters, so that a long deletion does not swell the first box. A text of 60 stays whole;
 * of one with 61 the first 60 are kept and an ellipsis follows.
 */
const LONGEST_VARIANT_TEXT = 60;

/** Only a quotation mark could end the label. */
const node = (id: string, label: string) => `${id}["${label.replaceAll('"', "'")}"]`;

const flowchart = (lines: string[]) => ['flowchart LR', ...lines].join('\n  ');

/**
 * Counts criteria that have no check, whatever the variant: in a tree of 28 with two checks it
 * says 26. A criterion whose check ran without success is not among them.
 */
function uncheckedStep(tree: ClassificationTree): string {
  const number = tree.criteria.length - checksOf(tree).length;
  return `${number} criteria are not evaluated: the data for them are not part of this installation`;
}

/**
 * Needs no variant, as it draws the questions and not the answers. A "no" leads to "not evaluated"
 * and still on to the total, since a check that finds nothing does not refute its criterion.
 */
export function decisionTree(choice: TreeChoice): DiagramEntry[] {
  const tree = findTree(choice);
  // The first line of each branch declares the node under the rule's name, and the other two refer
  // to it by that name alone.
  const branches = checksOf(tree).flatMap(({ rule, question }) => [
    `variant --> ${node(rule, question)}`,
    `${rule} -->|yes| ${node(`${rule}_yes`, `${rule} is met`)} --> total`,
    `${rule} -->|no| ${node(`${rule}_no`, `${rule} is not evaluated`)} --> total`,
  ]);
  const diagram = flowchart([
    node('variant', 'Variant'),
    node('total', 'The points of the met criteria give the verdict'),
    ...branches,
    `variant --> ${node('unchecked', uncheckedStep(tree))} --> total`,
  ]);
  return [{ title: `Decision tree of ${tree.guideline}`, diagram }];
}

/**
 * Unlike `decide`, the diagrams need a variant, because its text is their first box.
 */
type Question = [variant: GenomicVariant, sequence: ReferenceSequence | undefined, choice: TreeChoice];

/**
 * Goes through `decide` and `classificationOf` like the classification itself, so path and verdict
 * cannot drift apart. This is also where the steps, which the classification leaves alone, are
 * worked out.
 */
async function explain(...[variant, sequence, choice]: Question) {
  const decided = await decide(variant, sequence, choice);
  const { points, verdict, classificationLabel } = classificationOf(decided);
  const text = variantText(variant);
  // Starts the work on the steps of each check at once; the promises are awaited together below
  // and keep the order of the decisions.
  const criteria = decided.decisions.map(async ({ rule, question, found }) => ({
    rule,
    question,
    steps: await found.steps(),
    answer: found.level ? `Yes, ${codeOf(rule, found.level)} is met.` : `No, ${rule} is not evaluated.`,
  }));
  return {
    tree: decided.tree,
    named: text.length > LONGEST_VARIANT_TEXT ? `${text.slice(0, LONGEST_VARIANT_TEXT)}…` : text,
    criteria: await Promise.all(criteria),
    unchecked: uncheckedStep(decided.tree),
    total: `Points: ${points}. Verdict: ${verdict} (${classificationLabel})`,
  };
}

/** From the variant to the verdict. */
export async function decisionSteps(...asked: Question): Promise<string[]> {
  const { named, criteria, unchecked, total } = await explain(...asked);
  return [named, ...criteria.flatMap(({ question, steps, answer }) => [question, ...steps, answer]), unchecked, total];
}

export async function decisionPath(...asked: Question): Promise<DiagramEntry[]> {
  const { tree, named, criteria, unchecked, total } = await explain(...asked);
  const branches = criteria.map(({ rule, question, steps, answer }) => {
    // A check without steps gets no box of its own. PP5 without a ClinVar entry goes straight from
    // the question to the answer.
    const found = steps.length > 0 ? [node(`${rule}_found`, steps.join('<br><br>'))] : [];
    // "variant" and "total" are bare names here, as their labels are declared once at the head of
    // the diagram.
    return ['variant', node(rule, question), ...found, node(`${rule}_answer`, answer), 'total'].join(' --> ');
  });
  const diagram = flowchart([
    node('variant', named),
    node('total', total),
    ...branches,
    `variant --> ${node('unchecked', unchecked)} --> total`,
  ]);
  return [{ title: `Decision path by ${tree.guideline}`, diagram }];
}
