/*
 * Annotates a list of variants one after another and flattens the outcome for output. annotateEach
 * collects either facts or a reason for each variant, and flatRecord turns one such entry into a
 * plain row. Both keep the variant as it was asked, so that a refused one can still be recognised
 * in the result.
 */
import type { AnnotatedVariant } from '#shared/api/variants';
import type { GenomicVariant } from '#shared/genome-records';
import { variantText } from '#shared/variant-text';
import { HttpError } from '../http/http-error.ts';
import { withPauses } from '../http/with-pauses.ts';
import { clinvarDetails } from './clinvar-details.ts';
import { UNPLACED_NOTE } from './record-data-sets.ts';
import { variantFacts, type VariantFacts } from './variant-facts.ts';
import { buildNamed, readVariants, type RecordSources } from './variant-record.ts';

/**
 * Holds facts or an error, not both. flatRecord goes by the absence of facts.
 */
interface Annotation {
  asked: GenomicVariant;
  facts?: VariantFacts;
  error?: string;
}

/** One answer for each variant, in their order: one that is refused says why, and does not fail the others. */
export async function annotateEach(
  variants: readonly GenomicVariant[],
  genome: string,
  sources: RecordSources,
): Promise<Annotation[]> {
  const annotations: Annotation[] = [];
  for await (const asked of withPauses(variants, sources.signal)) {
    try {
      // The variant is written as text and read back, so it passes through the same reader as
      // typed input. Its own genome goes before the one given for the whole list.
      const read = await readVariants(variantText(asked), buildNamed(asked.genome ?? genome), sources);
      // variantFacts is awaited before the push, so a failure in it leaves one entry for the
      // variant, not two.
      annotations.push({ asked, facts: await variantFacts(read.variants[0] ?? asked, read.build, sources) });
    } catch (error) {
      // An error of any other kind ends the whole batch.
      if (!(error instanceof HttpError)) throw error;
      // "<DEL>" or a breakend, as a file writes it, is no mistake.
      const isStructural = /[<[\]]/.test(asked.alt);
      annotations.push({ asked, error: isStructural ? 'Structural variants are not annotated here.' : error.message });
    }
  }
  return annotations;
}

export function flatRecord({ asked, facts, error }: Annotation): AnnotatedVariant {
  // Facts may lack a place on hg38. The row then shows the coordinates as asked and carries
  // UNPLACED_NOTE as its error, so an error does not mean that the other fields are empty.
  const { chr, pos, ref, alt } = facts?.places.hg38 ?? asked;
  if (!facts) return { chr, pos, ref, alt, error };
  const { effects, clinvar, possibleClinvar, file, rsNumber, places } = facts;
  // The row has room for one effect and takes the first. With no effects, the gene, consequence
  // and transcript fields stay undefined.
  const [effect] = effects;
  const details = clinvarDetails(clinvar, file);
  return {
    chr,
    pos,
    ref,
    alt,
    gene: effect?.geneSymbol,
    consequence: effect?.effectTypes?.join(', '),
    transcript: effect?.transcript,
    hgvsc: effect?.hgvsCoding,
    hgvsp: effect?.hgvsProtein,
    clinvar_id: details.clinvarRaw?.variationId?.toString(),
    clinvar_classification: details.clinvar?.clinicalSignificance,
    clinvar_review_status: details.clinvar?.reviewStatus,
    clinvar_disease: clinvar?.diseases.map(({ name }) => name).join('; ') || undefined,
    clinvar_possible: possibleClinvar && variantText(possibleClinvar),
    rs: rsNumber && `rs${rsNumber}`,
    error: places.hg38 ? undefined : UNPLACED_NOTE,
  };
}
