/*
 * Keeps the open workspace in step with the route through four effects. A new workspace id empties
 * the stores and sets the new context; the address's tab is then restored at once or when record
 * and sample context have arrived. A request for a file in the query waits for the record, while
 * local files from the desktop queue do not. The flag for a due restore links entering with
 * restoring, so that a tab is restored at most once for each entry.
 */
import { computed, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { GenomeVersion, memberFor } from '#shared/enumerations';
import { isBuiltIn } from '../../notebook/layout/editor-type';
import { LayoutStore } from '../../notebook/layout/layout-store';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { IgvStore } from '../../notebook/tracks/igv-store';
import { WorkspaceViewStore } from '../../notebook/view/workspace-view-store';
import { EditorStoreCache } from '../editors/editor-store-cache';
import { FileOpener, openFileRequest } from '../opening/file-opener';
import { LocalFileOpenQueue } from '../opening/local-file-open-queue';

/** Opens what the address and the desktop ask for: the workspace, its first tab, and files. */
@Injectable()
export class WorkspaceAddress {
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly workspaceStore = inject(WorkspaceStore);
  private readonly viewStore = inject(WorkspaceViewStore);
  private readonly layout = inject(LayoutStore);
  private readonly igvStore = inject(IgvStore);
  private readonly editorStores = inject(EditorStoreCache);
  private readonly fileOpener = inject(FileOpener);
  private readonly localFiles = inject(LocalFileOpenQueue);

  private readonly params = toSignal(this.route.paramMap, { requireSync: true });
  private readonly query = toSignal(this.route.queryParamMap, { requireSync: true });
  private readonly workspaceIdFromRoute = computed(() => this.params().get('wid'));
  /**
   * A boolean, so the effects that read it run again when a record comes or goes, not at each
   * change within it.
   */
  private readonly hasRecord = computed(() => this.workspaceStore.workspace() !== null);
  private readonly restoreIsDue = signal(false);

  /** The effects run in this order. A queued file opened before the workspace is entered would be closed by it. */
  follow(): void {
    // Entering reads the query too. Without untracked, dropping the query after a file request
    // would enter the same workspace again and close its tabs.
    effect(() => {
      const workspaceId = this.workspaceIdFromRoute();
      untracked(() => this.enter(workspaceId));
    });
    effect(() => {
      if (this.restoreIsDue() && this.hasRecord() && this.workspaceStore.sampleAnalysisContext())
        untracked(() => this.restore());
    });
    effect(() => {
      const request = openFileRequest(this.query());
      if (!request || !this.hasRecord()) return;
      untracked(() => {
        // Navigating without commands keeps the path and drops the query, so the request is not
        // met a second time; replaceUrl keeps it out of the history.
        void this.router.navigate([], { replaceUrl: true });
        void this.fileOpener.attachAndOpen(request);
      });
    });
    effect(() => {
      if (this.localFiles.pending().length === 0) return;
      untracked(() => this.localFiles.consumeAll().forEach((result) => this.fileOpener.openLocalFileTab(result)));
    });
  }

  private enter(workspaceId: string | null): void {
    console.debug(
      '[Shell] workspaceIdEffect — workspaceId:',
      workspaceId,
      'lastSeen:',
      this.workspaceStore.workspaceId(),
    );
    // What the stores hold belongs to the workspace being left, so they are emptied before the new
    // id is set.
    this.editorStores.clearAllEditorStores();
    this.layout.clearTabs();
    this.viewStore.clear();
    this.igvStore.clear();
    this.workspaceStore.setWorkspaceContext({ workspaceId });

    // A file's tab has to wait for the sample's list of files.
    const editorTypeSlug = this.findChildParam('editorType');
    // An address with openFile names its own tab: for "/workspace/A?openFile=plot.png" nothing is
    // restored, not even the overview.
    this.restoreIsDue.set(!this.query().has('openFile'));
    if (!this.restoreIsDue()) return;
    console.debug('[Shell] builtInRestoreEffect — running', { wid: workspaceId, editorTypeSlug });
    if (!editorTypeSlug || isBuiltIn(editorTypeSlug)) this.restore();
  }

  private restore(): void {
    this.restoreIsDue.set(false);
    // A local file may have been opened while the record was loading; its tab stays in front.
    if (this.layout.activeTab()) return;
    const genome = memberFor(GenomeVersion, this.query().get('genome'));
    const genomeAssumed = this.query().has('genomeAssumed') || undefined;
    const [editorTypeSlug, sourceId] = [this.findChildParam('editorType'), this.findChildParam('sourceId')];
    console.debug('[Shell] artifactRestoreEffect — running restoreFromUrl', { editorTypeSlug, sourceId });
    this.layout.restoreFromUrl(editorTypeSlug, sourceId, { genome, genomeAssumed });
  }

  private findChildParam(name: string): string | null {
    // The parameters sit on the child route, which has no screen. They are read from the snapshot
    // and so trigger no effect.
    return this.route.snapshot.firstChild?.paramMap.get(name) ?? null;
  }
}
