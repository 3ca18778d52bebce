/*
 * Runs the start page with a stubbed fetch, a test bridge and a spied router and toaster, while
 * the importer, the opened-file handling and the queue are the real ones. Most tests call
 * showPage, press a control by its text and check what was navigated to, queued or reported. A
 * test passes the bridge methods whose answers matter to it.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ToastrService } from 'ngx-toastr';
import { afterEach, describe, expect, it, vi } from 'vitest';
import type { DesktopBridge, LocalFileOpenResult } from '#shared/desktop-api';
import { provideTestApi } from '../../frame/api/api.fixture';
import { APP_FEATURE_FLAGS, DESKTOP_FEATURE_FLAGS } from '../../frame/boot/runtime-tokens';
import { provideTestBridge } from '../../frame/runtime/bridge.fixture';
import { DesktopLocalFileImporter, LOCAL_FILE_IMPORTER } from '../../frame/runtime/local-file-importer';
import { rendered } from '../../screen.fixture';
import { LocalFileOpenQueue } from '../opening/local-file-open-queue';
import { DesktopHomeComponent } from './desktop-home';

const RECENT = [{ id: '1', name: 'trio.vcf', kind: 'file', path: '/data/trio.vcf', lastOpened: '' }];
/**
 * A folder's answer has no import id or source, which is why it leads to the workspace alone and
 * queues nothing.
 */
const FOLDER = { canceled: false, samplePublicId: 'S', workspaceId: 'W' };
/**
 * The slash in the source id shows that the id travels as a single route segment and is not split.
 */
const FILE = { ...FOLDER, importId: 'I', editorType: 'vcf', sourceId: 'a/b' };

/** The page over a backend that lists one recent file and refuses every change. */
async function showPage(bridge: Partial<DesktopBridge> = {}) {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Reading succeeds and any other method gets a 404, so clearing, removing and reopening fail
  // with the same message.
  vi.stubGlobal('fetch', async (url: string, { method }: RequestInit) =>
    method === 'GET'
      ? Response.json(url.endsWith('/news') ? [] : RECENT)
      : Response.json({ message: 'It is gone.' }, { status: 404 }),
  );
  const navigate = vi.fn();
  const toast = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideTestApi(),
      provideTestBridge(bridge),
      { provide: APP_FEATURE_FLAGS, useValue: DESKTOP_FEATURE_FLAGS },
      { provide: LOCAL_FILE_IMPORTER, useClass: DesktopLocalFileImporter },
      { provide: Router, useValue: { navigate } },
      { provide: ToastrService, useValue: { error: toast } },
    ],
  });
  const page: HTMLElement = TestBed.createComponent(DesktopHomeComponent).nativeElement;
  // The first button or label that contains the text wins, so a part of the text is enough.
  const control = (text: string) =>
    [...page.querySelectorAll<HTMLElement>('button, label')].find((element) => element.textContent.includes(text));
  const use = (text: string) => {
    // A control that is not found is passed over silently; the assertions after it have to notice.
    control(text)?.click();
    return rendered();
  };
  await rendered();
  return { page, control, use, navigate, toast, error: () => page.querySelector('[role=alert]')?.textContent };
}

describe('the start page', () => {
  // The stubbed fetch and the console spies are global and would otherwise reach into later tests.
  afterEach(() => void vi.unstubAllGlobals().restoreAllMocks());

  // Each row holds a name, the importer's answer, the expected routes, the number of files left in
  // the queue and the error text.
  it.each<[string, LocalFileOpenResult, string[][], number, string | undefined]>([
    ['a file', FILE, [['/workspace', 'W', 'vcf', 'a/b']], 1, undefined],
    ['a folder', FOLDER, [['/workspace', 'W']], 0, undefined],
    ['a cancelled dialog', { canceled: true }, [], 0, undefined],
    ['a failed import', { canceled: false, error: 'Not a VCF.' }, [], 0, 'Not a VCF.'],
    [
      'an import without a sample',
      { ...FILE, samplePublicId: '' },
      [],
      0,
      'The backend did not return a sample id for the imported file.',
    ],
  ])('follows %s', async (_, result, targets, queued, errorText) => {
    const { use, navigate, error } = await showPage({ openLocalGenomicFile: async () => result });
    await use('Open VCF or BED File...');
    // Just the first argument of each call is compared, which is the route; navigation options are
    // left out.
    expect(navigate.mock.calls.map(([target]) => target)).toEqual(targets);
    expect(TestBed.inject(LocalFileOpenQueue).pending()).toHaveLength(queued);
    expect(error()).toBe(errorText);
  });

  it('says why a recent file cannot be reopened', async () => {
    const { use, error, toast } = await showPage();
    // The backend's own message is shown on the page and in the toast, in place of the page's
    // general wording.
    await use('trio.vcf');
    expect(error()).toBe('It is gone.');
    expect(toast).toHaveBeenCalledWith('It is gone.', 'Could not open recent item');
  });

  // Clearing puts the kept list back and reports it; removing loads the list again and says
  // nothing, hence the undefined.
  it.each([
    ['Clear', 'Could not clear the recent files list.'],
    ['✕', undefined],
  ])('brings the recent files back when %s fails', async (button, errorText) => {
    const { control, use, error } = await showPage();
    await use(button);
    // The second wait gives the reload after a failed removal time to arrive.
    await rendered();
    expect(control('trio.vcf')).toBeDefined();
    expect(error()).toBe(errorText);
  });

  it('offers no file to a backend that has failed', async () => {
    // A rejected status query is treated like a reported error state, so the button for files
    // stays disabled.
    const { page, control } = await showPage({ getBackendStatus: () => Promise.reject(new Error('No answer.')) });
    expect(page.textContent).toMatch(/Local backend failed\s*No answer\./);
    expect(control('Open VCF or BED File...')).toHaveProperty('disabled', true);
  });

  it('keeps a walkthrough ticked up to the step that was pressed', async () => {
    const { page, use } = await showPage();
    // Writes the boxes as digits, for example 100 when just the first of three is ticked.
    const ticks = () => [...page.querySelectorAll('input')].map((box) => Number(box.checked)).join('');
    // The steps are rendered after the card is expanded, so there are no boxes to count before
    // this press.
    await use('Analyze VCF Variants');
    // Pressing the third step ticks all three, pressing the first goes back to one, and pressing
    // it again clears it.
    for (const [step, expected] of [
      ['Click on a variant', '111'],
      ['Open a VCF', '100'],
      ['Open a VCF', '000'],
    ] as const) {
      await use(step);
      expect(ticks()).toBe(expected);
    }
  });
});
