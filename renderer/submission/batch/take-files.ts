import { type ChosenFile, isIndex, type SampleDataType } from '../../samples/upload/file-rows';
import { addBatchFiles, type BatchSampleRow } from './batch-samples';

interface Intake<Chosen extends ChosenFile> {
  rows: BatchSampleRow<Chosen>[];
  /** What the user may not expect. */
  note: string;
}

/** Files of equal names are told apart by nothing but the moment of their choice, so they are never taken together. */
export function takeFiles<Chosen extends ChosenFile>(
  rows: readonly BatchSampleRow<Chosen>[],
  files: readonly Chosen[],
  dataType: SampleDataType,
): Intake<Chosen> {
  // Beside a VCF file there is no room for its index, which would become a patient of its own.
  const indexes = dataType === 'vcf' ? files.filter(({ name }) => isIndex(name)) : [];
  const data = files.filter((file) => !indexes.includes(file));
  const byName = Map.groupBy(data, ({ name }) => name);
  const isAlone = ({ name }: Chosen) => byName.get(name)?.length === 1;
  const result = addBatchFiles(rows, data.filter(isAlone), dataType);

  const repeated = [...byName]
    .filter(([, equal]) => equal.length > 1)
    .map(([name, { length }]) => `${name} (${length})`);
  const kept = new Set(result.flatMap((row) => row.files.map(({ file }) => file)));
  const replaced = rows.flatMap(({ sampleId, files: before }) =>
    before.filter(({ file }) => !kept.has(file)).map(({ name }) => `${name} of ${sampleId}`),
  );
  return {
    rows: result,
    note: [
      indexes.length > 0 &&
        `Left out, because a sample takes its VCF file alone: ${indexes.map(({ name }) => name).join(', ')}.`,
      repeated.length > 0 &&
        `Not added, because several files have the same name: ${repeated.join(', ')}. Add them one at a time, and give each row its sample's name before the next.`,
      replaced.length > 0 &&
        `Replaced by the new files: ${replaced.join(', ')}. If a new file is another patient's, rename its row and add the earlier file again.`,
    ]
      .filter(Boolean)
      .join(' '),
  };
}
