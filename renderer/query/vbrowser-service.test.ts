/*
 * Checks the exact URL, parameters and body of three requests, without a server.
 */
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { expect, it } from 'vitest';
import { expectRequest, provideTestApi } from '../frame/api/api.fixture';
import { VBrowserService } from './vbrowser-service';

const RECORDS = '/api-x/v1/sample/a%2Fb%20%3F/table/databases/records';
/**
 * The slash, blank and question mark must arrive encoded, or they would split the path or start
 * the parameters.
 */
const SAMPLE = 'a/b ?';
const query = { offset: 100, pageSize: 50, columns: ['pos'], skipCount: true };

// Of the query, only `offset` is left in the body for a single row. The plus in `a+b` must become
// `%2B`, since a bare one is commonly decoded as a blank.
it.each<[string, (client: VBrowserService) => Observable<unknown>, string, unknown]>([
  ['by-row-id', (client) => client.getRecordByRowId(SAMPLE, query, 'db', 0), 'rowId=0', { offset: 100 }],
  ['export-csv', (client) => client.exportRecords(SAMPLE, query, 'db', 'csv'), 'force=false', query],
  [
    'distinct-values',
    (client) => client.getDistinctValues(SAMPLE, 'db', 'a+b'),
    'column=a%2Bb&maxDistinctValues=100',
    {},
  ],
])('asks for %s in the form that servers expect', (ending, call, params, body) => {
  call(TestBed.configureTestingModule({ providers: provideTestApi() }).inject(VBrowserService)).subscribe();
  const { request } = expectRequest('POST', `${RECORDS}/${ending}`);
  expect(request.params.toString()).toBe(`databaseId=db&${params}`);
  expect(request.body).toEqual(body);
});
