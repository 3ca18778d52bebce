import { variantParts, variantText } from '#shared/variant-text';
import type { TranscriptMutationInput } from '../mutation-effect-engine.ts';
import { isTranscribed } from '../transcript-regions.ts';

/**
 * A VCF writes an indel at the first place of its repeat, a name at the transcript's last. Where an exon begins with the
 * base that ends its intron, the first is in the intron and the last in the exon, and there the change is read. All
 * others stay as written: at the end of an exon both mostly spare the splice site.
 */
export function placedInExon(reference: TranscriptMutationInput, text: string): string {
  const { chr, pos = '', ref = '', alt = '' } = variantParts(text) ?? {};
  const { offset, rawWildSeq, geneStrand } = reference;
  const first = Number.parseInt(pos, 10) - offset;
  if (Boolean(ref) === Boolean(alt) || !isIn('intron', reference, first, ref.length)) return text;

  let [start, bases] = [first, ref || alt];
  if (geneStrand) {
    for (; rawWildSeq[start + ref.length] === bases[0]; start++) bases = bases.slice(1) + bases[0];
  } else {
    for (; start > 0 && rawWildSeq[start - 1] === bases.at(-1); start--) bases = bases.at(-1) + bases.slice(0, -1);
  }
  if (isIn('intron', reference, start, ref.length) || !isIn('exon', reference, start, ref.length)) return text;
  return variantText({ chr, pos: start + offset, ref: ref && bases, alt: alt && bases });
}

/** Whether some of the bases lie there; of an insertion, which has none, the base that it goes before. */
function isIn(place: 'exon' | 'intron', { structureDef }: TranscriptMutationInput, start: number, count: number) {
  let end = 0;
  return structureDef.some((region) => {
    const from = end;
    end += region.end - region.start;
    const isThere = place === 'intron' ? region.type === 'intron' : isTranscribed(region);
    return isThere && start < end && start + Math.max(count, 1) > from;
  });
}
