// The classes of a sample's status badges. The server may send any text; only these have a colour.

const ANALYSIS_COLORS = new Map([
  ['Solved', 'text-success'],
  ['In Progress', 'text-primary'],
  ['Negative', 'text-secondary'],
  ['Reported', 'text-accent'],
]);

const COMPUTATION_COLORS = new Map([
  ['Finished', 'text-success'],
  ['Running', 'text-warning animate-pulse'],
  ['Failed', 'text-error'],
]);

export function getStatusColor(analysisStatus: string): string {
  const color = ANALYSIS_COLORS.get(analysisStatus);
  return color ? `tag border border-current/25 ${color}` : 'tag text-secondary';
}

export function getCompStatusColor(computationalStatus: string): string {
  return `tag border border-current/25 ${COMPUTATION_COLORS.get(computationalStatus) ?? 'text-secondary'}`;
}
