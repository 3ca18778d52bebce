/*
 * Defines the columns that an export of samples can have and turns rows into plain objects for the
 * sheet. The user's choice is a list of keys, which starts with the defaults, and each resulting
 * object has the column labels as its property names.
 */
import type { AnalysisListItem } from '#shared/sample';

interface ExportColumn {
  key: string;
  /**
   * Must be unique, because two columns with one label would overwrite each other in the row
   * object.
   */
  label: string;
  defaultEnabled?: true;
  value(row: AnalysisListItem): string | number | undefined;
}

/** In the sheet's order. */
export const EXPORT_COLUMNS: readonly ExportColumn[] = [
  { key: 'name', label: 'Sample Name', defaultEnabled: true, value: (row) => row.name },
  { key: 'publicId', label: 'Public ID', defaultEnabled: true, value: (row) => row.publicId },
  { key: 'project', label: 'Project', defaultEnabled: true, value: (row) => row.project },
  { key: 'sequencingId', label: 'Sequencing ID', defaultEnabled: true, value: (row) => row.sequencingId },
  { key: 'status', label: 'Status', defaultEnabled: true, value: (row) => row.status },
  { key: 'experimentType', label: 'Experiment Type', value: (row) => row.experimentType },
  { key: 'assignment', label: 'Assigned To', defaultEnabled: true, value: (row) => row.assignment?.name },
  { key: 'reviewAssignment', label: 'Reviewer', value: (row) => row.reviewAssignment?.name },
  { key: 'labels', label: 'Labels', value: (row) => row.labels?.join(', ') },
  { key: 'reads', label: 'Reads', value: (row) => row.statistics?.reads },
  { key: 'meanCov', label: 'Mean Coverage', value: (row) => row.statistics?.meanCov },
  { key: 'ge10', label: '≥10x Coverage (%)', value: (row) => row.statistics?.ge10 },
  { key: 'ge20', label: '≥20x Coverage (%)', value: (row) => row.statistics?.ge20 },
  { key: 'ge50', label: '≥50x Coverage (%)', value: (row) => row.statistics?.ge50 },
];

/**
 * Derived from the flags above, so a column becomes a default there and nowhere else.
 */
export const DEFAULT_EXPORT_KEYS = EXPORT_COLUMNS.filter((column) => column.defaultEnabled).map(({ key }) => key);

export function exportedRows(rows: readonly AnalysisListItem[], keys: readonly string[]) {
  // Goes through the columns and not the keys, so the order of ticking does not matter: ['reads',
  // 'name'] still gives Sample Name before Reads. Unknown keys are ignored.
  const columns = EXPORT_COLUMNS.filter(({ key }) => keys.includes(key));
  // Each row gets every chosen column, with an empty text for a missing value; a 0 stays 0, as ??
  // replaces only null and undefined.
  return rows.map((row) => Object.fromEntries(columns.map((column) => [column.label, column.value(row) ?? ''])));
}
