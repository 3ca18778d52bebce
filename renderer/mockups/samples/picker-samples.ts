/*
 * Holds the samples of a picker, a search over them and the badge classes for their status. The
 * search looks at three fields, while type, status and organism are just carried along for
 * display.
 */
import { searchRows } from './search-rows';

export interface MockSample {
  id: string;
  name: string;
  projectName: string;
  patientId: string;
  /**
   * Narrower than the status, which is open text: a new sequencing type must be added here before
   * a row can use it.
   */
  sequencingType: 'WGS' | 'WES' | 'Panel' | 'RNA-Seq';
  status: string;
  organism: string;
}

/**
 * Ids are texts made from the position, starting with 1, so moving a row changes its id.
 */
export const SAMPLES: readonly MockSample[] = (
  [
    ['REF-0417-N', 'Somatic-Benchmark-v2', 'PT-10482', 'WGS', 'Ready'],
    ['REF-0417-T', 'Somatic-Benchmark-v2', 'PT-10482', 'WGS', 'Ready'],
    ['BRCA1-MUT-031', 'Clinical-Oncology-Panel-2026', 'PT-20915', 'Panel', 'Ready'],
    ['BRCA2-VAR-012', 'Clinical-Oncology-Panel-2026', 'PT-20933', 'Panel', 'Processing'],
    ['EXOME-TRIO-58-P', 'Rare-Disease-Families', 'PT-31007', 'WES', 'Ready'],
    ['EXOME-TRIO-58-M', 'Rare-Disease-Families', 'PT-31008', 'WES', 'Ready'],
    ['EXOME-TRIO-58-F', 'Rare-Disease-Families', 'PT-31009', 'WES', 'Ready'],
    ['RNA-TUMOR-204', 'Transcriptome-Atlas-v1', 'PT-40126', 'RNA-Seq', 'Ready'],
    ['CFTR-CHECK-77', 'Paediatric-Genomics-2025', 'PT-50761', 'WES', 'Archived'],
    ['NEUROMUSC-310', 'Neurodegeneration-Study', 'PT-60254', 'WGS', 'Ready'],
  ] as const
).map(([name, projectName, patientId, sequencingType, status], index) => ({
  id: String(index + 1),
  name,
  projectName,
  patientId,
  sequencingType,
  status,
  organism: 'Homo sapiens',
}));

/**
 * Partial makes a lookup possibly undefined, which obliges statusBadge to supply a fallback.
 */
const STATUS_BADGES: Partial<Record<string, string>> = {
  Ready: 'tag border border-current/25 text-success',
  Processing: 'tag border border-current/25 text-warning',
  Archived: 'tag border border-current/25 text-secondary',
};

export function findPickerSamples(text: string): MockSample[] {
  // Searching for wes finds nothing, though several samples have that type. An empty text gives
  // all ten.
  return searchRows(SAMPLES, text, ({ name, projectName, patientId }) => [name, projectName, patientId]);
}

/** A status that is not known is plain text. */
export function statusBadge(status: string): string {
  return STATUS_BADGES[status] ?? '';
}
