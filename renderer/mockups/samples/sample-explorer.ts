/**
 * Narrows, orders and describes the rows of the samples list. Filtering and sorting both return
 * new arrays and leave their input alone, so the list page can filter first and then sort what is
 * left. The query builder doesn't look at rows: it turns the same filters, with a page, into the
 * request that the list page shows as a preview.
 */
export interface ExplorerSample {
  id: number;
  name: string;
  project: string;
  sequencingId: string;
  type: string;
  status: string;
  assignedTo: string;
  assigneeId: number;
  createdAt: Date;
  labels: string[];
  metadata: { meanCoverage: number; reads: number };
  /** In percent, of samples that are in compute. */
  progress?: number;
  selected: boolean;
  deleted?: boolean;
}

/** What is empty or absent filters nothing. Dates are as date fields give them: "2024-05-10". */
export interface ExplorerFilters {
  searchQuery?: string;
  statusFilter?: string;
  typeFilter?: string;
  assignmentFilter?: number | null;
  createdAfterFilter?: string;
  createdBeforeFilter?: string;
  /** Only in the design that searches labels by themselves and keeps deleted samples. */
  labelFilter?: string;
  includeDeletedFilter?: boolean;
}

export type SortField = 'name' | 'status' | 'assignedTo';

export function filterSamples(samples: readonly ExplorerSample[], filters: ExplorerFilters): ExplorerSample[] {
  // An empty search is contained in every text, so it lets all rows through.
  const search = filters.searchQuery?.toLowerCase() ?? '';
  // Undefined stands for the design without a label field: the search then covers labels too, and
  // the deleted flag is not looked at. An empty string means that the field is there but blank, so
  // labels leave the search and filter nothing.
  const label = filters.labelFilter?.toLowerCase();
  // The chosen days are those that the table shows, in the user's own time.
  const after = filters.createdAfterFilter && new Date(`${filters.createdAfterFilter}T00:00:00`);
  // A date with a time but no zone is read as local time. A bare date would be read as UTC and
  // move the bounds by the user's offset.
  const before = filters.createdBeforeFilter && new Date(`${filters.createdBeforeFilter}T23:59:59`);

  return samples.filter((sample) => {
    const searched = [sample.name, sample.project, sample.sequencingId, ...(label === undefined ? sample.labels : [])];
    return (
      (label === undefined || filters.includeDeletedFilter || !sample.deleted) &&
      searched.some((text) => text.toLowerCase().includes(search)) &&
      (!label || sample.labels.some((text) => text.toLowerCase().includes(label))) &&
      (!filters.statusFilter || sample.status === filters.statusFilter) &&
      (!filters.typeFilter || sample.type === filters.typeFilter) &&
      (!filters.assignmentFilter || sample.assigneeId === filters.assignmentFilter) &&
      (!after || sample.createdAt >= after) &&
      (!before || sample.createdAt <= before)
    );
  });
}

export function sortSamples(
  samples: readonly ExplorerSample[],
  field: SortField | undefined,
  direction: 'asc' | 'desc',
): ExplorerSample[] {
  // Copies even when there is nothing to sort by, so callers get an array of their own either way.
  if (!field) return [...samples];
  const sign = direction === 'asc' ? 1 : -1;
  return samples.toSorted((first, second) => {
    const [a, b] = [first[field].toLowerCase(), second[field].toLowerCase()];
    // For "desc" the sign is -1, so a smaller first text gives 1 and goes behind. Equal texts give
    // 0, and the stable sort leaves them in input order in both directions.
    return a === b ? 0 : a < b ? -sign : sign;
  });
}

/** What the samples list would ask the server for. */
export function samplesQuery(filters: ExplorerFilters, page: number, pageSize: number): Record<string, unknown> {
  // A bare date is read as midnight UTC: "2024-05-10" gives "2024-05-10T00:00:00.000Z". An invalid
  // date would throw here.
  const midnightUtc = (day: string) => new Date(day).toISOString();
  // Spreading an empty string, null or undefined adds no key, so an unset filter is left out of
  // the query.
  return {
    page,
    pageSize,
    includeDeleted: filters.includeDeletedFilter ?? false,
    ...(filters.searchQuery && { q: filters.searchQuery }),
    ...(filters.statusFilter && { computationalStatus: filters.statusFilter }),
    ...(filters.typeFilter && { experimentType: filters.typeFilter }),
    ...(filters.assignmentFilter && { assignment: filters.assignmentFilter }),
    ...(filters.labelFilter && { labels: [filters.labelFilter] }),
    ...(filters.createdAfterFilter && { createdAfter: midnightUtc(filters.createdAfterFilter) }),
    ...(filters.createdBeforeFilter && { createdBefore: midnightUtc(filters.createdBeforeFilter) }),
  };
}
