/*
 * Translates the filters of the samples list between three forms: the texts of the address, the
 * form's values and the typed query for the service. filtersIn reads the address and puts an empty
 * value or the default for what it cannot use. addressOf goes the other way and leaves out
 * defaults, while samplesQueryIn builds on filtersIn and turns ids, dates and the label into their
 * own types.
 */
import type { ParamMap, Params } from '@angular/router';
import { calendarDate } from '#shared/calendar-date';
import { ExperimentType, memberFor } from '#shared/enumerations';
import type { ComputationalStatus } from '#shared/sample';
import { numberIn, pageIn } from '../address-form';
import type { QueryOperator } from '../query-operator-switch';
import type { AnalysesListQuery } from '../samples-service';

/**
 * A status of the address that is not listed here is dropped by filtersIn.
 */
export const STATUSES: readonly ComputationalStatus[] = [
  'OK',
  'NO_MDB',
  'NO_MITO',
  'NO_CNV',
  'READY',
  'IN_COMPUTE',
  'QC_FAILED',
  'ARCHIVED',
  'RESOLVED',
];

export const PAGE_SIZES = [10, 25, 50, 100, 200, 500, 1000];
const DEFAULT_PAGE_SIZE = 50;

export type ListFilters = ReturnType<typeof filtersIn>;

/** Named as in the address. Ids stay texts, as a select holds them; what is absent or does not parse is empty. */
export function filtersIn(params: ParamMap) {
  const text = (key: string) => params.get(key) ?? '';
  // The fallback stands inside String, since String(undefined) would be the text "undefined" and
  // count as a set filter.
  const id = (key: string) => String(numberIn(params.get(key)) ?? '');
  const day = (key: string) => calendarDate(text(key)) ?? '';
  const qOperator: QueryOperator = text('qOperator') === 'OR' ? 'OR' : 'AND';
  return {
    q: text('q'),
    computationalStatus: String(STATUSES.find((status) => status === text('computationalStatus')) ?? ''),
    experimentType: String(memberFor(ExperimentType, text('experimentType')) ?? ''),
    assignment: id('assignment'),
    organization: id('organization'),
    labels: text('labels'),
    createdAfter: day('createdAfter'),
    createdBefore: day('createdBefore'),
    includeDeleted: text('includeDeleted') === 'true',
    sampleName: text('sampleName'),
    projectName: text('projectName'),
    sequencingId: text('sequencingId'),
    target: text('target'),
    qOperator,
  };
}

export const pageSizeIn = (params: ParamMap) => numberIn(params.get('pageSize'), 1000) ?? DEFAULT_PAGE_SIZE;

/** Those that differ from their defaults. */
export function filtersSet({ qOperator, ...others }: ListFilters): Params {
  // 'AND' is the default and becomes false here, so the filter below drops it along with empty
  // texts and false.
  const all = { ...others, qOperator: qOperator === 'OR' && qOperator };
  return Object.fromEntries(Object.entries(all).filter(([, value]) => value));
}

export function addressOf(filters: ListFilters, page: number, pageSize: number): Params {
  // The page is written even when it is 1, the size only when it is not 50: page 2 with 50 rows
  // gives just { page: 2 }.
  return { page, ...(pageSize !== DEFAULT_PAGE_SIZE && { pageSize }), ...filtersSet(filters) };
}

export type SamplesQuery = AnalysesListQuery & { page: number; pageSize: number };

export function samplesQueryIn(params: ParamMap): SamplesQuery {
  const filters = filtersIn(params);
  const { assignment, organization, labels, createdAfter, createdBefore, includeDeleted } = filters;
  // The order matters: the spread brings texts such as organization '7', and the typed fields
  // after it replace them, here with 7. includeDeleted comes back as false where the spread left
  // it out.
  return {
    page: pageIn(params),
    pageSize: pageSizeIn(params),
    ...filtersSet(filters),
    includeDeleted,
    assignment: numberIn(assignment),
    organization: numberIn(organization),
    labels: labels ? [labels] : undefined,
    createdAfter: createdAfter ? new Date(createdAfter) : undefined,
    createdBefore: createdBefore ? new Date(createdBefore) : undefined,
  };
}
