/*
 * Builds, names and sorts the entries of the workspace manager. A new entry exists just in memory,
 * marked by isNew and a temporary id, and has the same shape as a saved workspace so that both can
 * share one list.
 */
import type { Workspace } from '#shared/workspace';

export interface ManagerEntry extends Workspace {
  /** Made in the dialog and not saved yet. */
  isNew?: boolean;
}

export function unsavedEntry(name: string, notes: string, now = new Date()): ManagerEntry {
  return {
    id: `temp-${now.getTime()}`,
    name,
    status: 'DRAFT',
    phenotype: { description: notes },
    createdAt: now.toISOString(),
    isNew: true,
  };
}

export function generateNewName(now = new Date()): string {
  // getMonth counts from 0, so March gives 2 and needs the added 1. Padding then makes it "03".
  // The parts are in local time.
  const parts = [now.getMonth() + 1, now.getDate(), now.getHours(), now.getMinutes(), now.getSeconds()];
  return `Workspace ${now.getFullYear()}-${parts.map((part) => String(part).padStart(2, '0')).join('-')}`;
}

export function nameOf({ name }: ManagerEntry): string {
  // An empty name also gets the placeholder, which ?? would let through.
  return name || 'Untitled Workspace';
}

export function getPhenotypeDescription({ phenotype }: ManagerEntry): string {
  return phenotype?.description ?? '';
}

/** The date of the furthest stage reached, which need not be the latest date. */
export function getLastModified({ archivedAt, finalAt, reviewAt, createdAt }: ManagerEntry): Date | undefined {
  const date = archivedAt ?? finalAt ?? reviewAt ?? createdAt;
  return date ? new Date(date) : undefined;
}

export function lastModifiedFirst(entries: readonly ManagerEntry[]): ManagerEntry[] {
  // toSorted returns a new array, so the caller's entries keep their order.
  return entries.toSorted((a, b) => {
    const [first, second] = [getLastModified(a), getLastModified(b)];
    return first && second ? second.getTime() - first.getTime() : 0;
  });
}
