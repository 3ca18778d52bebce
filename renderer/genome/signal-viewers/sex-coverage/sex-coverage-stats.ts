import { isRecord, parsePythonJson } from '#shared/json';

export const AXES = ['xratio', 'yratio', 'xmap', 'ymap', 'totalmap', 'xheterozygosity', 'srymap'] as const;
export type Metric = (typeof AXES)[number];

/** What the pipeline writes into a sample's ".sexcov.json". */
export type SexCoverageStats = { name?: string } & Partial<Record<Metric, number>>;

/** A metric that is null, or no number, is missing: as 0 it would pass for a sample without a Y chromosome. */
export function parseSexCoverage(text: string): SexCoverageStats {
  const body = parsePythonJson(text);
  if (!isRecord(body) || Array.isArray(body)) throw new Error('The file holds no coverage statistics.');
  const stats: SexCoverageStats = typeof body['name'] === 'string' ? { name: body['name'] } : {};
  for (const metric of AXES) {
    const value = body[metric];
    if (typeof value === 'number' && Number.isFinite(value)) stats[metric] = value;
  }
  return stats;
}
