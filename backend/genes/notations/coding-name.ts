// The name that HGVS gives a change along a transcript, such as "c.1066-11G>A".
import { reverseComplement } from '#shared/genetic-code';
import type { GenomicVariant } from '#shared/genome-records';
import type { TranscriptModel } from '../transcript-model.ts';
import { numberingOf, positionOfPlace } from './transcript-position.ts';

/**
 * HGVS puts an indel at the 3' end of its repeat, and calls it a duplication if it repeats what is before it. The variant's
 * own bases have to tell, as those of `acrossRepeat` do; else there is no name.
 */
export function codingNameOf(transcript: TranscriptModel, variant: GenomicVariant): string | undefined {
  const [ref, alt] = [onStrand(transcript, variant.ref), onStrand(transcript, variant.alt)];
  if (ref === alt || /[^ACGT]/.test(ref + alt)) return undefined;
  const shorter = Math.min(ref.length, alt.length);
  let [head, tail] = [0, 0];
  while (head < shorter && ref[head] === alt[head]) head++;
  while (head + tail < shorter && ref.at(-1 - tail) === alt.at(-1 - tail)) tail++;
  const [lost, gained] = [ref.slice(head, ref.length - tail), alt.slice(head, alt.length - tail)];

  const along = (first: number, last: number, change: string) => {
    const [from, to] = [first, last].map((index) => {
      const place = transcript.strand === '+' ? variant.pos + index : variant.pos + ref.length - 1 - index;
      return positionOfPlace(transcript, place);
    });
    return from && to && `${numberingOf(transcript)}.${from}${from === to ? '' : `_${to}`}${change}`;
  };
  const end = head + lost.length - 1;
  if (lost && gained) {
    if (lost.length === 1 && gained.length === 1) return along(head, end, `${lost}>${gained}`);
    return along(head, end, lost === reverseComplement(gained) ? 'inv' : `delins${gained}`);
  }
  // The repeat may go on behind the bases that are known.
  if (head === shorter) return undefined;
  if (lost) return along(head, end, 'del');
  const before = ref.slice(Math.max(head - gained.length, 0), head);
  if (!gained.endsWith(before)) return along(head - 1, head, `ins${gained}`);
  return before === gained ? along(head - gained.length, head - 1, 'dup') : undefined;
}

export function onStrand({ strand }: TranscriptModel, bases: string): string {
  return strand === '+' ? bases : reverseComplement(bases);
}
