import type { HpoTerm } from '#shared/phenotype-terms';

export interface HpoTreeNode {
  term: HpoTerm;
  children: HpoTreeNode[];
  isExpanded: boolean;
  isLoading: boolean;
  /** The term whose place the tree shows. */
  isTarget: boolean;
}

/** Every path from the roots down to the target: a term with two parents stands under both. */
export function buildGraphTree(target: HpoTerm, ancestors: readonly HpoTerm[]): HpoTreeNode[] {
  const byId = new Map([...ancestors, target].map((term) => [term.id, term]));
  const terms = [...byId.values()];

  function nodeOf(term: HpoTerm, above: number[]): HpoTreeNode {
    const path = [...above, term.id];
    // The ontology is the user's own file, in which a term may descend from itself.
    const below = terms.filter(({ id, parentIds }) => parentIds?.includes(term.id) && !path.includes(id));
    const isTarget = term.id === target.id;
    const children = below.map((child) => nodeOf(child, path));
    return { term, children, isExpanded: !isTarget, isLoading: false, isTarget };
  }

  return terms.filter(({ parentIds }) => !parentIds?.some((id) => byId.has(id))).map((root) => nodeOf(root, []));
}
