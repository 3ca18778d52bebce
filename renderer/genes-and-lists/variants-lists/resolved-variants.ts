// What typed identifiers turn out to be, and the entries that they become.
import type { AddVariantsListEntryRequest } from '#shared/api/variants-lists';
import type { ConversionResult, GenomicVariant } from '#shared/genome-records';
import { otherReadingsNote } from '#shared/other-readings';
import type { TranscriptEffect } from '#shared/variant-record';
import { pmidNumbers } from './pmids';

export interface ResolvedVariant extends Pick<
  AddVariantsListEntryRequest,
  'geneSymbol' | 'geneHgncId' | 'hgvsc' | 'hgvsp' | 'transcript'
> {
  hg38: Required<GenomicVariant>;
  inputText: string;
  /** What the converter took for granted. */
  note?: string;
  error?: undefined;
}

export type ResolvedVariantRow = ResolvedVariant | { error: string; inputText: string };

export interface VariantAddSubmission {
  variants: ResolvedVariant[];
  pmids: string[];
  comment: string;
}

export const isResolved = (row: ResolvedVariantRow): row is ResolvedVariant => row.error === undefined;

/** At least one row, so that no identifier disappears. */
export function rowsOfIdentifier(
  inputText: string,
  { variants = [], error, note: remark, meansOne }: ConversionResult = {},
): ResolvedVariantRow[] {
  const meant = meansOne ? variants.slice(0, 1) : variants;
  const note = [meansOne && otherReadingsNote({ variants }), remark].filter(Boolean).join(' ') || undefined;
  return (meant.length > 0 ? meant : [{}]).map(({ chr, pos, ref = '', alt = '', errorMsg }) =>
    chr && pos !== undefined
      ? { hg38: { chr, pos, ref, alt, genome: 'hg38' }, inputText, note }
      : { error: `Failed to parse variant:${errorMsg ?? error ?? 'No variant was found.'}`, inputText },
  );
}

/** "NM_005572.4(LMNA):c.1711C>T", and what may follow it: the change of the protein, or another separator. */
const TYPED_NAME =
  /^([NX][MR]_\d+\.\d+)(?: ?\(.*?\))? ?: ?([cn]\.[^,;:/|([]+?) *(?:$|[,;:/|([]|(?<= )(?:p\.|NP_|ENSP))/i;

/** None where another version was counted along, which the note says. */
function typedName({ inputText, note }: ResolvedVariant) {
  const [, transcript, hgvsc] = TYPED_NAME.exec(inputText.trim()) ?? [];
  return transcript && hgvsc && !note
    ? { transcript: transcript.toUpperCase(), hgvsc: hgvsc.replaceAll(' ', ''), hgvsp: '' }
    : undefined;
}

/**
 * The answers belong to the resolved rows, in their order. What was typed along a transcript keeps that name: a missense
 * variant of lamin C lies in an intron of LMNA's first transcript.
 */
export function withEffects(
  rows: readonly ResolvedVariantRow[],
  answers: readonly { effects?: (TranscriptEffect & { hgvs_coding?: string; hgvs_protein?: string })[] }[],
): ResolvedVariantRow[] {
  let next = 0;
  return rows.map((row) => {
    if (!isResolved(row)) return row;
    const { effects = [] } = answers[next++] ?? {};
    const typed = typedName(row);
    const own = typed && effects.find(({ transcript }) => transcript === typed.transcript);
    const effect = own ?? effects.find(({ canonical }) => canonical) ?? effects[0];
    if (!effect) return row;
    return {
      ...row,
      geneSymbol: effect.geneSymbol ?? '',
      geneHgncId: effect.hgncId,
      hgvsc: effect.hgvsCoding ?? effect.hgvs_coding ?? '',
      hgvsp: effect.hgvsProtein ?? effect.hgvs_protein ?? '',
      transcript: effect.transcript ?? '',
      ...(!own && typed),
    };
  });
}

export function entryRequests({ variants, pmids, comment }: VariantAddSubmission): AddVariantsListEntryRequest[] {
  const numbers = pmidNumbers(pmids);
  return variants.map(({ hg38, transcript, geneSymbol, geneHgncId, hgvsp, hgvsc }) => ({
    cpraHg38: hg38,
    transcript: transcript || undefined,
    comment: comment || undefined,
    pmids: numbers.length > 0 ? numbers : undefined,
    geneSymbol,
    geneHgncId,
    hgvsp: hgvsp || undefined,
    hgvsc: hgvsc || undefined,
    valid: true,
  }));
}
