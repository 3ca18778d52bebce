/**
 * Holds the example searches offered on the landing page, each with the kind of page that it
 * belongs to. Two small helpers wrap plain texts into examples, and the table groups these into
 * lines with an optional lead, note and tag.
 */
export interface Example {
  text: string;
  page: 'variant' | 'gene' | 'cnv';
}

/**
 * One line can hold several examples that share its lead, note and tag.
 */
export interface ExampleLine {
  lead?: string;
  examples: Example[];
  note?: string;
  /** What to expect of it. All but "experimental" tell why the example is not found here. */
  tag?: 'experimental' | 'not in this installation' | 'needs hg38.fa' | 'needs an annotated VCF';
}

/**
 * The declared return type keeps the page as the literal 'variant'; without it the page would
 * widen to string and no longer fit Example.
 */
const variants = (...texts: string[]) => texts.map((text): Example => ({ text, page: 'variant' }));
const cnv = (text: string): Example[] => [{ text, page: 'cnv' }];

/**
 * Shown in this order. The pairs under deletions and insertions are two spellings of one change:
 * AG to A at 28695868 removes the G at 28695869.
 */
export const EXAMPLE_LINES: ExampleLine[] = [
  { examples: variants('chr6:160585140-T>G') },
  { examples: variants('22 28695868 AG A') },
  { examples: variants('7-69599651-A-G') },
  {
    examples: variants('chrX:153803771:1:A'),
    note: '(SPDI variant description, 0 based position)',
    tag: 'needs hg38.fa',
  },
  { examples: variants('rs1228544607'), note: '(dbSNP id)', tag: 'needs an annotated VCF' },
  { examples: variants('ENST00000679957.1:c.803C>T'), tag: 'needs an annotated VCF' },
  { examples: variants('NM_018136.4:c.567_569del'), tag: 'needs hg38.fa' },
  { examples: variants('NM_000277.2(PAH):c.169G>A (p.Glu57Lys)') },
  { examples: variants('AGT Met259Thr'), tag: 'needs an annotated VCF' },
  { examples: variants('AGT M259T'), tag: 'needs an annotated VCF' },
  { examples: variants('1:11796321-G>A') },
  { examples: variants('CA123062477'), note: '(ClinGen Allele Registry id)', tag: 'not in this installation' },
  { examples: variants('m.13513G>A') },
  { examples: [{ text: 'AUTS2', page: 'gene' }] },
  { lead: 'Deletions:', examples: variants('22-28695868-AG-A', '22-28695869-G-') },
  { lead: 'Insertions:', examples: variants('22-28695868-A-AG', '22-28695869--G') },
  { lead: 'CNV: big deletions:', examples: cnv('DEL chr7:72,846,244-74,187,855'), tag: 'experimental' },
  { lead: 'CNV: big duplications:', examples: cnv('DUP chr7:72,846,244-74,187,855'), tag: 'experimental' },
];
