/*
 * Checks that the files tab offers its upload after a successful answer and not after a 404. The
 * details are fetched by the test itself, because the tab asks for the files alone.
 */
import { provideRouter } from '@angular/router';
import { TestBed } from '@angular/core/testing';
import { provideToastr } from 'ngx-toastr';
import { expect, it } from 'vitest';
import { mount } from '../../query/query.fixture';
import { answer, rendered, textOf } from '../../screen.fixture';
import { PageSampleState } from '../page-sample-state';
import { FilesComponent } from './files';

it.each([
  [200, ['Upload additional files']],
  [404, []],
])('offers an upload only for a sample that one may see: answer %i', async (status, offered) => {
  mount(FilesComponent, { sampleId: '7' }, [provideRouter([]), provideToastr()]);
  TestBed.inject(PageSampleState).fetchDetails('7');
  await answer('GET', '/api2/sample/details', { summary: { name: 'S' } }, status);
  await answer('GET', '/api2/sample/files', { inputFiles: [], files: [] }, status);
  await rendered();
  // Looks for the HTML `summary` element, not the record of that name.
  expect(textOf('summary')).toEqual(offered);
});
