/*
 * Mounts the picker with a value and a scope, answers its list and upload requests, and reads the
 * options back from the page. The first test follows the name of the chosen file through changes
 * of scope and value, the second a file from its checks to its place in the list.
 */
import { provideRouter } from '@angular/router';
import { expect, it, vi } from 'vitest';
import { expectRequest, takeRequests } from '../../frame/api/api.fixture';
import { mount, pageText } from '../../query/query.fixture';
import { all, answer, rendered, textOf } from '../../screen.fixture';
import { chooseFiles, FILES, managedFile } from '../uploaded-files/uploaded-files.fixture';
import { BedFilePicker } from './bed-file-picker';

const chosenText = () => all('option').find((option) => Reflect.get(option, 'selected'))?.textContent;

it('always shows the file that the form would send, and never the files of a former scope', async () => {
  const { update } = mount(BedFilePicker, { value: 'id-a.bed' }, [provideRouter([])]);
  await answer('GET', FILES, [managedFile('a.bed', { displayName: 'Exome' })]);
  expect(chosenText()).toBe('Exome (Personal)');

  // The new scope's list fails, so the old files go. The chosen one stays as an extra option under
  // the name learnt before.
  update({ organizationId: 9 });
  await answer('GET', FILES, {}, 500);
  expect(textOf('option')).toEqual(['No filtering (Whole Genome)', 'Exome (Personal)', 'Upload new BED file...']);
  expect(chosenText()).toBe('Exome (Personal)');

  // A new value has no remembered name, so it is taken from `present`.
  update({ value: 'gone', present: { id: 'gone', name: 'panel.bed (deleted)' } });
  expect(chosenText()).toBe('panel.bed (deleted)');
});

it('checks a file before it is sent, and chooses the one that was stored', async () => {
  const { shown } = mount(BedFilePicker, { value: 'custom', organizationId: 9 }, [provideRouter([])]);
  await answer('GET', FILES, [managedFile('old.bed')]);
  const refused: [File, string][] = [
    [new File(['1\t1\t5'], 'my panel.bed'), 'may contain only letters'],
    [new File(['track name=x'], 'panel.bed'), 'no data rows found'],
  ];
  // The first file fails by its name, the second passes that check and fails by its content.
  for (const [file, message] of refused) {
    chooseFiles(file);
    await vi.waitFor(() => expect(pageText()).toContain(message));
  }
  expect(takeRequests()).toEqual([]);

  chooseFiles(new File(['1\t1\t5'], 'panel.bed'));
  const upload = await vi.waitFor(() => expectRequest('POST', FILES));
  expect(upload.request.params.get('organizationId')).toBe('9');
  upload.flush(managedFile('panel.bed'));
  await rendered();
  expect([shown.value(), chosenText()]).toEqual(['id-panel.bed', 'panel.bed (Organization)']);
  // The stored file is put in front without the list being fetched again.
  expect(textOf('option').slice(1, 3)).toEqual(['panel.bed (Organization)', 'old.bed (Organization)']);
  expect(pageText()).not.toContain('Click to select');
});
