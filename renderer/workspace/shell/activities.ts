/*
 * Lists the rail's activities for web and for desktop, and works out which notebook pages a given
 * rail has no button for.
 */
import { BUILT_IN_TITLES } from '../../notebook/layout/editor-type';
import type { Activity } from '../bars/activity-bar';

export const WEB_ACTIVITIES: readonly Activity[] = [
  { id: 'case', label: 'Case' },
  { id: 'overview', label: 'Variants of Interest', buttonText: 'Notebook' },
  { id: 'analysis', label: 'Analysis' },
  { id: 'report', label: 'Report' },
  { id: 'qc', label: 'QC' },
  { id: 'files', label: 'Files' },
  { id: 'history', label: 'History' },
];

export const DESKTOP_ACTIVITIES = WEB_ACTIVITIES.filter(({ id }) => id === 'analysis' || id === 'qc');

/** What one does with a notebook, for a screen whose rail has no buttons for it. */
export function notebookLinks(rail: readonly Activity[]): Activity[] {
  // The web rail has all three pages and yields an empty list; the desktop rail has none and
  // yields all three, in this order.
  return (['overview', 'report', 'history'] as const)
    .filter((page) => rail.every(({ id }) => id !== page))
    .map((id) => ({ id, label: BUILT_IN_TITLES[id] }));
}
