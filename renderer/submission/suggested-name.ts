import { linkedSignal, untracked, type WritableSignal } from '@angular/core';
import { suggestSampleId } from './file-names';
import type { ChosenFile, SampleDataType } from '../samples/upload/file-rows';

export interface SuggestedName {
  readonly sampleId: string;
  /** The last name that a file gave. */
  readonly suggestedId: string;
}

/** A sample named after its first file until the user types a name: a file that is replaced must not leave its own. */
export function namedAfterFirstFile<Sample extends SuggestedName>(
  start: Sample,
  files: () => readonly Pick<ChosenFile, 'name'>[],
  dataType: () => SampleDataType,
): WritableSignal<Sample> {
  return linkedSignal<string | undefined, Sample>({
    source: () => files()[0]?.name,
    computation: (fileName, previous) => {
      const sample = previous?.value ?? start;
      const isTyped = sample.sampleId !== '' && sample.sampleId !== sample.suggestedId;
      if (fileName === undefined || isTyped) return sample;
      const suggestedId = suggestSampleId(fileName, untracked(dataType));
      return { ...sample, sampleId: suggestedId, suggestedId };
    },
  });
}
