import { basename, relative } from 'node:path';
import type { LocalSample, SampleFile } from './local-sample.ts';

/** What the user calls the file. A copy in the data directory lies under another name. */
export const nameOf = ({ place, path }: Pick<SampleFile, 'place' | 'path'>) => basename(place ?? path);

/** Where it stands in the sample's folder. Empty for a file that was opened alone. */
export const placeIn = (sample: Pick<LocalSample, 'path'>, { place, path }: SampleFile) =>
  place ?? relative(sample.path, path);

/** What the sample's lists call its files: "calls.vcf.gz", but "mother Mum/calls.vcf.gz" beside the father's of that name. */
export function labelsIn(sample: Pick<LocalSample, 'path' | 'files'>): (file: SampleFile) => string {
  const byName = Map.groupBy(sample.files, nameOf);
  return (file) => (byName.get(nameOf(file))?.length === 1 ? nameOf(file) : placeIn(sample, file));
}

/** Where a sample that links this one lists the file. */
export const placeBelow = (folder: string, sample: Pick<LocalSample, 'path'>, file: SampleFile) =>
  `${folder}/${placeIn(sample, file) || nameOf(file)}`;

/** What was opened alone or sent to the sample is its input. The files of an opened folder, or of its members, are results. */
export const isInput = (sample: LocalSample, { place, path }: SampleFile) =>
  place ? !place.includes('/') : path === sample.path;
