/*
 * Starts local openings, loads the recent files and the news, and follows the backend's state. The
 * three opening methods hand an Opening to open, which runs it, passes the answer to
 * openImportResult and reports failures. The backend's status arrives by push and by query, and
 * feeds canOpenFile. The signals message and error are shared by the actions, so a later text
 * replaces an earlier one.
 */
import { Component, computed, DestroyRef, inject, resource, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideFileInput, lucideFolderOpen } from '@ng-icons/lucide';
import { ToastrService } from 'ngx-toastr';
import type { BackendStatus, LocalFileOpenResult, RecentFileEntry } from '#shared/desktop-api';
import { failureText } from '../../frame/api/failure-text';
import { environment } from '../../frame/boot/environment';
import { APP_FEATURE_FLAGS, DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { LoadState } from '../../frame/loading/load-state';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import { LOCAL_FILE_IMPORTER } from '../../frame/runtime/local-file-importer';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { OpenedFileHandler } from '../opening/opened-file-handler';
import { DesktopAccountConnectComponent } from './desktop-account-connect';
import { DesktopHomeApi } from './desktop-home-api';
import { LatestNews } from './latest-news';
import { RecentFileList } from './recent-file-list';
import { WalkthroughCard, WALKTHROUGHS } from './walkthrough-card';

/**
 * What differs between the ways of opening something; the sequence around it is in open.
 */
interface Opening {
  /**
   * Null and a cancelled result both mean that there is nothing to open.
   */
  run: () => Promise<LocalFileOpenResult | null>;
  /**
   * Shown when the importer is not available, in which case run is not called.
   */
  unavailable: string;
  /** For a failure that has no words of its own. */
  failure: string;
  /**
   * When set, a thrown failure is shown as a toast as well as on the page.
   */
  toastTitle?: string;
}

const NO_FILE_IMPORT = 'Local file import is available only in the desktop application.';

/** The first screen of the desktop application. */
@Component({
  selector: 'app-desktop-home',
  imports: [
    DesktopAccountConnectComponent,
    ExternalLinkComponent,
    LatestNews,
    LoadState,
    NgIcon,
    RecentFileList,
    WalkthroughCard,
  ],
  viewProviders: [provideIcons({ lucideFileInput, lucideFolderOpen })],
  host: { class: 'block h-full min-h-0 flex-1 overflow-auto' },
  templateUrl: './desktop-home.component.html',
})
export class DesktopHomeComponent {
  private readonly bridge = inject(DESKTOP_BRIDGE);
  private readonly importer = inject(LOCAL_FILE_IMPORTER);
  private readonly features = inject(APP_FEATURE_FLAGS);
  private readonly api = inject(DesktopHomeApi);
  private readonly openedFiles = inject(OpenedFileHandler);
  private readonly toastr = inject(ToastrService);

  protected readonly releasesUrl = environment.releasesUrl;
  protected readonly walkthroughs = WALKTHROUGHS;
  /**
   * Null until the first status arrives, which canOpenFile counts as not ready.
   */
  protected readonly backendStatus = signal<BackendStatus | null>(null);
  protected readonly isOpening = signal(false);
  protected readonly message = signal('');
  protected readonly error = signal('');
  protected readonly recentFiles = resource({ loader: () => this.api.getRecentFiles() });
  protected readonly newsItems = resource({ loader: () => this.api.getNews() });

  /**
   * An opening that is under way blocks a second one, and a backend in any state but ready blocks
   * them too.
   */
  protected readonly canOpenFile = computed(
    () => !this.isOpening() && this.features.localGenomicFiles && this.backendStatus()?.state === 'ready',
  );

  constructor() {
    console.log('[desktop-renderer] desktop home initialized');
    const unsubscribe = this.bridge?.onBackendStatus((status) => this.handleBackendStatus(status));
    // Without a bridge there is no subscription, so there may be nothing to call. With one, a
    // destroyed page must stop receiving statuses.
    inject(DestroyRef).onDestroy(() => unsubscribe?.());
    void this.refreshBackendStatus();
  }

  protected openLocalFile(): Promise<void> {
    return this.open({
      run: () => this.importer.openLocalGenomicFile(),
      unavailable: NO_FILE_IMPORT,
      failure: 'Could not open the selected local file.',
    });
  }

  protected openWorkspaceFolder(): Promise<void> {
    return this.open({
      run: () => this.importer.openLocalFolder(),
      unavailable: 'Opening folders is available only in the desktop application.',
      failure: 'Could not open the selected folder.',
    });
  }

  protected loadRecentFile({ kind, path, name }: RecentFileEntry): Promise<void> {
    return this.open({
      // The entry's kind picks the call: folder reopens the path as a folder, any other kind as a
      // single file.
      run: () =>
        kind === 'folder' ? this.importer.reopenLocalFolder(path) : this.importer.reopenLocalGenomicFile(path),
      unavailable: NO_FILE_IMPORT,
      failure: `Could not reopen "${name}". It may have moved or become unavailable.`,
      toastTitle: 'Could not open recent item',
    });
  }

  protected async clearRecent(): Promise<void> {
    // Read before the list is emptied, because it is what a failed request puts back.
    const kept = this.recentFiles.value();
    this.recentFiles.set([]);
    try {
      await this.api.clearRecentFiles();
      this.message.set('Recent files list cleared.');
    } catch (failure) {
      console.warn('Failed to clear recent files:', failure);
      this.recentFiles.set(kept);
      this.error.set('Could not clear the recent files list.');
    }
  }

  protected async removeRecentFile({ id }: RecentFileEntry): Promise<void> {
    // The entry disappears before the backend has agreed. The list may still be undefined while it
    // is loading, hence the optional call.
    this.recentFiles.update((entries) => entries?.filter((entry) => entry.id !== id));
    try {
      await this.api.removeRecentFile(id);
    } catch (failure) {
      console.warn('Failed to remove recent file:', failure);
      // The list is asked for again instead of being restored from a copy.
      reloadAfresh(this.recentFiles);
    }
  }

  protected async openBackendLogs(): Promise<void> {
    try {
      await this.bridge?.openBackendLogs();
    } catch (failure) {
      this.error.set(failureText(failure, 'Could not open backend logs.'));
    }
  }

  protected async copyBackendDiagnostics(): Promise<void> {
    // Without this return the optional host would lead to a message about a report that was not
    // copied.
    if (!this.bridge) return;
    try {
      await this.bridge.copyBackendDiagnostics();
      this.message.set('Diagnostic report copied to clipboard.');
    } catch (failure) {
      this.error.set(failureText(failure, 'Could not copy diagnostic report.'));
    }
  }

  /**
   * Runs an opening from start to finish and turns a failure into text, so the methods that call
   * it need no catch. Messages are cleared first, so that an old text does not stand beside the
   * new outcome.
   */
  private async open(opening: Opening): Promise<void> {
    this.message.set('');
    this.error.set('');
    if (!this.importer.isAvailable()) return this.error.set(opening.unavailable);

    this.isOpening.set(true);
    try {
      // The await keeps isOpening set while the result is being shown, and brings failures of that
      // step into this catch too.
      await this.openImportResult(await opening.run());
    } catch (failure) {
      this.error.set(failureText(failure, opening.failure));
      // Reads back the text that was just set, so the toast and the page say the same.
      if (opening.toastTitle) this.toastr.error(this.error(), opening.toastTitle);
    } finally {
      this.isOpening.set(false);
      // Not awaited, so the opening is finished without it. The query catches its own failures,
      // and so leaves no unhandled rejection.
      void this.refreshBackendStatus();
    }
  }

  /**
   * Decides where a result leads. A cancelled dialog ends here without a message, and a result
   * without a sample id is reported on the page without a toast, as nothing is thrown.
   */
  private async openImportResult(result: LocalFileOpenResult | null): Promise<void> {
    if (!result || result.canceled) return;
    const { samplePublicId, changed } = result;
    // Comes before the check of the sample id, so a result marked as changed goes to its own
    // handler even when it names a sample.
    if (changed) {
      await this.openedFiles.handleDesktopLocalFileOpen(result);
    } else if (samplePublicId) {
      await this.openedFiles.showInOwnWorkspace({ ...result, samplePublicId });
    } else {
      // An empty error text also falls back to the general sentence. Returning here skips the
      // reload, as nothing was opened.
      return this.error.set(result.error || 'The backend did not return a sample id for the imported file.');
    }
    // Reached after something was opened, which may have altered the list of recent files.
    reloadAfresh(this.recentFiles);
  }

  private handleBackendStatus(status: BackendStatus): void {
    console.log('[desktop-renderer] backend status', status);
    this.backendStatus.set(status);
    // Other states leave the error alone. The status query after a failed opening would otherwise
    // wipe out its reason.
    if (status.state === 'error') this.error.set(status.message || 'Local backend stopped unexpectedly.');
  }

  private async refreshBackendStatus(): Promise<void> {
    if (!this.bridge) {
      // Set directly, not through handleBackendStatus, so the missing bridge appears as a status
      // and not also as an error message.
      return this.backendStatus.set({
        state: 'error',
        apiBaseUrl: '',
        message: 'The desktop bridge is not available.',
      });
    }
    try {
      this.handleBackendStatus(await this.bridge.getBackendStatus());
    } catch (failure) {
      const message = failureText(failure, 'Backend status unavailable.');
      // A failed query is given the shape of an error status and takes the same path as a pushed
      // one.
      this.handleBackendStatus({ state: 'error', apiBaseUrl: this.bridge.apiBaseUrl, message });
    }
  }
}
