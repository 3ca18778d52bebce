// Who carries a variant.
import * as v from 'valibot';
import { answers, endpoint } from '#shared/api/endpoint';
import { variantFields } from '#shared/api/variants';

export interface CarrierSample {
  /** Of the sample's page. The people of one file share it. */
  id: number;
  name: string;
  project?: string;
  sequencingId?: string;
  /** Where the sample has this person's reads; null if it has none. Without it, the file is named after the person. */
  alignment?: string | null;
}

export interface SamplesGroup {
  samples?: CarrierSample[];
  /** May count more than are listed. */
  size?: number;
  userListSize?: number;
  hasMore?: boolean;
}

/** The reference population or the others, by genotype and by the call's quality. */
export type CarrierGroupName = `${'pop' | 'oth'}${'Hom' | 'Het'}${'Hq' | 'Lq'}`;

export interface SamplesByVariantResult extends Partial<Record<CarrierGroupName, SamplesGroup>> {
  /** There is no reference population, so its empty groups say nothing. */
  withoutReference?: boolean;
  /** Which samples were looked through. */
  note?: string;
}

/** `samplesVar1` holds those with both, too; `samplesVar2` does not. */
export type SamplesByTwoVariantsResult = Partial<Record<'samplesVar1' | 'samplesBoth' | 'samplesVar2', SamplesGroup>>;

export const findSamplesByVariant = endpoint('POST', '/api2/samplesByVariant2', {
  body: variantFields,
  answer: answers<SamplesByVariantResult>(),
});

export const findSamplesByTwoVariants = endpoint('POST', '/api2/samplesByDoubleVars2', {
  body: v.object({ vpc1: variantFields, vpc2: variantFields }),
  answer: answers<SamplesByTwoVariantsResult>(),
});
