/*
 * Holds the open tabs, their arrangement in groups and the state of the surrounding panels as
 * signals. The layout knows tabs by id alone, and a separate registry maps those ids to the tabs'
 * contents. Opening, closing, moving and splitting compute a new TabLayout with the functions of
 * tab-layout and pass it to arrange, which stores it and navigates to the active tab's address.
 * The registry must be updated before arrange runs, because the address is built from it. After a
 * reload, restoreFromUrl goes the other way and rebuilds one tab from the address.
 */
import { Location } from '@angular/common';
import { computed, inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { type FileType, memberFor } from '#shared/enumerations';
import { isRecord } from '#shared/json';
import { nameApart } from '#shared/name-apart';
import { WorkspaceStore } from '../record/workspace-store';
import { IgvStore } from '../tracks/igv-store';
import { type ArtifactItem, listArtifacts, type LocalImportEntry } from './artifact-item';
import { artifactTab, type EditorTab, editorTab, type FileOrigin, fileTab, type TabGenome } from './editor-tab';
import { BUILT_IN_TITLES, type BuiltInEditorType, EditorType, isBuiltIn, isSidebarActivity } from './editor-type';
import {
  EMPTY_LAYOUT,
  moveTab,
  removeTab,
  resizeSplit,
  showTab,
  type SplitDirection,
  splitOff,
  type TabLayout,
} from './tab-layout';

export type BottomPanelTab = 'IGV' | 'IMPORT' | 'CONSOLE';

/**
 * One shared tab for all tracks, so opening it again finds the same id. Its source id is what
 * restoreFromUrl expects behind the igv segment.
 */
const IGV_TAB = editorTab('igv', 'IGV', { sourceId: 'igv' });

/** The tabs and panels of the open workspace. Nothing of it is stored: the address names the active tab. */
@Injectable()
export class LayoutStore {
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly workspaceStore = inject(WorkspaceStore);
  private readonly igvStore = inject(IgvStore);

  private readonly layout = signal(EMPTY_LAYOUT);
  private readonly tabs = signal<ReadonlyMap<string, EditorTab>>(new Map());
  /**
   * Keyed by source id, so registering the same source again replaces its entry.
   */
  private readonly imports = signal<ReadonlyMap<string, LocalImportEntry>>(new Map());

  readonly layoutRoot = computed(() => this.layout().root);
  readonly groups = computed(() => this.layout().groups);
  readonly activeGroupId = computed(() => this.layout().activeGroupId);
  readonly tabRegistry = this.tabs.asReadonly();
  readonly localImports = this.imports.asReadonly();

  readonly activeActivity = signal('overview');
  readonly sidebarVisible = signal(false);
  readonly sidebarWidth = signal(250);
  readonly bottomPanelVisible = signal(false);
  readonly bottomPanelHeight = signal(200);
  readonly activeBottomPanelTab = signal<BottomPanelTab>('IGV');
  readonly rightPanelVisible = signal(false);
  readonly rightPanelWidth = signal(300);

  /**
   * Follows the groups in order of creation, then the tabs within each, which need not be their
   * order on screen.
   */
  readonly openTabs = computed(() => [...this.groups().keys()].flatMap((groupId) => this.tabsOf(groupId)));
  readonly activeTabId = computed(() => this.groups().get(this.activeGroupId())?.activeTabId ?? '');
  readonly activeTab = computed(() => this.tabs().get(this.activeTabId()));
  /** What to call the tabs, by their ids: two patients' files of one name must not look like one. */
  readonly tabTitles = computed(() => {
    const tabs = this.openTabs().map(({ id, title, path }) => ({ id, name: title, path }));
    return new Map(tabs.map((tab) => [tab.id, nameApart(tab, tabs)]));
  });
  readonly sidebarArtifacts = computed(() =>
    listArtifacts(this.workspaceStore.analysisRuns(), this.workspaceStore.workspaceFiles(), [
      ...this.imports().values(),
    ]),
  );
  readonly sidebarFiles = computed(() => (isSidebarActivity(this.activeActivity()) ? this.sidebarArtifacts() : []));
  readonly showSidebar = computed(() => this.sidebarVisible() && isSidebarActivity(this.activeActivity()));

  /**
   * Empty for an unknown group; an id that the registry lacks is skipped.
   */
  tabsOf(groupId: string): EditorTab[] {
    return (
      this.groups()
        .get(groupId)
        ?.tabIds.flatMap((id) => this.tabs().get(id) ?? []) ?? []
    );
  }

  /** A tab that is already open comes forward as it was first opened, unless it is asked for another genome. */
  openTab(tab: EditorTab): void {
    const open = this.tabs().get(tab.id);
    if (open) console.debug('[LayoutStore] openTab — activating existing tab:', tab.id);
    else
      console.debug('[LayoutStore] openTab — opening new tab:', tab.id, tab.title, 'in group:', this.activeGroupId());

    const { genome, genomeAssumed } = tab.metadata ?? {};
    // The assumed flag counts too: hg38 asked for outright replaces a tab whose hg38 was merely
    // assumed. A request without a genome leaves the open tab as it is.
    const isSameGenome = genome === open?.metadata?.genome && genomeAssumed === open?.metadata?.genomeAssumed;
    if (!open || (genome && !isSameGenome)) this.tabs.update((tabs) => new Map(tabs).set(tab.id, tab));
    // showTab builds a new layout even when the tab is already in front, so arrange goes on to
    // navigate and a changed genome reaches the address.
    this.arrange(showTab(this.layout(), tab.id));
  }

  activateTab(tabId: string): void {
    if (this.tabs().has(tabId)) this.arrange(showTab(this.layout(), tabId));
  }

  activateGroup(groupId: string): void {
    if (this.groups().has(groupId)) this.arrange({ ...this.layout(), activeGroupId: groupId });
  }

  closeTab(tabId: string): void {
    // Read before the tab leaves the registry. Closing a tab also forgets the local import behind
    // it, which takes the file out of the sidebar's list.
    const sourceId = this.tabs().get(tabId)?.sourceId;
    if (sourceId) this.unregisterLocalImport(sourceId);
    this.tabs.update((tabs) => without(tabs, tabId));
    this.arrange(removeTab(this.layout(), tabId));
  }

  clearTabs(): void {
    console.debug('[LayoutStore] clearTabs — clearing', this.tabs().size, 'tabs');
    // Set directly and not through arrange, so the address stays as it was.
    this.layout.set(EMPTY_LAYOUT);
    this.tabs.set(new Map());
    this.imports.set(new Map());
  }

  splitActiveView(direction: SplitDirection): void {
    this.moveViewToNewGroup(this.activeTabId(), direction, this.activeGroupId());
  }

  /**
   * The tab may come from another group than the target: the target just fixes where the new pane
   * appears.
   */
  moveViewToNewGroup(tabId: string, direction: SplitDirection, targetGroupId: string): void {
    this.arrange(splitOff(this.layout(), tabId, direction, targetGroupId));
  }

  moveTabToGroup(tabId: string, groupId: string): void {
    this.arrange(moveTab(this.layout(), tabId, groupId));
  }

  updateSplitSizes(path: readonly number[], sizes: readonly number[]): void {
    // Bypasses arrange, because sizes are not part of the address and dragging a divider should
    // not navigate.
    this.layout.update((layout) => ({ ...layout, root: resizeSplit(layout.root, path, sizes) }));
  }

  openOverviewTab(): void {
    this.openBuiltInTab('overview');
  }

  openReportTab(): void {
    this.openBuiltInTab('report');
  }

  openHistoryTab(): void {
    this.openBuiltInTab('history');
  }

  openCaseTab(): void {
    this.openBuiltInTab('case');
  }

  openQcTab(): void {
    this.openBuiltInTab('qc');
  }

  openFilesTab(): void {
    this.openBuiltInTab('files');
  }

  openIgvTab(): void {
    this.openTab(IGV_TAB);
    this.activeActivity.set('analysis');
  }

  isIgvTabOpen(): boolean {
    return this.tabs().has(IGV_TAB.id);
  }

  openVariantTab(query: string, genome = 'hg38', genomeAssumed?: boolean): void {
    this.openTab(editorTab('variant', query, { sourceId: query, metadata: { genome, genomeAssumed } }));
  }

  openCnvTab(range: string, genome = 'hg38', genomeAssumed?: boolean): void {
    this.openTab(editorTab('cnv', range, { sourceId: range, metadata: { genome, genomeAssumed } }));
  }

  openGeneTab(gene: string, genome = 'hg38'): void {
    this.openTab(editorTab('gene', gene, { sourceId: gene, metadata: { genome } }));
  }

  /** An alignment becomes a track of the genome browser, anything else a tab of its own. */
  openArtifactTab(artifact: ArtifactItem, origin?: FileOrigin): void {
    // The origin is spread last, so its members win over those derived from the artifact.
    const tab = { ...artifactTab(artifact), ...origin };
    if (tab.editorType !== 'igv' || !artifact.fileType) return this.openTab(tab);
    this.igvStore.addTrack({
      samplePublicId: artifact.samplePublicId ?? this.workspaceStore.sampleId(),
      fileLocation: artifact.fileLocation,
      fileType: artifact.fileType,
      displayName: tab.title,
      path: tab.path,
      fileCategory: tab.fileCategory ?? 'result',
    });
    this.openIgvTab();
  }

  openFileByLocation(location: string, fileType: FileType, origin?: FileOrigin): void {
    // A listed file opens with all its artifact's details, and as a track if it is an alignment.
    // An unlisted one gets a tab built from its location and type alone.
    const artifact = this.sidebarArtifacts().find((item) => item.fileLocation === location);
    if (artifact) this.openArtifactTab(artifact, origin);
    else this.openTab({ ...fileTab(location, fileType), ...origin });
  }

  registerLocalImport(entry: LocalImportEntry): void {
    this.imports.update((imports) => new Map(imports).set(entry.sourceId, entry));
  }

  unregisterLocalImport(sourceId: string): void {
    this.imports.update((imports) => without(imports, sourceId));
  }

  onActivityChange(activityId: string): void {
    // A second click on the active sidebar activity toggles the list. A built-in activity is never
    // caught here, so clicking it again brings its tab back to the front.
    if (activityId === this.activeActivity() && isSidebarActivity(activityId)) return this.toggleSidebar();
    this.activeActivity.set(activityId);
    this.sidebarVisible.set(isSidebarActivity(activityId));
    if (isBuiltIn(activityId)) this.openBuiltInTab(activityId);
  }

  /** The rail's own button would close the list of files where it is already open. */
  showAnalysis(): void {
    this.activeActivity.set('analysis');
    this.sidebarVisible.set(true);
  }

  toggleSidebar(): void {
    this.sidebarVisible.update((visible) => !visible);
  }

  hideSidebar(): void {
    this.sidebarVisible.set(false);
  }

  toggleBottomPanel(): void {
    this.bottomPanelVisible.update((visible) => !visible);
  }

  showBottomPanel(): void {
    this.bottomPanelVisible.set(true);
  }

  openBottomPanelTab(tab: BottomPanelTab): void {
    this.activeBottomPanelTab.set(tab);
    this.showBottomPanel();
  }

  toggleRightPanel(): void {
    this.rightPanelVisible.update((visible) => !visible);
  }

  showRightPanel(): void {
    this.rightPanelVisible.set(true);
  }

  hideRightPanel(): void {
    this.rightPanelVisible.set(false);
  }

  syncUrlFromActiveTab(): void {
    const tab = this.activeTab();
    const workspaceId = this.workspaceStore.workspaceId();
    // With no tab left, or before a workspace is known, the address is left alone.
    if (!tab || !workspaceId) return;
    // After a reload, coordinates without their genome would be read as hg38.
    const { genome, genomeAssumed } = tab.metadata ?? {};
    // An address without a genome means hg38, so only a plain hg38 can be omitted. An assumed hg38
    // is written out, or the reload would lose the fact that it was assumed.
    const isPlainHg38 = !genome || (genome === 'hg38' && !genomeAssumed);
    const queryParams = isPlainHg38 ? {} : { genome, genomeAssumed };
    // The workspace lists no other patient's file: after a reload nothing else would tell its name.
    const state = { title: this.tabTitles().get(tab.id), path: tab.path };
    void this.router.navigate(['/workspace', workspaceId, tab.editorType, ...(tab.sourceId ? [tab.sourceId] : [])], {
      queryParams,
      state,
    });
  }

  /**
   * Anything that names no usable tab ends at the overview: an unknown segment, or a kind that
   * needs a source but has none.
   */
  restoreFromUrl(editorSegment?: string | null, sourceId?: string | null, genome?: TabGenome): void {
    const editorType = memberFor(EditorType, editorSegment);
    if (editorType && isBuiltIn(editorType)) {
      this.openBuiltInTab(editorType);
      this.activeActivity.set(editorType);
    } else if (editorType === 'igv' && sourceId === IGV_TAB.sourceId) {
      this.openTab(IGV_TAB);
    } else if (editorType && sourceId) {
      this.restoreSource(editorType, sourceId, genome);
    } else {
      this.openOverviewTab();
    }
  }

  /**
   * Tries the open tabs first, then the listed artifacts, and builds a tab from the address as a
   * last resort. A listed artifact decides its own kind of tab, whatever the address says. The
   * last resort returns early, so it changes neither the activity nor the sidebar.
   */
  private restoreSource(editorType: EditorType, sourceId: string, metadata?: TabGenome): void {
    const open = this.openTabs().find((tab) => tab.sourceId === sourceId);
    const artifact = this.sidebarArtifacts().find((item) => item.sourceId === sourceId);
    if (open) this.activateTab(open.id);
    else if (artifact) this.openArtifactTab(artifact);
    else {
      const { title, path } = this.restoredNames();
      return this.openTab(editorTab(editorType, title ?? sourceId, { sourceId, path, metadata }));
    }

    this.activeActivity.set('analysis');
    if (editorType !== 'vcf' && editorType !== 'bed') this.sidebarVisible.set(true);
  }

  private restoredNames(): Pick<Partial<EditorTab>, 'title' | 'path'> {
    // Reads back what syncUrlFromActiveTab put into the history entry. The state may be missing or
    // of any shape, as on a first visit, so each member counts only if it is a string; without a
    // title the source id is shown.
    const state = this.location.getState();
    const textOf = (member: string) => {
      const text = isRecord(state) ? state[member] : undefined;
      return typeof text === 'string' ? text : undefined;
    };
    return { title: textOf('title'), path: textOf('path') };
  }

  private openBuiltInTab(editorType: BuiltInEditorType): void {
    this.openTab(editorTab(editorType, BUILT_IN_TITLES[editorType]));
  }

  private arrange(layout: TabLayout): void {
    // Operations that lead nowhere, such as moving a tab to its own group, return the same object,
    // and stopping here avoids a needless navigation.
    if (layout === this.layout()) return;
    this.layout.set(layout);
    this.syncUrlFromActiveTab();
  }
}

/**
 * Returns the same map when the key is absent, so setting it on a signal notifies nobody.
 */
function without<Value>(map: ReadonlyMap<string, Value>, key: string): ReadonlyMap<string, Value> {
  return map.has(key) ? new Map([...map].filter(([other]) => other !== key)) : map;
}
