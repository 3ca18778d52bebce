/*
 * Builds ten made-up samples from compact rows and narrows them by search text, status and
 * project. The same filters can also be turned into a query string, so a change to what counts as
 * a set filter has to be made in both functions. Nothing here keeps state: filtering returns a new
 * array and leaves the samples as they are.
 */
import type { ExperimentType } from '#shared/enumerations';

export interface MockSample {
  id: string;
  publicId: string;
  name: string;
  project: string;
  sequencingId?: string;
  status: string;
  experimentType?: ExperimentType;
  labels?: readonly string[];
  statistics?: { reads: number; quality: number };
}

export interface SampleFilters {
  searchTerm: string;
  status: string;
  project: string;
}

/**
 * Letter, project, run, status, experiment type, reads and quality, in the order the map below
 * unpacks them; whatever follows becomes the labels.
 */
type Row = [string, string, string, string, ExperimentType, number, number, ...string[]];

const ROWS: readonly Row[] = [
  ['A', 'Alpha Genome', '98432-XYZ', 'Completed', 'WGS', 45.2, 32, 'urgent', 'clinical'],
  ['B', 'Alpha Genome', '98433-XYZ', 'Completed', 'WGS', 42.1, 31],
  ['C', 'Beta Transcriptome', '11234-ABC', 'In Progress', 'RNASEQ', 12.5, 28],
  ['D', 'Gamma Epigenome', '44521-DEF', 'Failed', 'METHYLATION', 2.1, 14],
  ['E', 'Alpha Genome', '98434-XYZ', 'Pending', 'WGS', 0, 0, 're-run'],
  ['F', 'Beta Transcriptome', '11235-ABC', 'Completed', 'RNASEQ', 38.9, 30],
  ['G', 'Delta Metagenome', '77654-GHI', 'Completed', 'MULTI', 55.4, 34],
  ['H', 'Delta Metagenome', '77655-GHI', 'In Progress', 'MULTI', 22, 29],
  ['I', 'Alpha Genome', '98435-XYZ', 'Completed', 'WGS', 41, 31],
  ['J', 'Beta Transcriptome', '11236-ABC', 'Pending', 'RNASEQ', 0, 0],
];

export const DEMO_SAMPLES: readonly MockSample[] = ROWS.map(
  ([letter, project, run, status, experimentType, reads, quality, ...labels], index) => {
    // The number comes from the row's position, so the third row gives PUB-003 and SMPL-003-C, and
    // moving a row renumbers it.
    const number = String(index + 1).padStart(3, '0');
    return {
      id: String(index + 1),
      publicId: `PUB-${number}`,
      name: `SMPL-${number}-${letter}`,
      project,
      sequencingId: `SEQ-${run}`,
      status,
      experimentType,
      labels,
      statistics: { reads, quality },
    };
  },
);

/** The search text counts as typed, blanks included. */
export function filterSamples(samples: readonly MockSample[], filters: SampleFilters): MockSample[] {
  // An empty text is part of every string, so without a search term all samples pass this test.
  const wanted = filters.searchTerm.toLowerCase();
  return samples.filter(
    ({ name, sequencingId = '', publicId, status, project }) =>
      [name, sequencingId, publicId].some((text) => text.toLowerCase().includes(wanted)) &&
      (!filters.status || status === filters.status) &&
      (!filters.project || project === filters.project),
  );
}

/** The request to the public API that gives the same rows. */
export function apiQuery({ project, status, searchTerm }: SampleFilters): string {
  // The key order sets the order in the query, and blank values drop out: a status of Completed
  // alone gives ?status=Completed.
  const given = Object.entries({ project, status, search: searchTerm }).filter(([, value]) => value);
  return given.length > 0 ? `?${new URLSearchParams(given)}` : '';
}
