// The columns that a geneticist reads first stand first, whatever their place in the file.
import type { ColumnSemantic } from '#shared/enumerations';
import type { BackendViewPreset, ColumnConfig, ColumnConfigEntry } from '#shared/table-database';

/**
 * Spread into the leading roles below, so their order here is also their order in a table.
 */
export const STRUCTURAL_ROLES: readonly ColumnSemantic[] = ['SV_TYPE', 'END', 'SV_LENGTH'];

/**
 * The index is the rank: CHROMOSOME has 0, CLINICAL_SIGNIFICANCE 13 and HGVS_P 14.
 */
const LEADING_ROLES: readonly ColumnSemantic[] = [
  'CHROMOSOME',
  'POSITION',
  'REFERENCE_ALLELE',
  'ALTERNATE_ALLELE',
  ...STRUCTURAL_ROLES,
  'GENE_SYMBOL',
  'CONSEQUENCE',
  'FUNCTIONAL_CLASS',
  'HGVS_C',
  'GENOTYPE',
  'ALLELE_FREQUENCY',
  'CLINICAL_SIGNIFICANCE',
  'HGVS_P',
  'TRANSCRIPT_ID',
  'DBSNP_ID',
  'RECORD_ID',
  'QUALITY',
  'FILTER',
  'VARIANT_ALLELE_FREQUENCY',
  'ALLELE_DEPTH',
  'READ_DEPTH',
  'GENOTYPE_QUALITY',
];

/** Infinity for a column that does not lead. */
export function rankOf(role: ColumnSemantic | undefined): number {
  return role && LEADING_ROLES.includes(role) ? LEADING_ROLES.indexOf(role) : Infinity;
}

/** Puts columns that were added later among the leading ones, in the configuration and in its views. */
export function withAddedColumns(config: ColumnConfig, added: readonly ColumnConfigEntry[]): ColumnConfig {
  if (added.length === 0) return config;
  // An added column stands no later than just behind the clinical significance. One without a
  // leading role gets 13.5 instead of Infinity, and so comes before HGVS_P.
  const addedRank = ({ role }: ColumnConfigEntry) => Math.min(rankOf(role), rankOf('CLINICAL_SIGNIFICANCE') + 0.5);
  const standsBefore = (column: ColumnConfigEntry) =>
    config.columns.find(({ role, call }) => {
      const rank = rankOf(call?.role ?? role);
      // Strictly greater, so an added column follows those of its own rank. Columns that do not
      // lead are no landmarks.
      return rank > addedRank(column) && rank < Infinity;
    });
  // Grouped by the very column object they go in front of. Those that found none are under
  // undefined.
  const places = Map.groupBy(
    added.toSorted((a, b) => addedRank(a) - addedRank(b)),
    standsBefore,
  );
  // The undefined at the end stands for the place behind the last column.
  const columns = [...config.columns, undefined].flatMap((column) => [
    ...(places.get(column) ?? []),
    ...(column ? [column] : []),
  ]);
  const viewPresets = config.viewPresets.map((view) => {
    const shown = new Set([...view.columnSettings.map(({ columnId }) => columnId), ...added.map(({ name }) => name)]);
    // A view takes over the order of all columns, and shows the added ones too.
    return { ...view, columnSettings: settingsOf(columns.filter(({ name }) => shown.has(name))) };
  });
  return { ...config, columns, viewPresets };
}

export function settingsOf(columns: readonly ColumnConfigEntry[]): BackendViewPreset['columnSettings'] {
  return columns.map(({ name, pinned = false }) => ({ columnId: name, visible: true, sticky: pinned }));
}
