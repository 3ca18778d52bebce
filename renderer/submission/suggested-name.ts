import { type SampleDataType, suggestSampleId } from '#shared/sample-files';

export interface SuggestedName {
  sampleId: string;
  /** The last name that a file gave. */
  suggestedId: string;
}

/** Names a sample after its first file, until the user types a name: a file that is replaced must not leave its own. */
export function followFirstFile<Sample extends SuggestedName>(
  sample: Sample,
  fileName: string | undefined,
  dataType: SampleDataType,
): Sample {
  const isTyped = sample.sampleId !== '' && sample.sampleId !== sample.suggestedId;
  if (fileName === undefined || isTyped) return sample;
  const suggestedId = suggestSampleId(fileName, dataType);
  return { ...sample, sampleId: suggestedId, suggestedId };
}
