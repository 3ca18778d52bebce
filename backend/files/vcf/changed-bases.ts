// How an allele changes the bases, as the line says it and as an annotation entry does. That tells whose entry it is when
// its allele name doesn't: on a line that was split after it was annotated, entries have the old line's names.
import { reverseComplement } from '#shared/genetic-code';
import { trimmed } from '../../genes/variant-alleles.ts';

/** The bases that it takes away and those that it adds, or their number where that is all that is told. */
export interface BaseChange {
  lost: string | number;
  added: string | number;
}

export interface KnownChange extends BaseChange {
  lost: string;
  added: string;
}

/** Positions along a transcript leave out its introns, so the genome may lose more than a name's range says. */
const SHORTEST_INTRON = 20;

const IN_BASES = /^[ACGTN]+$/i;

/** Undefined for an allele that isn't spelled out. */
export function changeOfAllele(ref: string, alt: string): KnownChange | undefined {
  return IN_BASES.test(ref) && IN_BASES.test(alt) ? changeFrom(ref, alt) : undefined;
}

function changeFrom(before: string, after: string): KnownChange {
  const { ref, alt } = trimmed({ chr: '', pos: 0, ref: before.toUpperCase(), alt: after.toUpperCase() });
  return { lost: ref, added: alt };
}

/**
 * Of "aag/aAag", which VEP writes for what lies in coding sequence. Both are the same where RefSeq's transcript has the
 * base that the genome lacks.
 */
export function changeOfCodons(codons: string): BaseChange | undefined {
  const [before = '', after] = codons.replaceAll('-', '').split('/');
  return after === undefined || after === before ? undefined : changeFrom(before, after);
}

const POSITION = /[-*]?\d+(?:[-+]\d+)?/.source;
const NAME = new RegExp(`[cngm]\\.(${POSITION})(?:_(${POSITION}))?(?:del([A-Z]*))?(?:(ins|dup)([A-Z]*))?$`);

/** Of a name such as "NM_000059.4:c.5945_5946insA". */
export function changeOfName(name: string): BaseChange | undefined {
  const exchange = /\d([ACGTN])>([ACGTN])$/.exec(name);
  if (exchange) return { lost: exchange[1] ?? '', added: exchange[2] ?? '' };
  const [, first, last = first, deleted, adding, added = ''] = NAME.exec(name) ?? [];
  if (!first || !last || (adding === 'ins' && !added) || (deleted === undefined && !adding)) return undefined;
  if (deleted && added) return changeFrom(deleted, added);
  const range = lengthOf(first, last);
  if (adding === 'dup') return withKnown('', added || range);
  return withKnown(deleted === undefined ? '' : deleted || range, added);
}

const withKnown = (lost: string | number | undefined, added: string | number | undefined) =>
  lost === undefined || added === undefined ? undefined : { lost, added };

/** Undefined for a range across an exon's edge, and into what follows the stop codon. */
function lengthOf(first: string, last: string): number | undefined {
  const [start, end] = [first, last].map((position) => {
    const [, side = '', base = '', offset = ''] = /^([-*]?)(\d+)(.*)$/.exec(position) ?? [];
    // "-1" is followed by "1".
    const place = side === '-' ? 1 - Number(base) : Number(base);
    return { exonic: side + base, isBehind: side === '*', place, offset };
  });
  if (!start || !end) return undefined;
  if (start.exonic === end.exonic) return Number(end.offset) - Number(start.offset) + 1;
  return start.offset || end.offset || start.isBehind !== end.isBehind ? undefined : end.place - start.place + 1;
}

const countOf = (bases: string | number) => (typeof bases === 'number' ? bases : bases.length);

/** Undefined where that can't be told. */
export function changesAsMany(own: KnownChange, told: BaseChange | undefined): boolean | undefined {
  if (!told) return undefined;
  if (typeof told.lost === 'number' && own.lost.length >= told.lost + SHORTEST_INTRON) return undefined;
  return countOf(told.lost) === own.lost.length && countOf(told.added) === own.added.length;
}

/** On either strand, for an entry follows its transcript's. */
export function changesAlike(own: KnownChange, told: BaseChange): boolean {
  const isSame = own.lost && own.added ? (a: string, b: string) => a === b : isTurned;
  const fits = (bases: string | number, ownBases: string) => typeof bases === 'number' || isSame(bases, ownBases);
  return [own, { lost: reverseComplement(own.lost), added: reverseComplement(own.added) }].some(
    ({ lost, added }) => fits(told.lost, lost) && fits(told.added, added),
  );
}

/** Along a repeat, an indel that is written elsewhere begins with another of the same bases. */
const isTurned = (one: string, other: string) => one.length === other.length && (one + one).includes(other);
