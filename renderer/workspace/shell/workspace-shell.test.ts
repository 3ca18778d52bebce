/*
 * Runs the whole shell behind a real router and a fake HTTP backend, and checks how address, tabs,
 * stores and header move together. A test visits an address, answers the requests for the record
 * and the sample's context when it wants them to arrive, and then reads the layout or the screen.
 * Local files enter through the same queue that the shell empties. Since nothing is answered
 * unasked, the state before an answer can be checked as well as the one after it.
 */
import { Location } from '@angular/common';
import { HttpTestingController } from '@angular/common/http/testing';
import { ErrorHandler, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { provideTippyConfig, provideTippyLoader } from '@ngneat/helipopper/config';
import { ToastrService } from 'ngx-toastr';
import { NEVER } from 'rxjs';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { LocalFileOpenResult } from '#shared/desktop-api';
import type { Workspace } from '#shared/workspace';
import { provideTestApi } from '../../frame/api/api.fixture';
import { FileExporter } from '../../frame/runtime/file-exporter';
import { FILE_URL_RESOLVER } from '../../frame/runtime/file-url-resolver';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { IGV_TRACK_RESOLVER } from '../../genome/genome-browser/igv-track-resolver';
import { LayoutStore } from '../../notebook/layout/layout-store';
import { IgvStore } from '../../notebook/tracks/igv-store';
import { LocusOpener } from '../../notebook/view/locus-opener';
import { WorkspaceViewStore } from '../../notebook/view/workspace-view-store';
import { all, answer, buttons, press, rendered, textOf } from '../../screen.fixture';
import { LocalFileOpenQueue } from '../opening/local-file-open-queue';
import { workspaceRoute } from './workspace-route';

const IMPORTS = '/api-x/v1/desktop/local-files/imports';

/**
 * Results with different import ids still name the same sample, source and location, so they stand
 * for several imports of one file. Tests that need two files override the source id and the
 * location.
 */
const imported = (importId: string): LocalFileOpenResult => ({
  canceled: false,
  importId,
  statusUrl: `${IMPORTS}/${importId}/status`,
  samplePublicId: 'local-mother-0123abcd',
  sourceId: 'file',
  fileLocation: 'local-vcf:file',
});

describe('WorkspaceShell', () => {
  let harness: RouterTestingHarness;
  // Made once for the suite and not cleared in beforeEach, while the last test counts its calls
  // exactly.
  const saveBlob = vi.fn(async () => true);

  // Looked up at each call, because leaving for another route and coming back builds a new shell
  // with its own injector.
  const shell = () => harness.routeDebugElement ?? expect.fail('No shell is on screen.');
  const layout = () => shell().injector.get(LayoutStore);
  const titles = () =>
    layout()
      .openTabs()
      .map((tab) => tab.title);
  const address = () => TestBed.inject(Router).url;
  // Matching takes the requests out of the controller's open list, so a second call returns only
  // what was sent since.
  const requests = (method: string, url: string) =>
    TestBed.inject(HttpTestingController).match((request) => request.method === method && request.url === url);
  const button = (title: string) => harness.routeNativeElement?.querySelector<HTMLElement>(`button[title^="${title}"]`);

  async function visit(url: string) {
    await harness.navigateByUrl(url);
    await rendered();
  }

  // The order matters: the address of the second request contains the sample id that only the
  // record supplies.
  async function load(id: string, context = {}) {
    const record: Workspace = { id, status: 'DRAFT', samplePublicId: `of-${id}`, sampleName: `Patient ${id}` };
    await answer('GET', `/api-x/v1/workspace/${id}`, record);
    await answer('GET', `/api-x/v1/sample/of-${id}/analysis-context`, context);
  }

  async function openLocally(result: LocalFileOpenResult) {
    TestBed.inject(LocalFileOpenQueue).push(result);
    await rendered();
  }

  // The catch-all route gives tests a place outside the shell, such as "/error". The file URL
  // resolver never emits, so no viewer gets as far as fetching a file.
  beforeEach(async () => {
    vi.spyOn(console, 'debug').mockImplementation(() => undefined);
    TestBed.configureTestingModule({
      providers: [
        provideTestApi(),
        provideRouter([workspaceRoute, { path: '**', children: [] }]),
        provideTippyLoader(() => import('tippy.js')),
        provideTippyConfig({}),
        { provide: ToastrService, useValue: { success: vi.fn(), error: vi.fn() } },
        { provide: FileExporter, useValue: { saveBlob } },
        { provide: FILE_URL_RESOLVER, useValue: { resolveUrl: () => NEVER } },
        { provide: IGV_TRACK_RESOLVER, useValue: {} },
      ],
    });
    harness = await RouterTestingHarness.create();
  });

  it('shows a built-in tab before the record has arrived, and a file only once the files are known', async () => {
    await visit('/workspace/A');
    // Nothing has been answered yet: the redirect to the overview and its tab need only the
    // address.
    expect([address(), titles()]).toEqual(['/workspace/A/overview', ['Overview']]);

    await visit('/workspace/B/text/notes');
    // A text file is not built in, so its tab waits for the sample's context, which the next step
    // delivers.
    expect(titles()).toEqual([]);
    await load('B', {
      analysisRuns: [{ artifacts: [{ id: 'notes', fileType: 'TXT', file: { location: 'a/notes.txt' } }] }],
    });
    expect([titles(), layout().showSidebar()]).toEqual([['notes.txt'], true]);
  });

  it("names the open notebook in the header's list, also an archived one", async () => {
    await visit('/workspace/A/qc');
    const record: Workspace = { id: 'A', status: 'ARCHIVED', samplePublicId: 'S' };
    await answer('GET', '/api-x/v1/workspace/A', record);
    await answer('GET', '/api-x/v1/workspace/by-sample/S', { workspaces: [record, { id: 'B', status: 'DRAFT' }] });
    const context = TestBed.inject(AppSignalStateService).workspaceHeaderContext();
    // The answer lists the archived A first, yet the header puts it after the draft B.
    expect(context?.workspaces.map(({ id }) => id)).toEqual(['B', 'A']);
  });

  it('says beside the name that the sample was deleted', async () => {
    await visit('/workspace/A/qc');
    await load('A');
    await answer('GET', '/api2/sample/details', { summary: { publicId: 'of-A', deletedDate: '2026-03-05T10:00:00Z' } });
    expect(textOf('app-workspace-top-bar .tag')).toEqual(['Deleted']);
  });

  it('keeps what was edited in a tab while another is shown, and asks before it goes with the notebook', async () => {
    // The tab loads it as it opens, which takes a busy machine longer than the waits below.
    await import('../../sample-page/overview/tab-overview');
    await visit('/workspace/A/case');
    await load('A');
    const phenotypeHO = [{ id: 'HP:0001250', name: 'Seizure' }];
    await answer('GET', '/api2/sample/details', { summary: { publicId: 'of-A' }, phenotypeHO });
    // The tab's content arrives late, so pressing is tried again until the button is there.
    await vi.waitFor(() => press('Edit'));
    press('Remove Seizure');
    // dispatchEvent returns false once a listener has prevented the default, which is how a page
    // asks before it is left. Without cancelable the event could not be prevented.
    const isHeldBack = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }));

    layout().openQcTab();
    await rendered();
    // The component is gone from the page but leaving is still held back, so the edit must live
    // outside the component.
    expect([all('app-tab-overview'), isHeldBack()]).toEqual([[], true]);
    // Closing the tab goes further than switching away. The reopened one is still being edited,
    // with its Save button, and the removed phenotype has not come back.
    layout().closeTab('case');
    layout().openCaseTab();
    await rendered();
    await vi.waitFor(() => expect(buttons('Save')).toHaveLength(1));
    expect(buttons('Remove Seizure')).toEqual([]);

    // Entering another workspace discards the editor stores, and with them the reason to hold the
    // page back.
    await visit('/workspace/B/case');
    expect(isHeldBack()).toBe(false);
  });

  it('leaves nothing of one workspace in the next', async () => {
    await visit('/workspace/A/qc');
    await load('A');
    await openLocally(imported('one'));
    // Only the id in the route changes later, so the router keeps the shell and these two stores
    // remain the ones in use after the visit to B.
    const view = shell().injector.get(WorkspaceViewStore);
    const tracks = shell().injector.get(IgvStore);
    view.openDetails('1-100-A-G');
    tracks.addTrack({ samplePublicId: 'of-A', fileLocation: 'a.bam', fileType: 'BAM' });
    await rendered();
    expect(harness.routeNativeElement?.textContent).toContain('Patient A');

    await visit('/workspace/B/qc');
    const header = TestBed.inject(AppSignalStateService);
    // B's record is deliberately left unanswered: any name or header still shown could only come
    // from A. Its QC tab is there because built-in tabs do not wait.
    expect([titles(), view.selectedDetailsVariantId(), tracks.tracks()]).toEqual([['QC'], undefined, []]);
    expect([header.topTitle(), header.workspaceHeaderContext()]).toEqual(['', null]);
    expect(harness.routeNativeElement?.textContent).not.toContain('Patient A');
  });

  it('opens a file that was queued before it existed, and lets go only of a second import of it', async () => {
    // Pushed before any shell exists. The file's tab is then already open when the record arrives,
    // so restoring the same file from the address adds no second one.
    TestBed.inject(LocalFileOpenQueue).push(imported('one'));
    await visit('/workspace/A/vcf/file');
    await load('A');
    await openLocally(imported('one'));
    await openLocally(imported('two'));
    // The first import is still at work, which makes it the one to keep when the second arrives.
    for (const request of requests('GET', `${IMPORTS}/one/status`))
      request.flush({ importId: 'one', state: 'CACHING', rowsMaterialized: 0 });
    await rendered();

    expect(layout().openTabs()).toMatchObject([
      {
        id: 'vcf:file',
        title: 'mother.vcf',
        samplePublicId: 'local-mother-0123abcd',
        semanticDescriptor: { contentType: 'vcf-preview' },
      },
    ]);
    // The repeated result of import "one" must not delete the import its own tab relies on; only
    // "two" is surplus.
    expect([requests('DELETE', `${IMPORTS}/one`).length, requests('DELETE', `${IMPORTS}/two`).length]).toEqual([0, 1]);
  });

  it("tells two patients' files of one name apart, and still names one that is gone after a reload", async () => {
    await visit('/workspace/A/qc');
    await load('A');
    await openLocally({ ...imported('one'), path: '/Anna/mother.vcf' });
    await openLocally({ ...imported('two'), sourceId: 'b', fileLocation: 'local-vcf:b', path: '/Boris/mother.vcf' });
    const tabs = () => [...(harness.routeNativeElement?.querySelectorAll<HTMLElement>('[role=tab]') ?? [])];
    expect(tabs().map((tab) => [tab.ariaLabel, tab.title])).toEqual([
      ['QC', 'QC'],
      ['mother.vcf (Anna)', '/Anna/mother.vcf'],
      ['mother.vcf (Boris)', '/Boris/mother.vcf'],
    ]);

    // Clears away context requests of A that are still open, so that the later load answers the
    // one sent by the new shell.
    for (const request of requests('GET', '/api-x/v1/sample/of-A/analysis-context')) request.flush({});
    await visit('/error');
    // The router follows the browser's history only once this listener is set up, which its
    // initial navigation would otherwise do. Without it, going back would change the address and
    // leave the shell unbuilt.
    TestBed.inject(Router).setUpLocationChangeListener();
    TestBed.inject(Location).back();
    await rendered();
    await load('A');
    // The address held the file opened last, so that tab alone returns. It keeps its folder in the
    // name although the other mother.vcf has no tab any more.
    expect(tabs().map((tab) => [tab.ariaLabel, tab.title])).toEqual([['mother.vcf (Boris)', '/Boris/mother.vcf']]);
  });

  it('replaces a tab that is still loading when its file has been read anew', async () => {
    await visit('/workspace/A/overview');
    await load('A');
    await openLocally(imported('one'));
    await openLocally(imported('two'));
    // The tab still points to the first import when the second comes in. The answer 410 says that
    // the first is gone, so the tab has to move to the second, which must then not be deleted.
    for (const request of requests('GET', `${IMPORTS}/one/status`))
      request.flush({}, { status: 410, statusText: 'Gone' });
    await rendered();

    expect(layout().activeTab()?.localImportStatusUrl).toBe(`${IMPORTS}/two/status`);
    expect(requests('DELETE', `${IMPORTS}/two`)).toEqual([]);
  });

  it('brings the tab of a local table forward from the sidebar instead of opening another', async () => {
    await visit('/workspace/A/qc');
    // The record is not answered here, as local files open without it.
    await openLocally({ ...imported('one'), editorType: 'table' });
    // Moves the table out of the foreground; otherwise the address at the end would prove nothing.
    layout().openQcTab();
    for (const file of layout().sidebarArtifacts()) layout().openArtifactTab(file);
    expect([titles(), address()]).toEqual([['QC', 'mother.parquet'], '/workspace/A/table/file']);
  });

  it('puts a file that is opened again in the place of its empty restored tab', async () => {
    await visit('/workspace/A/vcf/file');
    await load('A');
    // After a reload the address yields only the source id, which serves as the title until the
    // file is opened again.
    expect(titles()).toEqual(['file']);
    await openLocally(imported('one'));
    // The open tab has no import of its own, so the new one is taken over instead of deleted as
    // surplus.
    expect([titles(), requests('DELETE', `${IMPORTS}/one`)]).toEqual([['mother.vcf'], []]);
  });

  it('attaches the file that the address asks for once, and opens it from where it lies', async () => {
    await visit(
      '/workspace/A?openFile=in%2Fplot.png&openType=PNG&openLabel=Plot&openFileCategory=input&openFileRawId=7',
    );
    await load('A');
    const file = { fileRef: { location: 'in/plot.png' }, fileType: 'PNG', label: 'Plot' };
    expect(await answer('POST', '/api-x/v1/workspace/A/files', { files: [{ id: 'f', ...file }] })).toMatchObject(file);

    expect(layout().openTabs()).toMatchObject([{ title: 'Plot', fileCategory: 'input', fileRawId: '7' }]);
    // The address now carries the id "f" from the server's answer. The query is gone with the
    // request in it, and no second POST has followed.
    expect([address(), requests('POST', '/api-x/v1/workspace/A/files')]).toEqual(['/workspace/A/image/f', []]);
  });

  it('says why a file could not be attached, and opens no tab', async () => {
    // Replaces the handler's own work, so the expected failure is only recorded.
    const report = vi.spyOn(TestBed.inject(ErrorHandler), 'handleError').mockReturnValue();
    await visit('/workspace/A?openFile=plot.png&openType=PNG');
    await load('A');
    await answer('POST', '/api-x/v1/workspace/A/files', { detail: 'It is final.' }, 500);
    await rendered();
    expect(report.mock.calls).toMatchObject([[{ message: 'The file could not be opened. It is final.' }]]);
    // Not even the overview opens, since an address with openFile turns off the usual restore.
    expect(titles()).toEqual([]);
  });

  it('offers to try a failed load again, and then opens the tab of the address', async () => {
    vi.spyOn(TestBed.inject(ErrorHandler), 'handleError').mockReturnValue();
    await visit('/workspace/A/igv/igv');
    await answer('GET', '/api-x/v1/workspace/A', {}, 500);
    await rendered();
    // The alert's button sends the requests again; the tab of the address is still due and opens
    // once they succeed.
    harness.routeNativeElement?.querySelector<HTMLElement>('[role=alert] button')?.click();
    await rendered();
    await load('A');
    expect(titles()).toEqual(['IGV']);
  });

  it.each([
    [{ genome: 'hg19', genomeAssumed: undefined }, 'GRCh37'],
    [{ genome: 'hg38', genomeAssumed: true }, 'GRCh38 (assumed)'],
  ])('names a variant in the address so that it comes back whole, and takes a new genome: %j', async (place, shown) => {
    // Brackets, slash and semicolon all have a meaning in an address or a route, so the name
    // survives only if it is encoded on the way out and decoded on the way back.
    const variant = 'NM_000059.4(BRCA2):c.[68A>G/T];x';
    await visit('/workspace/A/qc');
    layout().openVariantTab(variant);
    // The second call brings a genome for a variant that already has a tab. That tab has to take
    // it over, as the final check finds a single tab.
    layout().openVariantTab(variant, place.genome, place.genomeAssumed);
    await rendered();
    expect(harness.routeNativeElement?.textContent).toContain(`Assembly: ${shown}`);

    const url = address();
    await visit('/error');
    await visit(url);
    // The record was never answered for the first shell, so its request may still be listed. The
    // last one belongs to the shell now on screen.
    requests('GET', '/api-x/v1/workspace/A').at(-1)?.flush({ id: 'A', samplePublicId: 'of-A' });
    await rendered();
    await answer('GET', '/api-x/v1/sample/of-A/analysis-context', {});
    expect(layout().openTabs()).toMatchObject([{ title: variant, metadata: place }]);
  });

  it('opens a closed panel again for the same request', async () => {
    await visit('/workspace/A/qc');
    const view = shell().injector.get(WorkspaceViewStore);
    // The second round asks for the same variant as the first. The selected value does not change,
    // yet the panel the user closed has to open again.
    for (const _attempt of [1, 2]) {
      view.openDetails('1-100-A-G');
      await rendered();
      expect(layout().rightPanelVisible()).toBe(true);
      button('Toggle Right Panel')?.click();
      await rendered();
      expect(layout().rightPanelVisible()).toBe(false);
    }
  });

  it('sends a locus to the bottom panel, to an open IGV tab, or to a desktop IGV', async () => {
    await visit('/workspace/A/qc');
    // The opener injects its dependencies as it is created, so it is built within the shell's
    // injector to get the stores of this workspace.
    const opener = runInInjectionContext(shell().injector, () => new LocusOpener());
    opener.open('chr1:100');
    await rendered();
    expect(layout().bottomPanelVisible()).toBe(true);

    layout().openIgvTab();
    // With QC in front, the next locus must bring the open IGV tab forward by itself.
    layout().openQcTab();
    opener.open('chr1:200');
    expect([layout().activeTab()?.title, shell().injector.get(IgvStore).locus()]).toEqual(['IGV', 'chr1:200']);

    // No request leaves the test, and the rejection plays a desktop IGV that is not running. The
    // colon in "chr1:300" has to arrive as "%3A".
    const send = vi.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new Error('Nobody listens.'));
    button('Using Embedded IGV')?.click();
    opener.open('chr1:300');
    expect(send).toHaveBeenCalledWith('http://127.0.0.1:60151/goto?locus=chr1%3A300', { mode: 'no-cors' });
    send.mockRestore();
  });

  it('dumps a workspace only when there is one', async () => {
    await visit('/workspace/A/qc');
    // The first click comes before the record and must save nothing, so the one call counted below
    // belongs to the second.
    button('Save current workspace')?.click();
    await load('A');
    button('Save current workspace')?.click();
    // An ISO timestamp in UTC has 24 characters; the pattern allows neither its colons nor its
    // dot, so hyphens stand in their place.
    const name = expect.stringMatching(/^workspace-debug-A-[\dTZ-]{24}\.json$/);
    expect(saveBlob).toHaveBeenCalledExactlyOnceWith(expect.any(Blob), name, [{ name: 'JSON', extensions: ['json'] }]);
  });
});
