// Which of a file's columns the browser shows, and in which order.
import type { BrowsedPage } from '#shared/api/variant-browser';
import { isAmong } from '../../table/dataframe/column-layouts';
import type { DataframeColumn } from '../../table/dataframe/dataframe-column';

export interface BrowserColumns {
  columnsAvailable: readonly DataframeColumn[];
  columnsVisible: readonly DataframeColumn[];
}

export const NO_COLUMNS: BrowserColumns = { columnsAvailable: [], columnsVisible: [] };

export const LOCALIZATION: DataframeColumn = { name: 'localization', type: 'computed' };

/**
 * Gives the order as well as the choice: columns that a file lacks are skipped, and its columns
 * not named here start hidden.
 */
const defaultVisibleColumns = `
  localization gene acmg_verdict acmg_effects gt hgvs_p hgvs_c depth vaf qual acmg_points acmg_criteria
  AF_mnp_freebayes kwt_count ann_kwtann AF_kwt AF_gnomad4 AF_gnomad4_exome
  AF_gnomad AF_gnomad_exome nhomalt_gnomad4 nhomalt_gnomad4_exome
  AC_gnomad4 AC_gnomad4_exome CLNSIG_clinvar CLNREVSTAT_clinvar CLNDN_clinvar CLNSIGCONF_clinvar nb_CLNSIG_clinvar_nb
  nb_CLNDN_clinvar_nb disease_hgmd nb_diseases_hgmd_nb REVEL_score_dbnsfp score_alphamissense AC_XY_gnomad4
  AC_XY_gnomad4_exome max_spliceai acmg_inheritance acmg_transcript region_distance`
  .trim()
  .split(/\s+/);

/** The user's choice stays while the answers name the same columns, in whatever order. */
export function columnsFor({ fields = [], calls }: BrowsedPage, before: BrowserColumns): BrowserColumns {
  // Keyed by name, so a name that comes twice counts once. The computed column comes first, as the
  // fields of the answer are added after it.
  const byName = new Map([LOCALIZATION, ...fields].map((column) => [column.name, column]));
  const known = before.columnsAvailable;
  // Equal size and every known name found mean the same set of names. Handing back the same object
  // also keeps a signal that holds it from changing. The first answer gets past this, as nothing
  // is known yet while at least the computed column is in the map.
  if (known.length === byName.size && known.every(({ name }) => byName.has(name))) return before;
  // One of the others may be the patient.
  const names = defaultVisibleColumns.flatMap((name) =>
    name === 'gt' ? [name, ...(calls?.otherGenotypes ?? [])] : name,
  );
  // The available columns keep the order of the answer, the visible ones that of the defaults.
  return {
    columnsAvailable: [...byName.values()],
    columnsVisible: names.flatMap((name) => byName.get(name) ?? []),
  };
}

/** Before the first visible column that follows it in the list of all. */
export function withColumnShown(columns: BrowserColumns, column: DataframeColumn): BrowserColumns {
  const { columnsAvailable, columnsVisible } = columns;
  if (isAmong(columnsVisible, column)) return columns;
  // Compares names, because the same column can be another object after a new answer.
  const placeOf = ({ name }: DataframeColumn) => columnsAvailable.findIndex((one) => one.name === name);
  const place = placeOf(column);
  const next = place < 0 ? -1 : columnsVisible.findIndex((visible) => placeOf(visible) > place);
  // With chr, pos, ref, alt, qual and gene available after localization, and localization, gene
  // and qual visible, chr has place 1. The first visible column with a higher place is gene, so
  // chr goes in at index 1. If none follows, or the column is unknown, Infinity appends it.
  return { columnsAvailable, columnsVisible: columnsVisible.toSpliced(next < 0 ? Infinity : next, 0, column) };
}

export function withColumnHidden(columns: BrowserColumns, column: DataframeColumn): BrowserColumns {
  return { ...columns, columnsVisible: columns.columnsVisible.filter(({ name }) => name !== column.name) };
}

/**
 * The new order replaces the list of all columns, so it has to hold the hidden ones too; a column
 * missing from it would be lost from both lists.
 */
export function inOrder({ columnsVisible }: BrowserColumns, order: readonly DataframeColumn[]): BrowserColumns {
  return { columnsAvailable: order, columnsVisible: order.filter((column) => isAmong(columnsVisible, column)) };
}
