import type { BackendColumnType, ColumnNumberFormat, TextStyle, WidthUnit } from '#shared/enumerations';
import type { ColorRule, ColumnConfigEntry, ColumnFilter, ColumnTemplate } from '#shared/table-database';

/** A column as the tables show it. A list of them is in display order; hidden ones keep their place. */
export interface TableColumn {
  key: string;
  name: string;
  multiValued?: boolean;
  columnType: BackendColumnType;
  format: ColumnNumberFormat;
  textStyle: TextStyle;
  sortable: boolean;
  filterable: boolean;
  filter?: ColumnFilter;
  colorRule?: ColorRule;
  description?: string;
  category?: string;
  configEntry?: ColumnConfigEntry;
  /** The entry's place in the configuration, which no reordering changes. */
  configIndex?: number;
  template?: ColumnTemplate;
  width: number;
  widthUnit: WidthUnit;
  visible: boolean;
  sticky?: boolean;
}

export function buildTableColumn(entry: ColumnConfigEntry, template?: ColumnTemplate): TableColumn {
  const width = entry.width ?? template?.width;
  return {
    key: entry.name,
    name: entry.label || template?.description || entry.name,
    multiValued: entry.multiValued ?? template?.multiValued ?? false,
    columnType: entry.type ?? template?.type ?? 'STRING',
    format: entry.formatOverride ?? template?.format ?? 'TEXT',
    textStyle: entry.textStyleOverride ?? template?.textStyle ?? 'DEFAULT',
    sortable: entry.sortable ?? template?.sortable ?? true,
    filterable: entry.filterable ?? true,
    filter: entry.filterOverride ?? template?.filter,
    colorRule: entry.colorRuleOverride ?? template?.colorRule,
    description: entry.vcfDescription ?? template?.description,
    category: entry.categoryOverride || template?.category,
    configEntry: entry,
    template,
    width: width?.value ?? 120,
    widthUnit: width?.unit ?? 'PX',
    visible: true,
    sticky: entry.pinned ?? false,
  };
}

/** The templates to fetch for these entries, each once. */
export function templateKeysOf(entries: readonly ColumnConfigEntry[]): string[] {
  return [...new Set(entries.map(templateKeyOf))];
}

/** The columns of a whole configuration. They remember its order, by which roles are looked up. */
export function buildTableColumns(
  entries: readonly ColumnConfigEntry[],
  templates: readonly ColumnTemplate[],
): TableColumn[] {
  const byKey = new Map(templates.map((template) => [template.key, template]));
  return entries.map((entry, configIndex) => ({
    ...buildTableColumn(entry, byKey.get(templateKeyOf(entry))),
    configIndex,
  }));
}

function templateKeyOf(entry: ColumnConfigEntry): string {
  return entry.template || 'TEXT';
}

/** A shown column that comes from no configuration, and so has no role. */
export function plainColumn(key: string, traits: Partial<TableColumn> = {}): TableColumn {
  return { ...buildTableColumn({ name: key }), configEntry: undefined, ...traits };
}

export function keysOf(columns: readonly TableColumn[]): string[] {
  return columns.map(({ key }) => key);
}

export function isNumericColumnType(type: BackendColumnType | undefined): boolean {
  return type === 'INTEGER' || type === 'FLOAT' || type === 'FREQUENCY';
}

export function isBooleanColumnType(type: BackendColumnType | undefined): boolean {
  return type === 'BOOLEAN';
}

export function isEnumColumnType(type: BackendColumnType | undefined): boolean {
  return type === 'ENUM';
}

/** What a column's filter panel takes its values to be. */
export function mapColumnTypeToDataType({ columnType, multiValued }: TableColumn) {
  switch (columnType) {
    case 'INTEGER':
      return multiValued ? 'list_of_integers' : 'integer';
    case 'FLOAT':
      return multiValued ? 'list_of_floats' : 'float';
    case 'FREQUENCY':
      return multiValued ? 'list_of_floats' : 'number';
    default:
      return multiValued ? 'list_of_strings' : 'text';
  }
}
