// Valid, sorted VCF files made from a seed: the same options always give the same bytes.
import { appendFileSync, writeFileSync } from 'node:fs';
import { compressBlocks, END_BLOCK } from '../compression/bgzf.ts';
import { VEP_FORMAT, vepEntries } from './vep-entries.fixture.ts';

/**
 * A generator draws the header and data lines from the options, and the exported functions turn
 * them into one string, a file on disk or a list of table rows. Each call runs the generator anew
 * from the seed, so with equal options the rows agree with the written file. The values of a run
 * come from a single stream of random numbers, so a draw that is added, dropped or moved changes
 * what comes after it.
 */
export interface RandomVcfOptions {
  /** Data lines; a multi-allelic one becomes several table rows. Default 200. */
  records?: number;
  seed?: number;
  /** Default one sample, "PROBAND". */
  samples?: string[];
  /** INFO keys X1, X2 ... beyond DP, AF, AC, MQ, DB and NOTE: integers, floats and texts in turn. */
  infoColumns?: number;
  /** The share of values that are missing. Default 0.1. */
  gaps?: number;
  /** The share of lines with two or three alternate alleles. Default 0.05. */
  multiAllelic?: number;
  /** Adds a CSQ field with gene, consequence, HGVS, gnomAD frequency and ClinVar. */
  csq?: boolean;
  /** In its place, a CSQ field as wide as a real one, with this many entries for each allele. */
  vepEntryCount?: number;
  /** "chr17" (the default) or "17". */
  chrPrefix?: boolean;
}

/** Lines are spread evenly over these, from each gene's hg38 start on. */
export const LOCI = [
  { gene: 'MTHFR', chromosome: '1', length: 248_956_422, start: 11_785_723, end: 11_806_455 },
  { gene: 'MSH2', chromosome: '2', length: 242_193_529, start: 47_403_067, end: 47_483_228 },
  { gene: 'CFTR', chromosome: '7', length: 159_345_973, start: 117_480_025, end: 117_668_665 },
  { gene: 'BRCA2', chromosome: '13', length: 114_364_328, start: 32_315_508, end: 32_400_268 },
  { gene: 'BRCA1', chromosome: '17', length: 83_257_441, start: 43_044_295, end: 43_170_245 },
  { gene: 'DMD', chromosome: 'X', length: 156_040_895, start: 31_119_222, end: 33_339_388 },
];

const NOTES = ["O'Brien", 'HLA-A', 'NM_000059.4', 'Breast_cancer', 'benign', 'recheck'];
/**
 * Each choice fills two parts of a CSQ entry, the consequence and its impact, so the two always
 * belong together.
 */
const EFFECTS = [
  'missense_variant|MODERATE',
  'synonymous_variant|LOW',
  'stop_gained|HIGH',
  'intron_variant|MODIFIER',
  'splice_region_variant&intron_variant|LOW',
];
/**
 * The names must stay in the order in which `consequences` joins its values, as a reader finds a
 * part by its place alone.
 */
const CSQ_FORMAT =
  'Allele|Consequence|IMPACT|SYMBOL|Feature|HGVSc|HGVSp|Existing_variation|gnomADe_AF|CLIN_SIG|CADD_PHRED';

/** Numbers from 0 up to 1. */
export function seededRandom(seed: number): () => number {
  // The state is kept at 32 bits by `| 0`, and each call moves it on by a fixed step before
  // mixing.
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    // `>>> 0` makes the result unsigned, and the division keeps it below 1, so
    // `Math.floor(random() * n)` never reaches n.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

export const randomBases = (random: () => number, length: number, letters = 'ACGT') =>
  Array.from({ length }, () => letters.charAt(Math.floor(random() * letters.length))).join('');

/** The whole text. */
export function randomVcf(options: RandomVcfOptions = {}): string {
  return `${[...randomVcfLines(options)].join('\n')}\n`;
}

/** A path that ends in ".gz" is written as `bgzip` would. Returns the path. */
export function writeRandomVcf(path: string, options: RandomVcfOptions = {}): string {
  const compressed = path.endsWith('.gz');
  let text = '';
  // Runs only between whole lines, once some four million characters have gathered, so a large
  // file is never held in memory as one string. For ".gz" each portion is compressed by itself and
  // appended.
  const flush = () => {
    appendFileSync(path, compressed ? compressBlocks(Buffer.from(text)) : text);
    text = '';
  };
  // Empties a file left from before, since everything after this is appended.
  writeFileSync(path, '');
  for (const line of randomVcfLines(options)) {
    text += `${line}\n`;
    if (text.length > 4_000_000) flush();
  }
  flush();
  // The end marker may come only once, after the last portion.
  if (compressed) appendFileSync(path, END_BLOCK);
  return path;
}

/** The table rows that these options lead to, one for each alternate allele. */
export function randomVariants(options: RandomVcfOptions = {}) {
  return [...randomVcfLines(options)]
    .filter((line) => !line.startsWith('#'))
    .flatMap((line) => {
      const [chrom = '', pos, id = '', ref = '', alts = '', qual, filter = ''] = line.split('\t');
      // A "." becomes null for the ID here and for QUAL below, while FILTER stays as written. INFO
      // and the samples are left out.
      const site = { chrom, pos: Number(pos), id: id === '.' ? null : id, ref, filter };
      return alts.split(',').map((alt) => ({ ...site, alt, qual: qual === '.' ? null : Number(qual) }));
    });
}

/** The annotator drops the first base when an indel's alleles all share it. */
function alleleNames(ref: string, alts: string[]): (alt: string) => string {
  // Decided for the whole line, not for each allele. REF "A" with ALT "AT" gives "T", and "ACG"
  // with "A" gives "-". With ALT "A,TCG" nothing is trimmed, because the second allele starts with
  // another base.
  const trim = alts.some((alt) => alt.length !== ref.length) && alts.every((alt) => alt[0] === ref[0]);
  return (alt) => (trim ? alt.slice(1) || '-' : alt);
}

/** As HGVS ends the name of such a change. */
function changeText(ref: string, alt: string): string {
  // "ACG" to "ACGT" gives "insT", and "ACG" to "A" gives "delCG". For equal lengths the first base
  // is enough, because `alleles` changes no other: "ACG" to "TCG" gives "A>T".
  if (alt.length > ref.length) return `ins${alt.slice(ref.length)}`;
  return alt.length < ref.length ? `del${ref.slice(alt.length)}` : `${ref[0]}>${alt[0]}`;
}

function* randomVcfLines(options: RandomVcfOptions): Generator<string> {
  const { records = 200, seed = 1, samples = ['PROBAND'], infoColumns = 0, gaps = 0.1 } = options;
  const { multiAllelic = 0.05, csq = false, vepEntryCount = 0, chrPrefix = true } = options;
  const prefix = chrPrefix ? 'chr' : '';
  // X1 is an Integer, X2 a Float, X3 a String, X4 an Integer again.
  const extraTypes = Array.from({ length: infoColumns }, (_, index) => ['Integer', 'Float', 'String'][index % 3]);

  const random = seededRandom(seed);
  const below = (limit: number) => Math.floor(random() * limit);
  const pick = (choices: ArrayLike<string>) => choices[below(choices.length)] ?? '';
  // The value is worked out before the call, so its own draws are spent even when a gap takes its
  // place.
  const unlessGap = (value: string | number, gap = '.') => (random() < gaps ? gap : String(value));

  function alleles(): [ref: string, ...alts: string[]] {
    const base = pick('ACGT');
    const ref = random() < 0.06 ? base + pick('ACGT') + pick('ACGT') : base;
    const count = random() < multiAllelic ? 2 + below(2) : 1;
    // A REF of three bases starts with its deletion down to the first base as an alternate; a
    // single base starts with none.
    const alts = new Set(ref === base ? [] : [base]);
    // The set drops repeats and the check drops REF itself, so the loop draws until there are
    // enough different alleles. It can end, as at most three are wanted and even a single base has
    // three others.
    while (alts.size < count) {
      const alt = random() < 0.06 ? ref + pick('ACGT') : pick('ACGT') + ref.slice(1);
      if (alt !== ref) alts.add(alt);
    }
    return [ref, ...alts];
  }

  function consequences(gene: string, ref: string, alts: string[]): string {
    const nameOf = alleleNames(ref, alts);
    // One entry of eleven parts, in the order of `CSQ_FORMAT`. The codon follows from the place,
    // so c.100 goes with Leu34. "=" is written "%3D" because it has a meaning of its own in INFO.
    // The sixth power makes most frequencies small: 0.5 becomes 0.0156.
    const transcript = (alt: string, number: number) => {
      const place = 1 + below(3000);
      return [
        nameOf(alt),
        pick(EFFECTS),
        gene,
        `NM_00${number}.4`,
        `NM_00${number}.4:c.${place}${changeText(ref, alt)}`,
        unlessGap(`NP_00${number}.3:p.Leu${Math.ceil(place / 3)}%3D`, ''),
        unlessGap(`rs${below(1e8)}`, ''),
        unlessGap((random() ** 6).toPrecision(3), ''),
        random() < 0.2 ? pick(['pathogenic', 'benign', 'uncertain_significance']) : '',
        below(400) / 10,
      ].join('|');
    };
    return alts.flatMap((alt) => [transcript(alt, 1001), transcript(alt, 1002)]).join(',');
  }

  function call(alleleCount: number): string {
    const depths = Array.from({ length: alleleCount }, () => below(40));
    // The count includes REF, so 0 is a valid allele number. Sorting gives "0/1" but never "1/0",
    // and one separator in four is the phased "|".
    const genotype = [below(alleleCount), below(alleleCount)].sort((a, b) => a - b).join(pick('///|'));
    // DP is the sum of the AD values. Without a starting value `reduce` needs at least one depth,
    // and REF plus one alternate already give two.
    const depth = depths.reduce((sum, one) => sum + one);
    return `${unlessGap(genotype, './.')}:${depths.join(',')}:${unlessGap(depth)}:${unlessGap(below(100))}`;
  }

  function record(chromosome: string, position: number, gene: string): string {
    const [ref, ...alts] = alleles();
    const extra = (type?: string) =>
      type === 'Integer' ? below(1000) : type === 'Float' ? below(1e4) / 100 : pick(NOTES);
    // AF and AC hold one value for each alternate, as their Number=A declares. The filter comes
    // after all values are drawn, so a dropped key has used up its draws too.
    const info = [
      `DP=${below(250)}`,
      `AF=${alts.map(() => below(1001) / 1000).join(',')}`,
      `AC=${alts.map(() => 1 + below(4)).join(',')}`,
      `MQ=${below(6001) / 100}`,
      ...(random() < 0.3 ? ['DB'] : []),
      `NOTE=${pick(NOTES)}`,
      ...extraTypes.map((type, index) => `X${index + 1}=${extra(type)}`),
    ].filter(() => random() >= gaps);
    // Added after the filter, so `gaps` never removes the whole field, only single parts in it.
    if (csq) info.push(`CSQ=${consequences(gene, ref, alts)}`);
    if (vepEntryCount) {
      const nameOf = alleleNames(ref, alts);
      const entriesOf = (alt: string) => vepEntries(nameOf(alt), changeText(ref, alt), position, vepEntryCount, random);
      info.push(`CSQ=${alts.flatMap(entriesOf).join()}`);
    }
    // INFO falls back to "." when no key is left. Without samples the FORMAT column goes too, just
    // as in the #CHROM line.
    return [
      chromosome,
      position,
      random() < 0.6 ? `rs${1 + below(1e8)}` : '.',
      ref,
      alts.join(','),
      unlessGap(below(20_000) / 10),
      pick(['PASS', 'PASS', 'PASS', 'PASS', 'LowQual', 'LowQual;LowDepth']),
      info.join(';') || '.',
      ...(samples.length > 0 ? ['GT:AD:DP:GQ', ...samples.map(() => call(alts.length + 1))] : []),
    ].join('\t');
  }

  // The description falls back to the ID, which is what the X columns use.
  const declare = (kind: string, id: string, number: string, type = '', description = id) =>
    `##${kind}=<ID=${id},Number=${number},Type=${type},Description="${description}">`;
  yield '##fileformat=VCFv4.2';
  yield '##FILTER=<ID=PASS,Description="All filters passed">';
  yield '##FILTER=<ID=LowQual,Description="Low quality">';
  yield '##FILTER=<ID=LowDepth,Description="Low depth">';
  yield declare('INFO', 'DP', '1', 'Integer', 'Total depth');
  yield declare('INFO', 'AF', 'A', 'Float', 'Allele frequency, for each ALT allele');
  yield declare('INFO', 'AC', 'A', 'Integer', 'Allele count in genotypes');
  yield declare('INFO', 'MQ', '1', 'Float', 'RMS mapping quality');
  yield declare('INFO', 'DB', '0', 'Flag', 'dbSNP membership');
  yield declare('INFO', 'NOTE', '1', 'String', 'A remark');
  yield* extraTypes.map((type, index) => declare('INFO', `X${index + 1}`, '1', type));
  if (csq) yield declare('INFO', 'CSQ', '.', 'String', `Consequence annotations. Format: ${CSQ_FORMAT}`);
  if (vepEntryCount) yield declare('INFO', 'CSQ', '.', 'String', `Consequence annotations. Format: ${VEP_FORMAT}`);
  yield declare('FORMAT', 'GT', '1', 'String', 'Genotype');
  yield declare('FORMAT', 'AD', 'R', 'Integer', 'Allelic depths');
  yield declare('FORMAT', 'DP', '1', 'Integer', 'Read depth');
  yield declare('FORMAT', 'GQ', '1', 'Integer', 'Genotype quality');
  yield* LOCI.map(({ chromosome, length }) => `##contig=<ID=${prefix}${chromosome},length=${length}>`);
  yield ['#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO', ...(samples.length > 0 ? ['FORMAT'] : []), ...samples].join(
    '\t',
  );

  for (const [index, { gene, chromosome, start, end }] of LOCI.entries()) {
    // Shares out the remainder to the first loci: 200 records over six give 34, 34, 33, 33, 33 and
    // 33.
    const count = Math.floor((records + LOCI.length - 1 - index) / LOCI.length);
    // At least 40 bases apart, so with very many records the lines run on past the gene's end. A
    // count of 0 gives Infinity, which does no harm as the loop below then does not run.
    const spacing = Math.max(Math.floor((end - start) / count), 40);
    // Each line draws its position inside a stretch of its own, so positions rise strictly and
    // need no sorting.
    for (let line = 0; line < count; line++)
      yield record(prefix + chromosome, start + line * spacing + below(spacing), gene);
  }
}
