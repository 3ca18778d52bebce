/*
 * Drives one library section through faked HTTP answers: sorting, searching, uploading by drop,
 * and deleting. Several tests look at failures, where the section must neither claim to be empty
 * nor forget a file that the server still has. Each test opens the section and, but for the last,
 * answers its first list request before acting on it.
 */
import { expect, it } from 'vitest';
import { takeRequests } from '../../frame/api/api.fixture';
import { FileExporter, WebFileExporter } from '../../frame/runtime/file-exporter';
import { mount, pageText } from '../../query/query.fixture';
import { answer, answeredRequest, first, press, rendered, textOf } from '../../screen.fixture';
import { formatSize, NamespaceSection } from './namespace-section';

const FILES = '/api-x/v1/managed-files';
/**
 * The name doubles as the id, so a file can be addressed by its name in the DELETE request.
 */
const stored = (originalFilename: string, sizeBytes = 1, day = 1) => ({
  id: originalFilename,
  originalFilename,
  sizeBytes,
  uploadedAt: `2025-03-0${day}T12:00:00Z`,
});
const names = () => textOf('td > .font-medium');

function open(inputs = {}) {
  return mount(NamespaceSection, { label: 'lab', organizationId: 7, fileType: 'BED_TARGET', ...inputs }, [
    { provide: FileExporter, useClass: WebFileExporter },
  ]);
}

/**
 * A plain event with a dataTransfer attached stands in for a real drop, and the file is empty
 * because only its name matters here.
 */
async function drop(name: string): Promise<void> {
  first('section').dispatchEvent(Object.assign(new Event('drop'), { dataTransfer: { files: [new File([''], name)] } }));
  await rendered();
}

it('sorts by its headings and searches the shown name', async () => {
  const { update } = open();
  await answer('GET', FILES, [stored('a', 9, 1), { ...stored('x', 10, 3), displayName: 'B_tpl' }, stored('c', 9, 2)]);
  // Before any click the newest comes first: the days are 3, 2 and 1.
  expect(names()).toEqual(['B_tpl', 'c', 'a']);
  // "a" and "c" are both 9 bytes and keep the order in which they arrived, even when the second
  // click on Size reverses the direction. Once sorted, the heading bears an arrow, hence "Size ↑".
  // By name, "B_tpl" falls between "a" and "c" because case is ignored.
  for (const [heading, order] of Object.entries({ Size: 'a c B_tpl', 'Size ↑': 'B_tpl a c', Name: 'a B_tpl c' })) {
    press(heading);
    expect(names().join(' ')).toBe(order);
  }
  update({ searchTerm: ' TPL ' });
  expect(names()).toEqual(['B_tpl']);
  // "x" is the original filename of a file that is shown as "B_tpl", so it must not match.
  update({ searchTerm: 'x' });
  expect(pageText()).toContain('No files match your search.');
});

it('does not let a failed list pass for an empty one, nor for the one file that is then uploaded', async () => {
  open();
  await answer('GET', FILES, { message: 'Busy.' }, 503);
  expect(pageText()).toContain('Failed to load files: Busy.');
  expect(pageText()).not.toContain('No files uploaded yet.');

  await drop('new.bed');
  expect(pageText()).toContain('Uploading new.bed…');
  expect((await answeredRequest('POST', FILES, stored('new.bed'))).params.get('organizationId')).toBe('7');
  // The first list failed, so there is nothing to add the new file to, and the section asks for
  // the whole list again.
  await answer('GET', FILES, [stored('old.bed'), stored('new.bed', 1, 2)]);
  expect(names()).toEqual(['new.bed', 'old.bed']);
});

it.each([
  ['my targets.bed', 'may contain only letters'],
  ['targets.txt', 'Not a BED file.'],
])('sends nothing for %s', async (name, objection) => {
  // This validator objects to everything, yet the first case expects the objection to the name,
  // which is checked earlier.
  open({ clientValidator: async () => 'Not a BED file.' });
  await answer('GET', FILES, []);
  await drop(name);
  expect(textOf('app-inline-error')[0]).toContain(objection);
  expect(takeRequests()).toEqual([]);
});

it('says that a file was not deleted, and keeps it until it is', async () => {
  open();
  await answer('GET', FILES, [{ ...stored('a'), sampleCount: 2 }]);
  press('Delete');
  expect(textOf('[role=dialog] p')).toContain('2 samples use it as target region, and will keep only its name.');
  // The dialog's button has the same label as the one in the row, so it is reached by its index.
  press('Delete', 1);
  await answer('DELETE', `${FILES}/a`, { message: 'Busy.' }, 503);
  expect([textOf('[role=dialog] app-inline-error'), names()]).toEqual([['Delete failed. Busy.'], ['a']]);
  // The dialog is still open after the failure, so the same button tries again.
  press('Delete', 1);
  await answer('DELETE', `${FILES}/a`, null, 204);
  expect([textOf('[role=dialog]'), names()]).toEqual([[], []]);
});

it('tells sizes in megabytes at most', () => {
  expect([1023, 1536, 2 ** 20, 3 * 2 ** 30].map(formatSize)).toEqual(['1023 B', '1.5 KB', '1.0 MB', '3072.0 MB']);
});
