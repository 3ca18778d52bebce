// What a table database says about its columns, and the pages of rows it answers with.
import type { ColumnMeaning } from '#shared/column-meaning';
import type {
  BackendColumnType,
  ColorScaleKind,
  ColumnNumberFormat,
  ColumnSemantic,
  TableVariantType,
  TextStyle,
  WidthUnit,
} from '#shared/enumerations';
import type { Condition, ConditionGroup } from './query-model.ts';

/** The type of a table. Two are the same only when all three fields are. */
export interface SemanticDescriptor {
  authority: string;
  contentType: string;
  semanticVersion: string;
}

/** A colour is a CSS colour or the name of one of the theme's ("pathogenic", "likely-benign", "muted" ...). */
export interface ColorRule {
  type?: ColorScaleKind;
  /** The ends of a gradient travel with the column but colour nothing. */
  lowColor?: string;
  highColor?: string;
  lowValue?: number;
  highValue?: number;
  colorThresholds?: { value: number; colorClass: string }[];
  /** The value "*" stands for any value. */
  valueColors?: { value: string | number; color: string }[];
}

/** A quick filter. In its column names "${name}" stands for the key of the column it is applied to. */
export interface ColumnFilterPreset {
  key: string;
  label: string;
  query: Condition | ConditionGroup;
}

export interface ColumnFilter {
  presets: ColumnFilterPreset[];
}

export interface ColumnWidth {
  value?: number;
  unit?: WidthUnit;
}

/** Defaults that the columns of many databases share. */
export interface ColumnTemplate {
  key: string;
  description?: string;
  type?: BackendColumnType;
  multiValued?: boolean;
  format?: ColumnNumberFormat;
  textStyle?: TextStyle;
  sortable?: boolean;
  filter?: ColumnFilter;
  colorRule?: ColorRule;
  category?: string;
  width?: ColumnWidth;
}

export interface ColumnConfigEntry {
  /** The column's key in rows and queries. */
  name: string;
  label?: string;
  type?: BackendColumnType;
  /** The key of a `ColumnTemplate`; "TEXT" when absent. */
  template?: string;
  role?: ColumnSemantic;
  /** What it holds. Several columns can hold the same, while only one has the role of it. */
  meaning?: ColumnMeaning;
  /** On a column of one sample: whose it is, and what it tells of their call. Only one sample's columns have a `role`. */
  call?: { sample: string; role?: ColumnSemantic };
  source?: string;
  /** "Annotate" added it to the file's own columns, whose word comes first. */
  isAdded?: boolean;
  vcfDescription?: string;
  width?: ColumnWidth;
  multiValued?: boolean;
  /**
   * Of the chromosomes of a file that may be on hg19: what it calls the mitochondrion of hg38, and what that is to be called
   * elsewhere. Empty where its "chrM" can be an older sequence.
   */
  mitochondrionNames?: Record<string, string>;
  /** The cell is one text, but holds several values between any of these characters. Filters go by the values. */
  itemSeparators?: string;
  /** Of its several numbers the first is the reference allele's, such as its reads. Filters go by the others. */
  beginsWithReference?: boolean;
  sortable?: boolean;
  filterable?: boolean;
  formatOverride?: ColumnNumberFormat;
  textStyleOverride?: TextStyle;
  filterOverride?: ColumnFilter;
  colorRuleOverride?: ColorRule;
  categoryOverride?: string;
  /** The cell is that of one transcript among several. Under this key a row lists the values of them all. */
  allEntriesKey?: string;
  /** In its place, for a column whose further values are only filtered by, and never shown. */
  otherEntries?: OtherEntries;
  /** An INTEGER column whose file may break that promise in any row. */
  admitsFractions?: boolean;
  /** The table opens with the column pinned. */
  pinned?: boolean;
}

/** Many columns share the hidden text `key`: "&&7&a&b&&9&c" says that part 7 is also a and b, and part 9 also c. */
export interface OtherEntries {
  key: string;
  part: number;
}

/**
 * The column that keeps what splitting a VCF line by allele takes from its calls: the line's ALT, then "name=genotype"
 * as written for each sample that has columns. Empty for a line with one alternate allele.
 */
export const WRITTEN_CALLS_KEY = 'multiallelic_calls';

/** The column with the genotypes of a file's further samples, where they are too many to have columns. */
export const OTHER_SAMPLES_KEY = 'other_samples';

/** Keys that fit every table with such a fact: where no column has the key itself, it names the one with the role. */
export const ROLE_KEYS: ReadonlyMap<string, ColumnSemantic> = new Map([
  ['gene', 'GENE_SYMBOL'],
  ['consequence', 'CONSEQUENCE'],
  ['impact', 'FUNCTIONAL_CLASS'],
]);

/**
 * Not a column, but a condition on where a row lies: `place = 'chr2:100-200'` finds all that overlaps the range, and a
 * breakend by its mate too; `place = 'chr2:100'` what begins or ends there.
 */
export const PLACE_KEY = 'place';

/** A read-only layout that comes with a database. Applying it hides every column it does not list. */
export interface BackendViewPreset {
  id: string;
  name: string;
  order?: number;
  columnSettings: { columnId: string; visible?: boolean; sticky?: boolean }[];
}

export interface ColumnConfig {
  columns: ColumnConfigEntry[];
  viewPresets: BackendViewPreset[];
  /** The columns whose values together identify a row. */
  identifierColumnIds: string[];
  /** The columns that tell symbolic alleles with one start apart. */
  extentColumnIds?: { end?: string; length?: string };
  tableVariantType?: TableVariantType | null;
  /** Of a VCF: how many samples it has, with or without columns, and the child that its pedigree names. */
  samples?: { count: number; child?: string };
}

export type CellScalar = string | number | boolean | null;
export type CellValue = CellScalar | CellScalar[];

export interface TableRecord {
  /** The row's id within its database, whatever the query. */
  _row_number: number;
  [columnKey: string]: CellValue | undefined;
}

export interface RecordField {
  name: string;
  /** "String", "Integer" or "Float"; anything else reads as text. */
  type: string;
  multiValued?: boolean;
  /** Whose calls it holds, where its name does not say so. */
  person?: string;
}

export interface RecordsPage {
  records: TableRecord[];
  /** Only when the query asked for a count. */
  totalSize?: number;
  /** Only while the table holds just the beginning of its file: the number of rows that were searched. */
  firstRows?: number;
  fields?: RecordField[];
  pageSize?: number;
  offset?: number;
}

export interface DistinctValues {
  values: { value: CellScalar; count: number }[];
}

/** The body of a failed export. With both counts, the export was refused for its size. */
export interface ExportErrorBody {
  rowCount?: number;
  maxRows?: number;
  message?: string;
  detail?: string;
}

export type ExportFormat = 'xlsx' | 'csv';
