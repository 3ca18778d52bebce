import { TestBed } from '@angular/core/testing';
import { ToastrService } from 'ngx-toastr';
import readXlsxFile from 'read-excel-file/universal';
import { expect, it, vi } from 'vitest';
import { FileExporter } from '../../frame/runtime/file-exporter';
import { SaveAsXlsxService } from './save-as-xlsx-service';

/**
 * By default the save succeeds. A test passes its own function to act out a cancelled or failed
 * save.
 */
function setUp(save: () => Promise<boolean> = async () => true) {
  const saveBlob = vi.fn<FileExporter['saveBlob']>(save);
  const toasts: string[] = [];
  const toast = (...texts: string[]) => toasts.push(texts.join(' | '));
  const providers = [
    { provide: FileExporter, useValue: { saveBlob } },
    { provide: ToastrService, useValue: { success: toast, error: toast } },
  ];
  const service = TestBed.configureTestingModule({ providers }).inject(SaveAsXlsxService);
  // Reads the latest save when called, so call it after the export has been awaited.
  return { service, toasts, saved: () => saveBlob.mock.lastCall?.[0] ?? new Blob() };
}

it('writes every heading, keeps the cell types and joins lists', async () => {
  const { service, toasts, saved } = setUp();
  await service.saveVisibleAsXlsx(
    [
      { a: 0, b: 'x' },
      { b: ['y', 'z'], c: false },
    ],
    'f.xlsx',
    'Variants',
  );
  // A heading that a row lacks gives null, which keeps the other cells under their own headings.
  const data = [
    ['a', 'b', 'c'],
    [0, 'x', null],
    [null, 'y, z', false],
  ];
  expect(await readXlsxFile(await saved().arrayBuffer())).toEqual([{ sheet: 'Variants', data }]);
  expect(toasts).toEqual(['Export saved']);
});

it('quotes CSV fields where needed and keeps a numeric heading in its place', async () => {
  const { service, saved } = setUp();
  await service.saveVisibleAsCsv([
    new Map<string, unknown>([
      ['note', 'say "no",\nplease'],
      ['1001', null],
    ]),
  ]);
  // Inner quotes are doubled, null becomes an empty field, and each line ends with CRLF.
  expect(await saved().text()).toBe('note,1001\r\n"say ""no"",\nplease",\r\n');
});

// False from the exporter means cancelled and shows no toast. An xlsx cell holds at most 32,767
// characters, so 40,000 are refused.
it.each([
  ['a cancelled dialog', [{ a: 1 }], async () => false, []],
  ['no rows', [], undefined, []],
  ['a failed save', [{ a: 1 }], () => Promise.reject(new Error('Disk full')), ['Disk full | Error']],
  [
    'a cell too long for a workbook',
    [{ a: 'A'.repeat(40_000) }],
    undefined,
    [expect.stringMatching(/"a" is too long/)],
  ],
])('never reports success after %s', async (_, rows, save, expected) => {
  const { service, toasts } = setUp(save);
  await service.saveVisibleAsXlsx(rows);
  expect(toasts).toEqual(expected);
});
