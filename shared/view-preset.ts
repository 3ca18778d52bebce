import type { SemanticDescriptor } from '#shared/table-database';

export interface ViewPresetColumn {
  /** The column's display name; most ways of applying a preset also accept its key. */
  name: string;
  visible: boolean;
  sticky?: boolean;
}

/** A saved column layout of a user or an organisation. */
export interface ViewPreset {
  /** Always written equal to `fullName`. */
  id?: string;
  /** A login, or "@" and the name of an organisation. */
  namespace: string;
  name: string;
  fullName: string;
  columns: ViewPresetColumn[];
  /** Absent when the preset is offered for every table. */
  semanticDescriptor?: SemanticDescriptor;
}

export interface DefaultViewPreset {
  semanticDescriptor: SemanticDescriptor;
  selectedColumnsFullName: string;
}

export interface UserSettings {
  defaultViewPresets: DefaultViewPreset[];
}
