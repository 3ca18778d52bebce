import type { WhereQueryExtended } from './query-model.ts';
import type { SemanticDescriptor } from './table-database.ts';

/** A saved query, owned by a user or an organisation. */
export interface FilterPreset {
  /** Equal to `fullName`. */
  id?: string;
  /** The user's login, or "@" and an organisation's name. */
  namespace: string;
  name: string;
  fullName: string;
  conditions?: WhereQueryExtended;
  /** Whose calls its conditions asked for, where their keys name nobody. */
  person?: string;
  description?: string;
  tags?: string[];
  /** The table type it is bound to; absent suits every table. */
  semanticDescriptor?: SemanticDescriptor;
}
