// What a text says, before any data is looked at.
import { chromosomeKey, REFSEQ_MITOCHONDRION } from '#shared/chromosome-key';
import { buildOfName, chromosomeIn, mainChromosome } from '#shared/genome-build';
import { reverseComplement } from '#shared/genetic-code';
import type { GenomicRange, GenomicVariant } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import { plainText, readVariant } from '#shared/variant-text';
import { isOutsideId, isTranscriptName } from '../transcripts.ts';
import type { Numbering } from './transcript-position.ts';

/** Both alleles are given. Unless it is `asInVcf`, an indel may stand anywhere in its repeat. */
export interface Alleles {
  kind: 'alleles';
  build?: GenomeBuild;
  variant: GenomicVariant;
  asInVcf: boolean;
  isSpdi?: boolean;
}

/** A change to bases that only the sequence knows. The range of an insertion ends before it starts. */
export interface Edit {
  kind: 'edit';
  build?: GenomeBuild;
  range: GenomicRange;
  /** What the text says stands there, as in "delAC". */
  stated: string;
  altOf(ref: string): string;
  isSpdi?: boolean;
}

/** A name that counts along a transcript or a protein. */
export interface Named {
  kind: 'named';
  /** A gene, a transcript or an outside id; empty in a bare "c.524G>A". */
  sequence: string;
  /** Like "c.35delG" or "p.Arg408Trp", in the letter case of HGVS. */
  change: string;
  /** Of a change to bases that says where it begins and ends. The positions are as in "c.1066-11_1067del". */
  placed?: { numbering: Numbering; first: string; last: string; baseChange: BaseChange };
}

/** What follows the place in HGVS. */
export interface BaseChange {
  kind: 'substitution' | 'insertion' | 'other';
  /** What the text says stands there. */
  stated: string;
  /** How many bases, as in the "del26" of older reports. */
  count?: number;
  altOf: (ref: string) => string;
}

export type Notation = Alleles | Edit | Named | { kind: 'rs'; rsId: string };

export const LONGEST_TEXT = 10_000;
const SPDI = /^([\w.]+):(\d+):(\d+|[ACGTN]*):([ACGTN]*)$/;
const GENOMIC = /^(?:MT-\w+[: ](?=M)|([\w.]+)[: ])?([GM])\.(\d+)(?:_(\d+))?(.+)$/;
const BASE_CHANGE = /^(?:([ACGT])>([ACGT])|(DEL|DUP|INV)(?:(\d+)|([ACGT]*))(?:INS([ACGT]+))?|INS([ACGT]+))$/;
/** As in "PAH c.1222C>T" and ClinVar's "NM_000277.3(PAH):c.1222C>T (p.Arg408Trp)". */
const NAMED = /^(?:(.{1,80}?)[:, ])??([cnp])\.(.+?)(?:[,;:/|([ ]{1,5}(?:(?:NP_|ENSP)[\d.]+:)?p\.\S+)?$/i;
/** As in "BRAF V600E", "PAH Arg408Trp", "CFTR F508del" and "EGFR E746_A750del". */
const BARE_PROTEIN_CHANGE =
  /(?<=^[A-Za-z][\w-]+ )(?=[A-Z]([a-z]{2})?\d+(_[A-Z]([a-z]{2})?\d+)?([A-Z]([a-z]{2})?|\*|([A-Z]([a-z]{2})?)?(del|dup|fs|ins)[\w*]*)$)/;
/** As in "braf v600e". Of three letters, it could be "del". */
const SMALL_RESIDUES = /(?<=[ .])[a-z]\d+[a-z]$/;
const NAMED_BASE_CHANGE = /^[-*([]*\d.*(>[ACGT]|del|dup|ins|inv|[=\]])/i;
const PROTEIN_CHANGE = /^[([]*[a-z*]+\d.*[a-z=*?]/i;
const PLACED = /^([cn])\.([-*]?\d+(?:[+-]\d+)?)(?:_([-*]?\d+(?:[+-]\d+)?))?([A-Z].*)$/i;

/** Undefined for a text that is no variant. `genome` is that of places which name none. */
export function readNotation(typed: string, genome: GenomeBuild): Notation | undefined {
  if (typed.length > LONGEST_TEXT) return undefined;
  // A name copied from a report has blanks in odd places.
  const text = plainText(typed).replace(/ ?([:>]) ?/g, '$1');
  const upper = text.toUpperCase();
  if (/^RS\d+$/.test(upper)) return { kind: 'rs', rsId: text.toLowerCase() };
  return readSpdi(upper, genome) ?? readCoordinates(upper, genome) ?? readGenomic(upper, genome) ?? readNamed(text);
}

/** The build is that of the name, if it tells one. */
export function sequenceNamed(name: string, genome: GenomeBuild): { chr: string; build?: GenomeBuild } | undefined {
  const build = buildOfName(name);
  if (build === 'other' || !mainChromosome(chromosomeKey(name))) return undefined;
  return { chr: chromosomeIn(build ?? genome, name), build };
}

/** It counts from 0, so "chr1:12345:A:G" must not be taken for it. */
function readSpdi(text: string, genome: GenomeBuild): Notation | undefined {
  const [, name = '', position, deleted = '', alt = ''] = SPDI.exec(text) ?? [];
  const sequence = sequenceNamed(name, genome);
  if (!sequence) return undefined;
  const { chr, build } = sequence;
  const pos = Number(position) + 1;
  if (/^\d/.test(deleted)) {
    return {
      kind: 'edit',
      build,
      range: { chr, start: pos, end: pos + Number(deleted) - 1 },
      stated: '',
      altOf: () => alt,
      isSpdi: true,
    };
  }
  if (!name.startsWith('NC_')) return undefined;
  return { kind: 'alleles', build, variant: { chr, pos, ref: deleted, alt }, asInVcf: false, isSpdi: true };
}

function readCoordinates(text: string, genome: GenomeBuild): Notation | undefined {
  const read = readVariant(text);
  const sequence = read && sequenceNamed(read.chr, genome);
  if (!sequence || read.alt === '*') return undefined;
  const { chr, build } = sequence;
  return { kind: 'alleles', build, variant: { ...read, chr }, asInVcf: read.ref !== '' && read.alt !== '' };
}

function readGenomic(text: string, genome: GenomeBuild): Notation | undefined {
  const [, name, type, first, last = first, change = ''] = GENOMIC.exec(text) ?? [];
  // What is written with "m." counts along that sequence, whatever a file calls it.
  const isMitochondrial = type === 'M' && chromosomeKey(name ?? 'M') === 'M';
  const sequence = sequenceNamed(isMitochondrial ? REFSEQ_MITOCHONDRION : (name ?? ''), genome);
  const baseChange = readBaseChange(change.trim());
  const [start, end] = [Number(first), Number(last)];
  if (!sequence || !baseChange || isMitochondrial !== (type === 'M')) return undefined;
  const { chr, build } = sequence;
  return changeAt({ chr, start, end }, baseChange, build);
}

function readBaseChange(text: string): BaseChange | undefined {
  const [matched, ref, alt = '', operation, count, stated = '', replacement, inserted] = BASE_CHANGE.exec(text) ?? [];
  if (!matched) return undefined;
  if (ref) return { kind: 'substitution', stated: ref, altOf: () => alt };
  if (inserted) return { kind: 'insertion', stated, altOf: () => inserted };
  const other = { kind: 'other', stated, count: count ? Number(count) : undefined } as const;
  if (operation === 'DEL') return { ...other, altOf: () => replacement ?? '' };
  if (replacement) return undefined;
  return { ...other, altOf: operation === 'DUP' ? (bases) => bases + bases : reverseComplement };
}

/** Undefined where the change does not fit the range, as a substitution of two bases. */
export function changeAt(
  { chr, start, end }: GenomicRange,
  { kind, stated, count, altOf }: BaseChange,
  build?: GenomeBuild,
): Alleles | Edit | undefined {
  const length = end - start + 1;
  if (length < 1 || (count !== undefined && count !== length)) return undefined;
  if (kind === 'substitution') {
    if (length > 1) return undefined;
    return { kind: 'alleles', build, variant: { chr, pos: start, ref: stated, alt: altOf(stated) }, asInVcf: true };
  }
  if (kind === 'insertion' && length !== 2) return undefined;
  const range = kind === 'insertion' ? { chr, start: end, end: start } : { chr, start, end };
  return { kind: 'edit', build, range, stated, altOf };
}

const isChromosomeId = (name: string) => name.startsWith('NC_') && !!sequenceNamed(name, 'hg38');

function readNamed(text: string): Named | undefined {
  const inCapitals = text.replace(SMALL_RESIDUES, (change) => change.toUpperCase());
  const [, before = '', type = '', written = ''] = NAMED.exec(inCapitals.replace(BARE_PROTEIN_CHANGE, 'p.')) ?? [];
  const isProtein = /p/i.test(type);
  // A word processor makes a dash of the minus.
  const bare = written.replaceAll(' ', '').replace(/[–—]/g, '-');
  if (!(isProtein ? PROTEIN_CHANGE : NAMED_BASE_CHANGE).test(bare)) return undefined;

  const names = (before.match(/HGNC:\d+|[\w.-]+/gi) ?? []).filter((name) => !isChromosomeId(name));
  // In "MECP2(NM_004992.4):c.473C>T" the number counts along that transcript, not along the gene's first one.
  const transcript = names.find(isOutsideId) ?? names.find(isTranscriptName);
  if (!transcript && names.length > 1) return undefined;

  const inCase = isProtein ? bare : bare.toUpperCase().replace(/DEL|DUP|INS|INV/g, (word) => word.toLowerCase());
  const change = `${type.toLowerCase()}.${inCase}`;
  const [, numbering, first = '', last = first, changed = ''] = PLACED.exec(change) ?? [];
  const baseChange = readBaseChange(changed.toUpperCase());
  const placed = baseChange && ({ numbering: numbering === 'c' ? 'c' : 'n', first, last, baseChange } as const);
  return { kind: 'named', sequence: transcript ?? names[0] ?? '', change, placed };
}

export const isProteinName = ({ change }: Named) => change.startsWith('p.');
