// The rules of the gene pages, over plain records.
import { clamp } from '#shared/clamp';
import type {
  ClinvarGeneSummary,
  ClinvarGeneVariant,
  GeneSearchResult,
  GeneTranscript,
  SignificanceCounts,
} from '#shared/gene-page';
import type { PhenotypeTerm, TermGeneMapping } from '#shared/phenotype-terms';

// Numbers

/** Four decimals, or as many as three significant digits need. */
export function formatAf(value: number | null | undefined): string {
  if (value == null) return '-';
  if (value === 0) return '0';
  const decimals = value >= 0.001 ? 4 : clamp(2 - Math.floor(Math.log10(value)), 4, 100);
  return value.toFixed(decimals).replace(/\.?0+$/, '');
}

export function formatSignificant(value: number | null | undefined, digits = 3): string {
  return value?.toPrecision(digits) ?? '';
}

// A gene in few words

/** MANE Select first, then RefSeq's curated coding transcripts, and otherwise by name. */
export function sortTranscripts(transcripts: readonly GeneTranscript[]): GeneTranscript[] {
  const rank = ({ id, maneSelect }: GeneTranscript) => (maneSelect ? 0 : 2) + (id.startsWith('NM_') ? 0 : 1);
  return transcripts.toSorted((a, b) => rank(a) - rank(b) || a.id.localeCompare(b.id));
}

/** None when nothing is counted. */
export function clinvarGroupedCount(summary: ClinvarGeneSummary = {}) {
  const { synonymous, missense, nonsense, startLoss, frameshift, splice } = summary;
  const total = (member: keyof SignificanceCounts) =>
    [synonymous, missense, nonsense, startLoss, frameshift, splice].reduce(
      (sum, counts) => sum + (counts?.[member] ?? 0),
      0,
    );
  const grouped = { pathogenic: total('p') + total('lp'), uncertain: total('u'), benign: total('lb') + total('b') };
  return Object.values(grouped).some(Boolean) ? grouped : undefined;
}

/** The most often named first. Ties keep their order. */
export function phenotypesByCount(summary: ClinvarGeneSummary | undefined) {
  return (summary?.phenotypes ?? []).toSorted((a, b) => b.count - a.count);
}

const ESTABLISHED = ['DEFINITIVE', 'STRONG', 'SUPPORTIVE'];

/** What curators say goes before what is most often submitted to ClinVar. */
export function clinvarTopPhenotype({ gene, genCcData }: Partial<GeneSearchResult> = {}): string | undefined {
  const curated = ESTABLISHED.map(
    (code) => genCcData?.entries?.find(({ classificationTitle }) => classificationTitle === code)?.diseaseTitle,
  );
  const submitted = phenotypesByCount(gene?.clinvarGeneSummary)
    .map(({ phenotype }) => phenotype.replaceAll('_', ' '))
    .filter((phenotype) => !/^not (provided|specified)$/i.test(phenotype));
  return [gene?.geneCgdData?.condition, ...curated, ...submitted].find(Boolean);
}

export function inheritanceModes({ gene, genCcData }: Partial<GeneSearchResult> = {}): string[] {
  const ofGenCc = (genCcData?.entries ?? []).flatMap(({ inheritanceMode: mode }) =>
    mode && mode !== 'Unknown' ? mode : [],
  );
  const ofCgd = (gene?.geneCgdData?.inheritance ?? '').split(/[/;,]/).flatMap((mode) => mode.trim() || []);
  return [...new Set([...ofGenCc, ...ofCgd])];
}

// The list of a gene's ClinVar variants

export interface ClinvarFilter {
  /** Codes in lower case. */
  significance?: readonly string[];
  phenotype?: string;
  effects?: readonly string[];
  minAf?: number | null;
  maxAf?: number | null;
}

export function effectTerms({ annotation }: ClinvarGeneVariant): string[] {
  return (annotation ?? '').split('&').flatMap((term) => term.trim() || []);
}

/** Both bounds are included, and a row without a frequency counts as 0. */
export function filterClinvarVariants(
  rows: readonly ClinvarGeneVariant[],
  { significance = [], phenotype = '', effects = [], minAf, maxAf }: ClinvarFilter = {},
): ClinvarGeneVariant[] {
  const wanted = phenotype.toLowerCase();
  return rows.filter((row) => {
    const code = row.clinicalSignificanceGuessed?.toLowerCase() ?? 'unknown';
    const frequency = typeof row.alleleFrequency === 'number' ? row.alleleFrequency : 0;
    return (
      (significance.length === 0 || significance.includes(code)) &&
      (row.clinicalDiseaseName ?? '').toLowerCase().includes(wanted) &&
      (effects.length === 0 || effectTerms(row).some((term) => effects.includes(term))) &&
      frequency >= (minAf ?? -Infinity) &&
      frequency <= (maxAf ?? Infinity)
    );
  });
}

const SORT_KEYS = {
  position: (row) => row.pos ?? 0,
  significance: (row) => row.clinicalSignificance ?? '',
  phenotype: (row) => row.clinicalDiseaseName ?? '',
  effect: (row) => row.annotation ?? '',
  af: (row) => row.alleleFrequency ?? -1,
} satisfies Record<string, (row: ClinvarGeneVariant) => string | number>;

export type ClinvarSortColumn = keyof typeof SORT_KEYS;

/** Ties keep their order in both directions. */
export function sortClinvarVariants(
  rows: readonly ClinvarGeneVariant[],
  column: ClinvarSortColumn | undefined,
  ascending = true,
): ClinvarGeneVariant[] {
  if (!column) return [...rows];
  const keyOf = SORT_KEYS[column];
  const collator = new Intl.Collator();
  return rows.toSorted((first, second) => {
    const [a, b] = [keyOf(first), keyOf(second)];
    const order = typeof a === 'number' && typeof b === 'number' ? a - b : collator.compare(`${a}`, `${b}`);
    return ascending ? order : -order;
  });
}

// Their frequencies

export interface ClinvarFrequencyBin {
  label: string;
  rangeStart: number;
  /** Not included. */
  rangeEnd: number;
  benign: number;
  vus: number;
  pathogenic: number;
}

/** Half a decade each, by their ends. */
const BINS = [
  ['< 0.00001', 0.00001],
  ['0.00001 - 0.00003', 0.00003162],
  ['0.00003 - 0.0001', 0.0001],
  ['0.0001 - 0.0003', 0.0003162],
  ['0.0003 - 0.001', 0.001],
  ['0.001 - 0.003', 0.003162],
  ['0.003 - 0.01', 0.01],
  ['0.01 - 0.03', 0.03162],
  ['0.03 - 0.1', 0.1],
  ['0.1 - 0.3', 0.3162],
  ['0.3 - 1.0', 1],
] as const;

function barOf({ clinicalSignificanceGuessed: code }: ClinvarGeneVariant) {
  if (code === 'P' || code === 'LP') return 'pathogenic';
  if (code === 'B' || code === 'LB') return 'benign';
  return code === 'US' ? 'vus' : undefined;
}

export function frequencyBins(rows: readonly ClinvarGeneVariant[]): ClinvarFrequencyBin[] {
  const bins = BINS.map(([label, rangeEnd], index): ClinvarFrequencyBin => {
    return { label, rangeStart: BINS[index - 1]?.[1] ?? 0, rangeEnd, benign: 0, vus: 0, pathogenic: 0 };
  });
  for (const row of rows) {
    const frequency = row.alleleFrequency ?? 0;
    const bin = bins.find(({ rangeStart, rangeEnd }) => rangeStart <= frequency && frequency < rangeEnd);
    if (!bin) continue;
    const bar = barOf(row);
    if (bar) bin[bar]++;
    else console.log('Unknown classification for variant:', row);
  }
  return bins;
}

/** The highest known frequency of a variant that does harm. It may be 0. */
export function thresholdFreq(rows: readonly ClinvarGeneVariant[]): number | undefined {
  const known = rows.flatMap((row) => (barOf(row) === 'pathogenic' ? (row.alleleFrequency ?? []) : []));
  return known.length > 0 ? known.reduce((a, b) => Math.max(a, b)) : undefined;
}

export function yAxisMax(bins: readonly ClinvarFrequencyBin[]): number {
  const largest = Math.max(10, ...bins.flatMap(({ benign, vus, pathogenic }) => [benign, vus, pathogenic]));
  return 10 ** Math.ceil(Math.log10(largest));
}

/** In percent of the plot. A count of 1, whose logarithm is 0, still shows. */
export function getLogHeight(count: number, axisMax: number): number {
  if (count <= 0) return 0;
  return count <= 1 ? 2 : (Math.log10(count) / Math.log10(axisMax)) * 100;
}

/** Where the logarithmic axis begins for a bin that starts at 0. */
const SMALLEST_FREQUENCY = 0.0000001;

export function thresholdPositionPercent(bins: readonly ClinvarFrequencyBin[], threshold?: number | null): number {
  if (threshold == null) return 0;
  const index = bins.findIndex(({ rangeStart, rangeEnd }) => rangeStart <= threshold && threshold <= rangeEnd);
  const bin = bins[index];
  if (!bin) return threshold > (bins.at(-1)?.rangeEnd ?? Infinity) ? 100 : 0;
  const start = Math.log10(bin.rangeStart || SMALLEST_FREQUENCY);
  const fraction = (Math.log10(threshold) - start) / (Math.log10(bin.rangeEnd) - start);
  return ((index + Math.max(0, fraction)) * 100) / bins.length;
}

// Their counts by type

const CONSEQUENCE_TERMS = new Map([
  ['missense', ['missense variant']],
  ['synonymous', ['synonymous variant']],
  ['nonsense', ['nonsense']],
  ['frameshift', ['frameshift variant']],
  ['start_loss', ['initiator codon variant']],
  ['inframe_indel', ['inframe indel', 'inframe deletion', 'inframe insertion']],
  ['non_coding', ['non coding_transcript variant', 'intron variant', '3 prime utr variant', '5 prime utr variant']],
  ['splice_variant', ['splice acceptor variant', 'splice donor variant']],
]);

const SIGNIFICANCE_TERMS = new Map([
  ['P', 'pathogenic'],
  ['LP', 'likely+pathogenic'],
  ['US', 'vus'],
  ['LB', 'likely+benign'],
  ['B', 'benign'],
]);

const REVIEW_STATUSES = [
  'criteria provided, conflicting classifications',
  'criteria provided, multiple submitters, no conflicts',
  'criteria provided, single submitter',
  'practice guideline',
  'reviewed by expert panel',
];

function generateQueryString(terms: readonly string[]): string {
  return `(${terms.map((term) => `"${term}"[molecular+consequence]`).join('+OR+')})`;
}

/** ClinVar's search for the variants of one type and class, as a path with its query. */
export function clinvar_link(gene: string | undefined, type = '', code = ''): string | undefined {
  const consequences = CONSEQUENCE_TERMS.get(type);
  const significance = SIGNIFICANCE_TERMS.get(code);
  if (!gene || !consequences || !significance) return undefined;
  const clauses = [
    `${encodeURIComponent(gene)}%5BGene+Name%5D`,
    generateQueryString(consequences),
    `((%22clinsig+${significance}%22%5BProperties%5D)`,
    `((${REVIEW_STATUSES.map((status) => `"${status}"[Review status]`).join(' OR ')})))`,
  ];
  return `/clinvar/?term=${clauses.join('+AND+')}`;
}

/** The colour, as opaque as the count's share of the largest. Only one written as "#rrggbb" takes an alpha byte. */
export function bg(count: number | null | undefined, max: number, colour: string): string {
  if (!count) return 'inherit';
  return colour.startsWith('#')
    ? colour +
        Math.round((255 * count) / max)
          .toString(16)
          .padStart(2, '0')
    : `color-mix(in srgb, ${colour} ${Math.round((100 * count) / max)}%, transparent)`;
}

// Gene panels

/** The genes that were loaded, by the id of their term. */
export type GenesByTerm = Readonly<Record<string, readonly TermGeneMapping[] | undefined>>;

export interface ConnectedGene {
  symbol: string;
  name: string;
  chromosome: string;
  hgncId?: number;
  sources: { term: PhenotypeTerm; confidence: TermGeneMapping['confidence'] }[];
}

export interface GenePanelSelection {
  geneSymbols: string[];
  /** Of those chosen genes that have one. */
  hgncIds: (string | number)[];
  otherNames?: OtherGeneName[];
}

/** A former symbol or an alias, under which a file may hold a gene. */
export interface OtherGeneName {
  name: string;
  /** The gene's chromosome, if the name stands for another gene too. */
  onlyOn?: string;
}

/** One for each symbol, sorted, with every term that brings it. */
export function connectedGenes(terms: readonly PhenotypeTerm[], mappings: GenesByTerm): ConnectedGene[] {
  const genes = new Map<string, ConnectedGene>();
  for (const term of terms) {
    for (const { geneSymbol: symbol, geneName: name, chromosome, hgncId, confidence } of mappings[term.id] ?? []) {
      const gene = genes.get(symbol) ?? { symbol, name, chromosome, hgncId, sources: [] };
      gene.sources.push({ term, confidence });
      genes.set(symbol, gene);
    }
  }
  return [...genes.values()].sort((a, b) => a.symbol.localeCompare(b.symbol));
}

/** A gene keeps its number when its term was removed: a table may be filtered by numbers alone. */
export function numberedGenes(
  symbols: readonly string[],
  mappings: GenesByTerm,
): { symbol: string; hgncId?: number }[] {
  const numbered = Object.values(mappings).flatMap((genes) => genes?.filter(({ hgncId }) => hgncId) ?? []);
  const numbers = new Map(numbered.toReversed().map(({ geneSymbol, hgncId }) => [geneSymbol, hgncId]));
  return symbols.map((symbol) => ({ symbol, hgncId: numbers.get(symbol) }));
}

export function panelSelection(symbols: readonly string[], mappings: GenesByTerm): GenePanelSelection {
  return { geneSymbols: [...symbols], hgncIds: numberedGenes(symbols, mappings).flatMap(({ hgncId }) => hgncId ?? []) };
}
