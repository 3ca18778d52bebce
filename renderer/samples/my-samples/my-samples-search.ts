/*
 * Translates the filters of "My samples" between the page's address, the form and the list
 * request. An address is read with a default for whatever is missing, and written back so that
 * reading it again gives the same filters.
 */
import type { ParamMap, Params } from '@angular/router';
import { tidyLabels } from '#shared/sample-labels';
import { numberIn } from '../address-form';
import type { QueryOperator } from '../query-operator-switch';
import type { AnalysesListQuery } from '../samples-service';

export interface MySamplesFilters {
  query: string;
  includeDeleted: boolean;
  status: string;
  labels: readonly string[];
  /** A user's id as a select holds it; "0" is anybody. */
  assignment: string;
  qOperator: QueryOperator;
}

export type MySamplesSearch = MySamplesFilters & { page: number };

/**
 * Any operator but "OR" counts as "AND", and an absent assignment becomes "0".
 */
export function filtersIn(params: ParamMap): MySamplesFilters {
  return {
    query: params.get('q') ?? '',
    includeDeleted: params.get('includeDeleted') === 'true',
    status: params.get('status') ?? '',
    labels: tidyLabels(params.get('labels')?.split(',') ?? []),
    assignment: String(numberIn(params.get('assignment')) ?? 0),
    qOperator: params.get('qOperator') === 'OR' ? 'OR' : 'AND',
  };
}

/**
 * New filters start again at page 1. Parameters that are undefined are left out by the router, so
 * "AND" and an empty status do not show in the address.
 */
export function addressOf({ query, includeDeleted, status, labels, assignment, qOperator }: MySamplesFilters): Params {
  return {
    includeDeleted,
    q: query,
    page: 1,
    status: status || undefined,
    labels: labels.join(','),
    assignment: numberIn(assignment),
    qOperator: qOperator === 'OR' ? qOperator : undefined,
  };
}

export function listQueryOf(search: MySamplesSearch): AnalysesListQuery {
  const { query, page, includeDeleted, labels, status, assignment, qOperator } = search;
  return {
    q: query,
    page,
    pageSize: 100,
    includeDeleted,
    labels,
    assignment: numberIn(assignment),
    computationalStatus: status,
    qOperator: qOperator === 'OR' ? qOperator : undefined,
  };
}
