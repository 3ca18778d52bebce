// The reference has errors. Of a transcript with more or fewer bases than it, a repaired piece of it tells the true number.
import { lengthOf, overlap, touch, type Span } from '../../backend/genes/span-index.ts';
import { exonsInOrder, type CountedBases, type TranscriptModel } from '../../backend/genes/transcript-model.ts';

type Counting = Pick<TranscriptModel, 'uncountedFrom' | 'counted'>;

interface Part extends Span {
  isCoding: boolean;
}

/** The alignment shows a gap by the one or two bases that restore the frame. */
const MOST_BASES_AT_GAP = 2;
const CODON_BASES = 3;

/** Undefined where both have the same bases. `gaps` are those that the alignment shows. */
export function countingBy(
  model: TranscriptModel & Span,
  gaps: readonly Span[],
  repaired: TranscriptModel,
): Counting | undefined {
  const [parts, trueParts] = [partsOf(model), partsOf(repaired)];
  let before = 0;
  const compared = parts.map((part, index) => {
    const trueLength = lengthOf(trueParts[index] ?? { start: 1, end: 0 });
    before += trueLength;
    return { part, stretches: sameBases(model, part, gaps, before - trueLength, trueLength) };
  });
  const differing = compared.filter(({ part, stretches: [first] }) => !first || lengthOf(first) < lengthOf(part));
  const isComparable = parts.length === trueParts.length;
  if (differing.length === 0 && isComparable) return undefined;

  const firstBase = ({ start, end }: Span) => (model.strand === '+' ? start : end);
  const [first] = differing.filter(({ part }) => part.isCoding || !isComparable);
  const same = first?.stretches[0];
  const behindSame = same && (model.strand === '+' ? same.end + 1 : same.start - 1);
  const uncountedFrom = behindSame ?? (first && firstBase(first.part));
  if (!isComparable) return { uncountedFrom: uncountedFrom ?? firstBase(parts[0] ?? model) };

  const basesOf = (some: readonly Span[]) => some.reduce((sum, part) => sum + lengthOf(part), 0);
  const firstCoding = trueParts.findIndex(({ isCoding }) => isCoding);
  const counted: CountedBases = {
    bases: before,
    basesBeforeCoding: basesOf(trueParts.slice(0, firstCoding)),
    codingBases: basesOf(trueParts.filter(({ isCoding }) => isCoding)),
    stretches: compared.flatMap(({ stretches }) => stretches),
  };
  return { uncountedFrom, counted };
}

/** The exons in the order of transcription, cut where the coding bases begin and end. */
function partsOf(model: TranscriptModel): Part[] {
  const { coding, strand } = model;
  const zones: Part[] = coding
    ? [
        { start: 0, end: coding.start - 1, isCoding: false },
        { ...coding, isCoding: true },
        { start: coding.end + 1, end: Infinity, isCoding: false },
      ]
    : [{ start: 0, end: Infinity, isCoding: false }];
  if (strand === '-') zones.reverse();
  return exonsInOrder(model).flatMap((exon) =>
    zones.filter((zone) => touch(zone, exon)).map((zone) => ({ ...overlap(zone, exon), isCoding: zone.isCoding })),
  );
}

/** All of a part, or what lies on either side of its one gap. */
function sameBases({ strand }: TranscriptModel, part: Part, gaps: readonly Span[], before: number, trueLength: number) {
  const { start, end } = part;
  const [gap, ...more] = gaps.filter((one) => touch(one, part));
  if (!gap) return trueLength === lengthOf(part) ? [{ start, end, before }] : [];
  const difference = trueLength - lengthOf(part);
  const isAllAtGap = Math.abs(difference) <= MOST_BASES_AT_GAP && (difference + lengthOf(gap)) % CODON_BASES === 0;
  if (more.length > 0 || !isAllAtGap) return [];
  const sides = [
    { start, end: gap.start - 1 },
    { start: gap.end + 1, end },
  ];
  if (strand === '-') sides.reverse();
  const beforeSides = [before, before + trueLength - lengthOf(sides[1] ?? part)];
  return sides.map((side, index) => ({ ...side, before: beforeSides[index] ?? 0 }));
}
