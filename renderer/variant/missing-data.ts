import type { RecordDataSet, RecordDataSetId } from '#shared/variant-record';

/**
 * Ask this before writing "not found", "absent" or "rare". It gives the data set when that is not installed, or only
 * in part: an absent value then says nothing. An answer without `dataSets` comes from a service that has them all.
 */
export function missingData(
  { dataSets }: { dataSets?: readonly RecordDataSet[] },
  id: RecordDataSetId | 'hgmd',
): Omit<RecordDataSet, 'id'> | undefined {
  if (!dataSets) return undefined;
  const dataSet = dataSets.find((one) => one.id === id) ?? { name: id, state: 'none', note: '' };
  return dataSet.state === 'full' ? undefined : dataSet;
}

/** Only where nothing of the data set is installed. */
export function absentData(...[record, id]: Parameters<typeof missingData>): ReturnType<typeof missingData> {
  const dataSet = missingData(record, id);
  return dataSet?.state === 'none' ? dataSet : undefined;
}

/** The name of the user's own file, when the record holds something from it. */
export function answeringFile({ dataSets }: { dataSets?: readonly RecordDataSet[] }): string | undefined {
  return dataSets?.find(({ id, state }) => id === 'file' && state !== 'none')?.name;
}

/** A variant without a place in hg38 is not even asked for. */
export function notInClinvarText({ state }: Pick<RecordDataSet, 'state'>): string {
  return state === 'none' ? 'Not looked up in ClinVar' : 'Not in the installed part of ClinVar';
}
