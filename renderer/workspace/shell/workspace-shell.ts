/*
 * Assembles the notebook screen of one sample and ties its stores to the header around it. The
 * address follower starts first; then the sample id held by the workspace store is passed to the
 * sample service, whose list of notebooks comes back to decide when the open record is read again
 * and what the header offers. Labels for the template are computed from the same stores, while
 * effects turn requests from the view store into layout changes. The stores belong to this
 * instance, but the header state is injected from outside and has to be cleared on destruction.
 */
import {
  afterNextRender,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  Injector,
  type OnDestroy,
  untracked,
} from '@angular/core';
import { ToastrService } from 'ngx-toastr';
import { failureText } from '../../frame/api/failure-text';
import { DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { namePage } from '../../frame/browser/name-page';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { FileExporter } from '../../frame/runtime/file-exporter';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { LayoutStore } from '../../notebook/layout/layout-store';
import { newestFirst } from '../../notebook/record/newest-first';
import { assembliesOf, assemblyOf, originOfFile } from '../../notebook/record/variant-origins';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { IgvStore } from '../../notebook/tracks/igv-store';
import { RightPanelService } from '../../notebook/view/right-panel-service';
import { WorkspaceViewStore } from '../../notebook/view/workspace-view-store';
import { ActivityBar } from '../bars/activity-bar';
import { ResizeHandle } from '../bars/resize-handle';
import { StatusBar } from '../bars/status-bar';
import { EditorStoreCache } from '../editors/editor-store-cache';
import { FileOpener } from '../opening/file-opener';
import { BottomPanelComponent } from '../panels/bottom-panel';
import { RightPanelComponent } from '../panels/right-panel';
import { WorkspaceNode } from '../tabs/workspace-node';
import { DESKTOP_ACTIVITIES, notebookLinks, WEB_ACTIVITIES } from './activities';
import { PageInTab } from './page-in-tab';
import { SidebarExplorer } from './sidebar-explorer';
import { WorkspaceAddress } from './workspace-address';
import { WorkspaceTopBar } from './workspace-top-bar';

/** The notebook of one sample. Its services are its own, not the route's, so that nothing they loaded outlives it. */
@Component({
  selector: 'app-workspace-shell',
  imports: [
    ActivityBar,
    BottomPanelComponent,
    ResizeHandle,
    RightPanelComponent,
    SidebarExplorer,
    StatusBar,
    WorkspaceNode,
    WorkspaceTopBar,
  ],
  providers: [
    WorkspaceStore,
    WorkspaceViewStore,
    LayoutStore,
    IgvStore,
    RightPanelService,
    SamplePublicService,
    EditorStoreCache,
    FileOpener,
    WorkspaceAddress,
    { provide: SeoTagsService, useClass: PageInTab },
  ],
  host: { class: 'flex h-full min-h-0 flex-1 flex-col overflow-hidden bg-base-100' },
  templateUrl: './workspace-shell.component.html',
})
export class WorkspaceShell implements OnDestroy {
  protected readonly store = inject(WorkspaceStore);
  protected readonly viewStore = inject(WorkspaceViewStore);
  protected readonly layout = inject(LayoutStore);
  protected readonly sample = inject(SamplePublicService);
  private readonly appState = inject(AppSignalStateService);
  private readonly fileExporter = inject(FileExporter);
  private readonly toastr = inject(ToastrService);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * The platform is settled once, when the shell is created: a falsy bridge selects the web
   * activities. The notebook links below are derived from the same list.
   */
  protected readonly activities = inject(DESKTOP_BRIDGE) ? DESKTOP_ACTIVITIES : WEB_ACTIVITIES;
  protected readonly notebookLinks = notebookLinks(this.activities);
  /**
   * An active id that this platform's list does not contain falls back to 'Files' instead of
   * leaving the title blank.
   */
  protected readonly sidebarTitle = computed(
    () => this.activities.find(({ id }) => id === this.layout.activeActivity())?.label ?? 'Files',
  );
  /** The notebook's own name comes first: this line is printed with its report. */
  protected readonly sampleDisplayName = computed(() =>
    this.withFolder(this.store.workspace()?.sampleName || this.sample.name()),
  );
  /**
   * The && keeps "no record or no variants" apart from "none held": in the first case the missing
   * value itself comes out, in the second 0.
   */
  protected readonly workspaceCount = computed(
    () => this.store.workspace()?.variants && this.store.heldVariants().length,
  );
  /**
   * Tries the sources from the narrowest to the widest and takes the first that gives a name: the
   * active tab, the variants held in the notebook, then the selected local import. Within the tab,
   * its metadata counts if it names a genome; otherwise the origin of the tab's file does. Held
   * variants of two assemblies are shown together, joined by a comma. If nothing is known, a dash
   * is shown.
   */
  protected readonly assembly = computed(() => {
    const { fileLocation, metadata } = this.layout.activeTab() ?? {};
    const ofFile = originOfFile(this.viewStore.statusOf(fileLocation));
    return (
      assemblyOf(metadata?.genome ? metadata : ofFile) ||
      assembliesOf(this.store.heldVariants()).join(', ') ||
      assemblyOf(originOfFile(this.viewStore.selectedLocalImportStatus())) ||
      '—'
    );
  });

  /**
   * The calls to inject and effect need an injection context, so they stay in the constructor and
   * are not moved into later callbacks.
   */
  constructor() {
    console.debug('[Shell] constructor — new WorkspaceShell instance created');
    inject(WorkspaceAddress).follow();
    namePage(
      () => {
        // A sample called Liver 7 with an active tab titled Report gives "Liver 7, Report". A
        // missing tab title is filtered out, so no comma is left hanging. The skipSelf below
        // matters: this component provides its own SeoTagsService for the pages inside tabs, and
        // without the option the name would go to that one.
        const tabTitle = this.layout.tabTitles().get(this.layout.activeTabId());
        return [this.sampleDisplayName() || 'Workspace', tabTitle].filter(Boolean).join(', ');
      },
      inject(SeoTagsService, { skipSelf: true }),
    );
    effect(() => this.sample.setSampleId(this.store.sampleId()));
    effect(() => this.showInHeader());
    // The comparison is tracked but the refresh is not, so signals read while refreshing do not
    // become triggers of this effect. It settles once the open record has caught up with the
    // listed revision.
    effect(() => {
      if (this.isListedAnew()) untracked(() => void this.store.refresh());
    });
    // An effect also runs once at the start, so the test against 0 keeps the panel as it was until
    // a request has been made. The IGV effect below works alike.
    effect(() => {
      if (this.viewStore.detailsRequestId() > 0) this.layout.showRightPanel();
    });
    effect(() => {
      if (this.viewStore.igvRequestId() > 0) this.layout.openBottomPanelTab('IGV');
    });
  }

  /**
   * The header state is not provided here and would go on naming this sample after the shell is
   * gone.
   */
  ngOnDestroy(): void {
    console.debug('[Shell] destroyed');
    this.appState.setTopTitleAndSubtitle();
    this.appState.setWorkspaceHeaderContext(null);
  }

  /** A panel that closes takes the focus with it, and its reader came from the editor. */
  protected keepFocus(): void {
    // The closing panel is still in the page when this is called, so the check waits until it has
    // been rendered away. The injector is passed because the call comes from outside an injection
    // context.
    afterNextRender(
      () => {
        const page = this.element.ownerDocument;
        // A browser falls back to the body when the focused element is removed. Focus found
        // elsewhere was put there by something else and is left alone.
        if (page.activeElement !== page.body) return;
        const editor = this.element.querySelector<HTMLElement>('app-editor-host');
        // A grid inside the editor is preferred to the editor itself; without an editor nothing
        // happens.
        (editor?.querySelector<HTMLElement>('[role=grid]') ?? editor)?.focus({ preventScroll: true });
      },
      { injector: this.injector },
    );
  }

  protected maximizeBottomPanel(): void {
    // A toggle between two heights, not a true maximum: 350 becomes 200, while 300 or less becomes
    // 500.
    this.layout.bottomPanelHeight.update((height) => (height > 300 ? 200 : 500));
  }

  protected async onDebugDump(): Promise<void> {
    const workspace = this.store.workspace();
    if (!workspace) return;
    const file = new Blob([JSON.stringify(workspace, null, 2)], { type: 'application/json' });
    // Colons and dots are replaced because some file systems refuse colons and a dot could be
    // taken for an extension: 12:30:05.250Z becomes 12-30-05-250Z.
    const name = `workspace-debug-${workspace.id}-${new Date().toISOString().replace(/[:.]/g, '-')}.json`;
    try {
      const saved = await this.fileExporter.saveBlob(file, name, [{ name: 'JSON', extensions: ['json'] }]);
      // A falsy result means nothing was saved without an error being thrown, and then no message
      // appears.
      if (saved) this.toastr.success('Workspace debug dump saved');
    } catch (failure) {
      this.toastr.error(failureText(failure, 'Failed to save debug dump'), 'Error');
    }
  }

  /** The manager, which a tab can open, changes notebooks too, and the list is read again after that. */
  private isListedAnew(): boolean {
    // A missing revision counts as 0 on both sides. With the open record at 3, a listed 4 asks for
    // a refresh and a listed 3 does not.
    const { id, revision = 0 } = this.store.workspace() ?? {};
    // The value is read after hasValue, since a resource in its error state throws when its value
    // is read.
    const listed = this.sample.workspaces.hasValue() ? this.sample.workspaces.value() : [];
    return listed.some((one) => one.id === id && (one.revision ?? 0) > revision);
  }

  /** Two patients' samples of one name must not look like one. */
  private withFolder(name: string): string {
    // An empty name stays empty, so a folder is never shown alone. Liver 7 in folder B12 becomes
    // "Liver 7 (B12)".
    const folder = name && this.store.analyzedSample()?.folder;
    return folder ? `${name} (${folder})` : name;
  }

  private showInHeader(): void {
    const workspace = this.store.workspace();
    const samplePublicId = this.store.sampleId();
    // The sample's list was read once, without the archived ones; the open record is always there, as it is now.
    const others = this.sample.activeWorkspaces().filter(({ id }) => id !== workspace?.id);
    // When the list failed, the open notebook is offered alone and marked as incomplete. Otherwise
    // the open one, removed from the others above, is added back from the store, so it appears
    // once: a list of 4, 7 and 9 with 7 open takes 4 and 9 from the list and 7 from the store.
    const listing = this.sample.workspacesFailed()
      ? { workspaces: workspace ? [workspace] : [], isIncomplete: true as const }
      : { workspaces: newestFirst([...others, ...(workspace ? [workspace] : [])]) };
    const name = workspace ? (workspace.sampleName ?? '') : this.sample.name();
    this.appState.setTopTitleAndSubtitle(
      { title: this.withFolder(name), hint: this.store.analyzedSample()?.path },
      workspace ? { subtitle: workspace.name || 'Unnamed Workspace' } : undefined,
    );
    // Without a sample id there is nothing to switch between, and null clears the context.
    this.appState.setWorkspaceHeaderContext(
      samplePublicId ? { samplePublicId, ...listing, activeWorkspaceId: this.store.workspaceId() } : null,
    );
  }
}
