/**
 * Makes random variants for a mock table and maps a significance to its CSS classes. Each of the
 * fifty rows is drawn from the short lists and number ranges below, and may get the shared
 * evidence and one to three notes. A second call gives other values, so a caller that needs stable
 * rows must keep the result. The class lookup works on the significance text alone.
 */
export interface OverlayMockEvidence {
  source: string;
  status: string;
  description: string;
  link: string;
}

export interface OverlayMockNote {
  id: string;
  author: string;
  avatarInitials: string;
  timestamp: string;
  text: string;
  sampleId: string;
  isCurrentSample: boolean;
}

export interface OverlayMockVariant {
  id: string;
  gene: string;
  transcript: string;
  nucleotideChange: string;
  proteinChange: string;
  type: string;
  depth: number;
  quality: number;
  alleleFrequency: number;
  clinicalSignificance: string;
  evidences: readonly OverlayMockEvidence[];
  notes: readonly OverlayMockNote[];
}

const GENES = ['BRCA1', 'BRCA2', 'TP53', 'EGFR', 'PTEN', 'APC', 'KRAS', 'BRAF'] as const;
const TYPES = ['SNV', 'Insertion', 'Deletion', 'Frameshift'] as const;
const SIGNIFICANCES = ['Pathogenic', 'Likely Pathogenic', 'Uncertain Significance', 'Benign', 'Likely Benign'] as const;

/**
 * One object shared by the rows that have evidence, so changing it in one row would change it in
 * the others.
 */
const CLINVAR: OverlayMockEvidence = {
  source: 'ClinVar',
  status: 'Reviewed',
  description: 'Several submitters provided assertion criteria and agree on the classification.',
  link: 'true',
};

/** A whole number from `least` up to, not including, `end`. */
const between = (least: number, end: number) => least + Math.floor(Math.random() * (end - least));
/**
 * The index stays within the list, 0 to 7 for the eight genes. The tuple type refuses an empty
 * list, so the fallback is an item too.
 */
const oneOf = <Item>(items: readonly [Item, ...Item[]]): Item => items[between(0, items.length)] ?? items[0];

/**
 * The record number keeps note ids apart between rows: record 3 has `n1-3`, `n2-3` and so on.
 */
function notesOf(record: number): OverlayMockNote[] {
  const notes = [
    {
      id: `n1-${record}`,
      author: 'Dr. Hanna Lindqvist',
      avatarInitials: 'HL',
      timestamp: '2 days ago',
      text: 'The variant is well covered and present on both strands in this sample. Segregation in the parents should be checked before it is reported.',
      sampleId: 'SAMP-8821',
      isCurrentSample: true,
    },
    {
      id: `n2-${record}`,
      author: 'Bioinformatics Pipeline',
      avatarInitials: 'BP',
      timestamp: '5 months ago',
      text: 'Historical note: seen in an earlier cohort study, without a phenotype that fits the gene.',
      sampleId: `SAMP-${between(1000, 10_000)}`,
      isCurrentSample: false,
    },
    {
      id: `n3-${record}`,
      author: 'Tomas Okafor',
      avatarInitials: 'TO',
      timestamp: '1 year ago',
      text: 'Initial classification was VUS, pending further family member screening.',
      sampleId: `SAMP-${between(1000, 10_000)}`,
      isCurrentSample: false,
    },
  ];
  // The upper end is excluded, so one to three notes remain. Cutting from the end always keeps the
  // first, the one of the current sample.
  return notes.slice(0, between(1, 4));
}

export function generateMockData(): OverlayMockVariant[] {
  // Positions run from 101500 for the first row to 175000 for the last in steps of 1500, so ids
  // differ even when two rows draw the same chromosome.
  return Array.from({ length: 50 }, (_, index) => ({
    id: `chr${between(1, 23)}:g.${100_000 + 1500 * (index + 1)}A>T`,
    gene: oneOf(GENES),
    transcript: `NM_00${between(0, 9999)}.3`,
    nucleotideChange: `c.${between(0, 1000)}A>T`,
    proteinChange: `p.Lys${between(0, 300)}Asn`,
    type: oneOf(TYPES),
    depth: between(20, 520),
    quality: between(1, 100),
    alleleFrequency: Math.random() * 0.5,
    clinicalSignificance: oneOf(SIGNIFICANCES),
    evidences: Math.random() < 0.7 ? [CLINVAR] : [],
    notes: Math.random() < 0.6 ? notesOf(index + 1) : [],
  }));
}

/**
 * Keys must be in lower case, because the lookup lowers the text first. A text without an entry
 * gets the muted class.
 */
const BADGES = new Map([
  ['pathogenic', 'text-pathogenic'],
  ['likely pathogenic', 'text-likely-pathogenic'],
  ['benign', 'text-benign'],
  ['uncertain significance', 'border border-line-strong bg-base-200 text-muted'],
]);

export function getSignificanceBadgeClass(significance: string): string {
  return BADGES.get(significance.toLowerCase()) ?? 'text-muted';
}
