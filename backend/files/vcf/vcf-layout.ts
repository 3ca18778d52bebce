// What a VCF's table looks like when it opens: the order and widths of its columns, and its view "Basic".
import type { ColumnSemantic } from '#shared/enumerations';
import { OTHER_SAMPLES_KEY, type ColumnConfig, type ColumnConfigEntry } from '#shared/table-database';
import { rankOf, settingsOf, STRUCTURAL_ROLES } from '../../tables/column-order.ts';
import { fittingWidth } from '../../tables/column-width.ts';
import type { VcfColumn } from './vcf-columns.ts';

/** The filled cells of the first rows, by column key. */
type Cells = ReadonlyMap<string, string[]>;

/** Where no column has the role, the first of these stands in its place. The preferred one comes first. */
const STAND_INS: [ColumnSemantic, ((column: VcfColumn) => boolean)[]][] = [
  [
    'ALLELE_FREQUENCY',
    (['highest_af', 'exac_af', 'thousand_genomes_af', 'population_af'] as const).map(
      (meaning) => (column) => column.meaning === meaning,
    ),
  ],
  ['HGVS_C', [({ meaning }) => meaning === 'amino_acid_change']],
  ['GENOTYPE', [({ name }) => name === OTHER_SAMPLES_KEY]],
];

/** The columns in display order, and those of them that lead. */
export function arranged(columns: readonly VcfColumn[], cells: Cells): { columns: VcfColumn[]; leading: Set<string> } {
  const filled = (role: ColumnSemantic) => cells.get(columns.find((one) => one.role === role)?.name ?? '') ?? [];
  const structuralRows = Math.max(
    filled('SV_TYPE').length,
    filled('ALTERNATE_ALLELE').filter((alt) => /^<(?!\*|NON_REF)|[[\]]/.test(alt)).length,
  );
  const isStructural = structuralRows > filled('POSITION').length / 4;

  const places = new Map<VcfColumn | undefined, ColumnSemantic>();
  for (const [role, standIns] of STAND_INS) {
    if (role !== 'GENOTYPE' && columns.some((one) => one.role === role)) continue;
    places.set(standIns.map((isOne) => columns.find(isOne)).find(Boolean), role);
  }
  const rank = (column: VcfColumn) => {
    const role = places.get(column) ?? column.call?.role ?? column.role;
    if (isStructural && role === 'HGVS_C') return rankOf('HGVS_P');
    // Callers of small variants declare these too, for a few of their records.
    if (isStructural || !role || !STRUCTURAL_ROLES.includes(role)) return rankOf(role);
    return structuralRows > 0 ? rankOf('FILTER') + 0.5 : Infinity;
  };
  return {
    columns: columns.toSorted((a, b) => (rank(a) === rank(b) ? 0 : rank(a) - rank(b))),
    leading: new Set(columns.filter((column) => rank(column) < Infinity).map(({ name }) => name)),
  };
}

export function vcfColumnConfig(
  columns: readonly VcfColumn[],
  leading: ReadonlySet<string>,
  cells: Cells,
): ColumnConfig {
  const entries = columns.map((column): ColumnConfigEntry => {
    const { cell: _, ...entry } = column;
    return { ...entry, width: fittingWidth(entry, cells.get(entry.name) ?? []) };
  });
  const keyOf = (wanted: ColumnSemantic) => columns.find(({ role }) => role === wanted)?.name;
  const columnSettings = settingsOf(entries.filter(({ name }) => leading.has(name)));
  return {
    columns: entries,
    viewPresets: [{ id: 'basic', name: 'Basic', order: 1, columnSettings }],
    identifierColumnIds: ['chrom', 'pos', 'ref', 'alt'],
    extentColumnIds: { end: keyOf('END'), length: keyOf('SV_LENGTH') },
  };
}
