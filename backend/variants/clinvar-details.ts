import type { ClinvarSubmission, VariantDetails } from '#shared/variant-record';
import type { PathogenicVariant } from '../genes/clinvar.ts';
import type { FileFacts } from './file-facts.ts';

/** The built-in list leads, since its date is known. A file that says otherwise may be newer, and is listed with it. */
export function clinvarDetails(
  entry: PathogenicVariant | undefined,
  file: FileFacts | undefined,
): Pick<VariantDetails, 'clinvar' | 'clinvarRaw'> {
  const inFile = file?.clinvar;
  const addsNothing = entry && !/benign|uncertain|conflicting/i.test(inFile?.significance ?? '');
  const submissions = [...(entry ? byDisease(entry) : []), ...(file && !addsNothing ? fromFile(file) : [])];
  const [first] = submissions;
  if (!first) return {};
  return {
    clinvar: { clinicalSignificance: first.clinicalSignificance, reviewStatus: first.reviewStatus },
    clinvarRaw: { variationId: entry ? Number(entry.clinvarId) : inFile?.variationId, grouped: [{ submissions }] },
  };
}

/** The single submissions are not installed. */
function byDisease({ classification, reviewStatus, clinvarId, diseases }: PathogenicVariant): ClinvarSubmission[] {
  const aggregate = {
    clinicalSignificance: classification,
    reviewStatus,
    submitter: 'aggregate record',
    scv: `VCV${clinvarId.padStart(9, '0')}`,
  };
  // The page takes what stands before the first colon for the source.
  const named = diseases.map(({ name }) => ({ ...aggregate, reportedPhenotypeInfo: `MONDO:${name}` }));
  return named.length > 0 ? named : [aggregate];
}

function fromFile({ clinvar, fileName }: FileFacts): ClinvarSubmission[] {
  if (!clinvar) return [];
  const { significance, reviewStatus } = clinvar;
  return [{ clinicalSignificance: significance, reviewStatus, submitter: `as annotated in ${fileName}` }];
}
