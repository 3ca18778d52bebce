import { HttpTestingController } from '@angular/common/http/testing';
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { expectRequest } from '../../frame/api/api.fixture';
import { first, press, textOf, type } from '../../screen.fixture';
import { presetIdentity } from '../presets/preset-name';
import { mount, where } from '../query.fixture';
import { SavedSqlQueryBrowserComponent } from './saved-sql-query-browser';

const RESOURCE = '/api-x/sql-queries';
const stored = {
  ...presetIdentity('@lab', 'rare'),
  conditions: { ...where('a=1'), sort: [{ name: 'pos' }] },
  description: 'Rare',
  tags: ['t'],
  semanticDescriptor: { authority: 'a', contentType: 'vcf', semanticVersion: '1' },
};

function setUp(inputs = {}) {
  const handleError = vi.fn();
  mount(SavedSqlQueryBrowserComponent, inputs, [{ provide: ErrorHandler, useValue: { handleError } }]);
  expectRequest('GET', RESOURCE).flush([stored]);
  return handleError;
}

function save(text: string): void {
  press('Edit');
  Object.assign(first('textarea'), { value: text }).dispatchEvent(new Event('input'));
  press('Save');
}

it.each([
  ['b=2', 'pos'],
  ['b=2 ORDER BY qual', 'qual'],
])('keeps what the form does not show when saving %s', (text, name) => {
  setUp();
  save(text);
  expect(expectRequest('POST', RESOURCE).request.body).toEqual({
    ...stored,
    conditions: { ...where('b=2'), sort: [{ name }] },
  });
});

it.each([
  ['a =', 0],
  ['a != 1', 1],
])('saves nothing for "%s" and keeps the form', (text, errors) => {
  const handleError = setUp();
  save(text);
  expect(textOf('h2')).toEqual(['Edit SQL Query']);
  expect(handleError).toHaveBeenCalledTimes(errors);
  TestBed.inject(HttpTestingController).verify();
});

it('starts a new query from the host’s conditions', () => {
  setUp({ showCreateForm: true, conditions: where('a=1 AND b=2') });
  type('Name', 'a b');
  expect(textOf('[role=alert] p')).toEqual(['Name can only contain letters, numbers, underscores, or hyphens.']);
  type('Name', 'new');
  press('Create');
  expect(expectRequest('POST', RESOURCE).request.body).toEqual({
    ...presetIdentity('ana', 'new'),
    conditions: where('a=1 AND b=2'),
  });
});

it('reports a failed delete', () => {
  const handleError = setUp();
  press('Delete');
  expectRequest('DELETE', RESOURCE).flush({}, { status: 403, statusText: 'Forbidden' });
  expect(handleError).toHaveBeenCalledOnce();
});
