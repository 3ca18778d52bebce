/*
 * Turns the query of the samples list into text to paste: a curl command and a Python script for
 * the same endpoint. Both builders take their parameters from one helper, so they carry the same
 * filters and differ only in how they write them. A separate check tells whether the query has
 * filters that neither command carries.
 */
import type { SamplesQuery } from './list-filters';

/**
 * The day is cut from the UTC text, which matches dates that samplesQueryIn reads as midnight UTC.
 */
const dayOf = (date?: Date) => date?.toISOString().slice(0, 10);

/** The filters that the commands carry, and of them those that are set. */
function parametersOf(query: SamplesQuery, yes: string) {
  const { page, pageSize, q, computationalStatus, experimentType, assignment, labels } = query;
  const all = {
    page,
    pageSize,
    includeDeleted: query.includeDeleted ? yes : undefined,
    q,
    computationalStatus,
    experimentType,
    assignment,
    labels: labels?.length ? labels : undefined,
    createdAfter: dayOf(query.createdAfter),
    createdBefore: dayOf(query.createdBefore),
  };
  return Object.entries(all).filter(([, value]) => value !== undefined && value !== '');
}

/**
 * An 'AND' would count too, but samplesQueryIn sets qOperator only for 'OR'.
 */
export function leavesFiltersOut(query: SamplesQuery): boolean {
  const { organization, sampleName, projectName, sequencingId, target, qOperator } = query;
  return [organization, sampleName, projectName, sequencingId, target, qOperator].some(Boolean);
}

export function buildCurlCommand(endpoint: string, query: SamplesQuery): string {
  // A list gives one pair for each element: labels ['a', 'b'] become labels=a&labels=b, where
  // Python gets "a,b".
  const pairs = parametersOf(query, 'true').flatMap(([key, value]) => [value].flat().map((one) => [key, String(one)]));
  // This encodes "!" too, which a shell expands inside double quotes.
  return `curl "${endpoint}?${new URLSearchParams(pairs)}" \\\n  -u YOUR_EMAIL:YOUR_API_KEY`;
}

export function buildPythonCommand(endpoint: string, query: SamplesQuery): string {
  // JSON.stringify escapes quotes and backslashes in a way Python also reads, and leaves numbers
  // bare.
  const entries = parametersOf(query, 'True').map(
    ([key, value]) => `    "${key}": ${JSON.stringify(Array.isArray(value) ? value.join(',') : value)}`,
  );
  return [
    'import requests',
    '',
    `url = "${endpoint}"`,
    'params = {',
    entries.join(',\n'),
    '}',
    'response = requests.get(url, params=params, auth=("YOUR_EMAIL", "YOUR_API_KEY"))',
    'response.raise_for_status()',
    'data = response.json()',
    `print(f"Total: {data.get('size')} analyses")`,
    "for analysis in data.get('analysis', []):",
    "    print(analysis.get('name'), '-', analysis.get('status'))",
  ].join('\n');
}
