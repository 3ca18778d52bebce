/*
 * Mounts the files tab for sample `S` and plays the server, answering each request in turn and
 * checking the page's text in between. The cases cover lists that fail to load, notes on files
 * still awaited, and a selection that must follow the rows.
 */
import { TestBed } from '@angular/core/testing';
import { ToastrService } from 'ngx-toastr';
import { NEVER } from 'rxjs';
import { afterEach, expect, it, vi } from 'vitest';
import { DriveImportService } from '../../frame/api/drive-import-service';
import { WORKSPACE_REPOSITORY } from '../../notebook/record/workspace-repository';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { mount } from '../../query/query.fixture';
import { answer, buttons, first, press, rendered } from '../../screen.fixture';
import { TabFiles } from './tab-files';

const FILES = '/api-x/v1/analyses/files';
const AWAITED = '/api-x/v1/awaited-files';
/**
 * The id equals the name, so a request for `/files/a` is about the file shown as `a`.
 */
const inputs = (...names: string[]) => ({ inputFiles: names.map((name) => ({ id: name, name })) });
const shown = () => document.body.textContent;

/**
 * The sources that are no part of these tests never emit, so they add neither answers nor
 * failures. The sample is set only after mounting, and that is what starts the requests.
 */
async function open(): Promise<void> {
  mount(TabFiles, {}, [
    SamplePublicService,
    { provide: ToastrService, useValue: {} },
    { provide: WORKSPACE_REPOSITORY, useValue: { listBySample: () => NEVER } },
    { provide: DriveImportService, useValue: { watchAll: () => NEVER, isOffered: async () => false } },
  ]);
  TestBed.inject(SamplePublicService).setSampleId('S');
  await rendered();
}

afterEach(() => vi.restoreAllMocks());

it('never says of a list that has not come that it is empty', async () => {
  await open();
  expect(shown()).not.toMatch(/No files found|No attachments/);
  await answer('GET', '/api2/sample/details', { summary: { publicId: 'S' } });
  await answer('GET', `${FILES}/browse`, { detail: 'first' }, 500);
  await answer('GET', FILES, { detail: 'second' }, 500);
  await answer('GET', '/api-x/v2/files/sample/S/art', { detail: 'third' }, 500);
  // The `s` flag lets the dots run across line breaks, so the pattern checks the order of the
  // three messages on the page.
  expect(shown()).toMatch(/first.*second.*third/s);
  expect(shown()).not.toMatch(/No files found|No attachments/);
});

it('shows on return what another tab has sent, and whose files a family lacks', async () => {
  await open();
  await answer('GET', FILES, inputs());
  // An awaited file that belongs to another member of the family; the page is expected to point to
  // that member's own page.
  const mothers = { name: 'mother Mum/calls.vcf', isMembers: true, isOnItsWay: false };
  await answer('GET', AWAITED, [
    { name: 'a.vcf', isMembers: false, isOnItsWay: true },
    { name: 'b.vcf', isMembers: false, isOnItsWay: false, refusal: 'It is no VCF file.' },
    mothers,
  ]);
  expect(shown()).toMatch(
    /"a.vcf" is still being sent.*"b.vcf" was refused: It is no VCF file. Send.*mother Mum\/calls.vcf.*did not arrive.*own page/s,
  );
  // Three notes stand there, yet only one of them may be dismissed.
  expect(buttons('It is not needed')).toHaveLength(1);

  // Coming back to the window must read both lists again without a reload of the page.
  window.dispatchEvent(new Event('focus'));
  const [arrived] = inputs('a.vcf').inputFiles;
  // The file has arrived but is faulty, so its note goes and the row itself is marked as damaged.
  await answer('GET', FILES, { inputFiles: [{ ...arrived, fault: 'The file is cut short.' }] });
  await answer('GET', AWAITED, []);
  expect(shown()).toMatch(/Input Files \(1\).*a\.vcf\s*damaged/s);
  expect(first('[title="The file is cut short."]')).toBeTruthy();
  expect(shown()).not.toMatch(/still being sent|did not arrive|refused/);
});

it('drops a deleted file from the selection, and all rows when another sample comes', async () => {
  const confirm = vi.spyOn(window, 'confirm').mockReturnValue(true);
  await open();
  await answer('GET', FILES, inputs('a', 'b'));
  first('[aria-label="Select all files"]:enabled').click();
  press('Delete');
  await answer('GET', '/api-x/v1/files/a/analyses', ['Trio_Kid']);
  // The question must name the file first and end with the analyses that lose it, so the answer
  // about them has to come before the question.
  expect(confirm).toHaveBeenCalledWith(expect.stringMatching(/^Delete input file "a"\?.*lose it, too: Trio_Kid\.$/));
  await answer('DELETE', '/api-x/v1/files/a', {});
  // While the list loads anew the old selection still counts 2; it shrinks to 1 when the new list
  // lacks `a`.
  expect(shown()).toMatch(/Loading files.*2 selected/s);
  await answer('GET', FILES, inputs('b'));
  expect(shown()).toContain('1 selected');

  // Without rows from the earlier sample nothing stays selected, so the button to delete goes,
  // too.
  TestBed.inject(SamplePublicService).setSampleId('T');
  await rendered();
  expect(buttons('Delete')).toEqual([]);
});
