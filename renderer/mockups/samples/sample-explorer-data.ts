/*
 * Makes random rows for the sample explorer and holds the lists its choices are drawn from. One
 * flag selects between two designs: the one that keeps deleted samples also gets more projects,
 * more labels and longer sequencing ids.
 */
import type { ExplorerSample } from './sample-explorer';

export const STATUSES = ['Resolved', 'Ready', 'In Compute', 'QC Failed', 'Archived'] as const;
export const SAMPLE_TYPES = ['Single', 'Trio', 'Pair', 'Cohort'] as const;

/** Whose screen this is. */
export const CURRENT_USER = { id: 101, name: 'Dr. Ingrid Falkner', initials: 'IF' };
/**
 * Typed as having at least one entry, which pick demands so that it can always return a value.
 */
export const USERS: readonly [{ id: number; name: string }, ...{ id: number; name: string }[]] = [
  CURRENT_USER,
  { id: 102, name: 'Bioinfo Team' },
  { id: 103, name: 'Dr. Tomas Reyle' },
  { id: 104, name: 'Unassigned' },
];

const PROJECTS = ['RareDisease_2024', 'Oncology_Pilot', 'Prenatal_Screening', 'PopGen_EU'] as const;
const MORE_PROJECTS = [...PROJECTS, 'Cardio_Seq_v2', 'Neuro_Panel_X'] as const;
const LABELS = ['urgent', 'proband', 'control', 're-sequenced', 'low-input'] as const;
const MORE_LABELS = [...LABELS, 'ffpe', 'trio-setup'] as const;

const DAY_MS = 86_400_000;

/** A whole number from `least` on, out of `count`. */
function draw(count: number, least = 0): number {
  // The upper end is excluded before the shift: draw(12, 1) gives 1 to 12, and draw(2, 2023) gives
  // 2023 or 2024.
  return Math.floor(Math.random() * count) + least;
}

function pick<T>(values: readonly [T, ...T[]]): T {
  return values[draw(values.length)] ?? values[0];
}

/** Other rows at each call. Some of them are deleted, where the design keeps deleted samples. */
export function generateDemoSamples(count: number, keepsDeleted: boolean): ExplorerSample[] {
  const now = Date.now();
  return Array.from({ length: count }, (_, index): ExplorerSample => {
    // Drawn ahead of the row because each is used twice: the status also decides on a progress,
    // and the assignee's name and id must match.
    const status = pick(STATUSES);
    const assignee = pick(USERS);
    // Spreading false adds no key, so deleted and progress are absent rather than false or
    // undefined. Ids run from 1001 and are unique within a call; names may repeat.
    return {
      status,
      assignedTo: assignee.name,
      assigneeId: assignee.id,
      createdAt: new Date(now - Math.random() * 180 * DAY_MS),
      ...(keepsDeleted && { deleted: Math.random() < 0.05 }),
      id: 1001 + index,
      name: `SMPL-${String(draw(10_000)).padStart(4, '0')}`,
      project: pick(keepsDeleted ? MORE_PROJECTS : PROJECTS),
      sequencingId: ['SEQ', draw(2, 2023), draw(12, 1), ...(keepsDeleted ? [draw(900, 100)] : [])].join('-'),
      type: pick(SAMPLE_TYPES),
      labels: Array.from({ length: draw(3) }, () => pick(keepsDeleted ? MORE_LABELS : LABELS)),
      metadata: { meanCoverage: draw(120, 20), reads: draw(500, 50) },
      ...(status === 'In Compute' && { progress: draw(90, 5) }),
      selected: false,
    };
  });
}
