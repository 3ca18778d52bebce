/*
 * Makes three gene lists for a mockup and holds the rules for changing them. The lists are built
 * afresh on each call, one from fixed genes and two from a numbered pattern, with dates that count
 * from the given time. The functions that add a gene or store a list work on plain arrays: they
 * return a new array on success and a message for the user on refusal, so a caller tells the two
 * apart by checking for a string.
 */
import type { GeneEntry } from '../../../genes-and-lists/genes-lists/gene-entries-table';

/** A gene's id is its HGNC ID, which a list holds once. */
export interface MockGeneListEntry extends GeneEntry {
  hgncId: string;
  addedBy: string;
}

export interface MockGeneList {
  id: string;
  namespace: string;
  name: string;
  comment: string;
  entries: readonly MockGeneListEntry[];
}

export const NAMESPACES = ['acmg', 'lab', 'research', 'clinical'];
export const CURRENT_USER = 'Maren Holt';

const AGE_DAYS = 15;
/**
 * This is 2.4 hours, so ten genes fall on a day and 150 fill the 15 days before now. From index
 * 150 on, the date is capped at now.
 */
const MS_BETWEEN_GENES = 8_640_000;
const SHORT_COMMENT = 'Actionable variant known. Discussed in recent tumor board meeting.';
const LONG_COMMENT =
  'Literature on penetrance in paediatric populations is still being reviewed. Revisit this gene once the working group has published its consensus on the age of onset.';

const ACMG_GENES = [
  [
    'BRCA1',
    'HGNC:1100',
    'Hereditary breast and ovarian cancer. Carries high weight in every hereditary cancer screening.',
  ],
  ['BRCA2', 'HGNC:1101', 'Hereditary breast and ovarian cancer.'],
  ['APC', 'HGNC:583', 'Familial adenomatous polyposis.'],
  ['MYH11', 'HGNC:7570', 'Familial thoracic aortic aneurysm.'],
  ['LDLR', 'HGNC:6547', 'Familial hypercholesterolemia. Check the variant database for updates before reporting.'],
] as const;

/**
 * The lists get random ids, so an id from one call matches nothing in the next. Lists that are to
 * be compared or stored must come from the same call.
 */
export function generateMockData(now = new Date()): MockGeneList[] {
  // Copied because setDate changes the date in place, and the caller's date is still needed as the
  // upper limit.
  const base = new Date(now);
  base.setDate(base.getDate() - AGE_DAYS);

  const generated = (prefix: string, length: number) =>
    Array.from({ length }, (_, index): MockGeneListEntry => {
      // Numbering starts anew for each list, so CARD1 and BKG1 both have HGNC:10000. A gene's id
      // is unique within its list, not across lists.
      const hgncId = `HGNC:${10_000 + index}`;
      return {
        id: hgncId,
        symbol: `${prefix}${index + 1}`,
        hgncId,
        comment: index % 5 === 0 ? SHORT_COMMENT : index % 8 === 0 ? LONG_COMMENT : undefined,
        addedBy: index % 3 === 0 ? 'System Automation' : 'Dr. Ines Valdivia',
        // Nothing was added in the future, however long the list.
        createdDate: new Date(Math.min(base.getTime() + index * MS_BETWEEN_GENES, now.getTime())).toISOString(),
      };
    });

  return [
    {
      id: crypto.randomUUID(),
      namespace: 'acmg',
      name: 'sfv32',
      comment: 'ACMG Secondary Findings v3.2 list consisting of 81 actionable genes.',
      entries: ACMG_GENES.map(([symbol, hgncId, comment]) => ({
        id: hgncId,
        symbol,
        hgncId,
        comment,
        addedBy: 'Curator Group',
        createdDate: base.toISOString(),
      })),
    },
    {
      id: crypto.randomUUID(),
      namespace: 'lab',
      name: 'cardiopanel',
      comment: 'Cardiovascular screening panel covering arrhythmias and cardiomyopathies.',
      entries: generated('CARD', 150),
    },
    {
      id: crypto.randomUUID(),
      namespace: 'research',
      name: 'exomebackground',
      comment: 'Background set of commonly modified genes of the local cohort. Used to filter artefacts.',
      entries: generated('BKG', 2500),
    },
  ];
}

/** The draft with the gene at its top, or why it was not added. */
export function withGene(
  draft: readonly MockGeneListEntry[],
  typed: { symbol: string; hgncId: string; comment: string },
): readonly MockGeneListEntry[] | string {
  // Normalised before the comparison, so that " hgnc:1100 " is recognised as the HGNC:1100 already
  // held. The stored ID has the same form, which keeps later comparisons exact.
  const hgncId = typed.hgncId.trim().toUpperCase();
  if (draft.some((gene) => gene.hgncId === hgncId)) return `Gene with HGNC ID ${hgncId} is already in the list.`;
  const added = {
    id: hgncId,
    symbol: typed.symbol.trim().toUpperCase(),
    hgncId,
    comment: typed.comment.trim() || undefined,
    addedBy: CURRENT_USER,
    createdDate: new Date().toISOString(),
  };
  return [added, ...draft];
}

/** All lists with this one in its place, a new one at the top, or why it was not stored. */
export function withList(lists: readonly MockGeneList[], saved: MockGeneList): readonly MockGeneList[] | string {
  const { id, namespace, name } = saved;
  // The list's own id is left out, or saving it again under its unchanged name would be refused.
  // Namespace and name must both match, so two namespaces may use the same name.
  if (lists.some((other) => other.id !== id && other.namespace === namespace && other.name === name)) {
    return `A list with namespace "${namespace}" and name "${name}" already exists.`;
  }
  const position = lists.findIndex((list) => list.id === id);
  // Both branches copy: the array passed in is not changed, and a replaced list keeps its index.
  return position < 0 ? [saved, ...lists] : lists.with(position, saved);
}
