import type { ColumnConfigEntry } from '#shared/table-database';

/** Whose calls a column holds, where its key does not say so: in another file they are another person's. */
export function personOfKey({ name, call }: Pick<ColumnConfigEntry, 'name' | 'call'>): string | undefined {
  return call && !name.endsWith(`_${call.sample}`) ? call.sample : undefined;
}
