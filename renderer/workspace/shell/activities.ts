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
