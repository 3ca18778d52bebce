/*
 * Ties the store of one local VCF to the editor shown in its tab. Each status that arrives passes
 * through an effect, which settles once per tab how a large uncached file is opened: by a saved
 * preference, else by a dialog. Both ways end in applyStrategy, which goes through the same
 * methods that load the full cache or retry the index. Requests run through ImportActions with
 * their own failure texts, while the data itself stays in the store, so a new editor for the same
 * tab finds it again.
 */
import { Component, effect, inject, signal, untracked } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { ToastrService } from 'ngx-toastr';
import type { VcfOpenStrategy, VcfSizeTier } from '#shared/desktop-api';
import type { GenomeBuild } from '#shared/local-import';
import { DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { EDITOR_TAB_DATA } from '../../notebook/editors/editor-tab-data';
import { EditorTitleBar } from '../../notebook/editors/editor-title-bar';
import { injectTabTitle } from '../../notebook/editors/tab-title';
import { WorkspaceVariantTableEditor } from '../../notebook/tables/workspace-variant-table-editor';
import { ImportActions } from '../imports/import-actions';
import { parseRegion } from '../imports/region-text';
import { AnnotateControls } from './annotation/annotate-controls';
import { VcfOpenStrategyDialog, type VcfOpenStrategyQuestion } from './open-strategy/vcf-open-strategy-dialog';
import { VcfRawBodyView } from './raw/vcf-raw-body-view';
import { VcfRawHeaderView } from './raw/vcf-raw-header-view';
import { VcfStatisticsView } from './statistics/vcf-statistics-view';
import { LocalVcfStatusBar } from './status-bar/local-vcf-status-bar';
import { VcfStore } from './vcf-store';

/**
 * The ids stay literal through "as const", so ViewId follows this list; loadView must be extended
 * by hand when a new view needs data.
 */
const VIEWS = [
  { id: 'table', label: 'Variants' },
  { id: 'stats', label: 'Statistics' },
  { id: 'header', label: 'Header' },
  { id: 'raw', label: 'Raw body' },
] as const;

type ViewId = (typeof VIEWS)[number]['id'];

@Component({
  selector: 'app-workspace-local-vcf-editor',
  imports: [
    AnnotateControls,
    EditorTitleBar,
    FormField,
    LocalVcfStatusBar,
    VcfRawBodyView,
    VcfRawHeaderView,
    VcfStatisticsView,
    WorkspaceVariantTableEditor,
  ],
  providers: [ImportActions],
  host: { class: '@container flex h-full min-h-0 min-w-0 flex-1 flex-col' },
  templateUrl: './workspace-local-vcf-editor.component.html',
})
export class WorkspaceLocalVcfEditor {
  protected readonly tab = inject(EDITOR_TAB_DATA);
  protected readonly title = injectTabTitle();
  /**
   * Not among this component's providers, unlike ImportActions, so it comes from an injector
   * further up and keeps its state when the editor is destroyed.
   */
  protected readonly store = inject(VcfStore);
  protected readonly actions = inject(ImportActions);
  private readonly bridge = inject(DESKTOP_BRIDGE);
  private readonly dialogs = inject(DialogService);
  private readonly toastr = inject(ToastrService);

  protected readonly views = VIEWS;
  protected readonly currentView = signal<ViewId>('table');
  /**
   * The form writes straight into currentView, so loadView reads the chosen view from the signal.
   */
  protected readonly viewField = form(this.currentView);

  constructor() {
    void this.store.showColumnsAddedMeanwhile();
    effect(() => {
      const { sizeTier, cacheReady, estimatedVariantCount = null } = this.store.status() ?? {};
      // The claim must stay last: it succeeds once per tab, and a status without a size tier, or
      // one whose cache is ready, would otherwise use it up.
      if (!sizeTier || cacheReady || !this.store.claimOpenStrategyDecision()) return;
      // Signals read while the strategy is resolved must not become dependencies of this effect,
      // which should follow the status alone.
      void untracked(() => this.resolveOpenStrategy(sizeTier, estimatedVariantCount));
    });
  }

  /**
   * Asks only for what the current view lacks. The raw view needs the header as well, and a body
   * that is already held stays, so a range loaded earlier is not replaced by the preview.
   */
  protected loadView(): void {
    const view = this.currentView();
    if (view === 'stats') this.store.loadStats();
    if (view === 'header' || view === 'raw') this.store.loadHeader();
    if (view === 'raw' && !this.store.rawBody.hasValue()) this.store.loadRawBodyPreview();
  }

  protected loadIndexedQuery(text: string): Promise<void> {
    const load = async () => {
      // Coordinates are tried first; other text is looked up as a gene, with the status passed
      // along. If neither gives a region, nothing is loaded and the table stays as it is.
      const region = parseRegion(text) ?? (await this.actions.geneRegion(text, this.store.status() ?? {}));
      if (region) await this.store.loadRegion(region);
    };
    return this.actions.run(load, { failureTitle: 'Regional VCF query', failure: 'Could not load this region.' });
  }

  protected materializeFullCache(): Promise<void> {
    return this.actions.run(() => this.store.materializeFullCache(), {
      started: 'Full VCF cache scan started.',
      failureTitle: 'Local VCF cache',
      failure: 'Could not start full VCF cache scan.',
    });
  }

  protected retryIndexing(): Promise<void> {
    return this.actions.run(() => this.store.retryIndexing(), {
      started: 'Retrying genomic index creation.',
      failureTitle: 'Local VCF index',
      failure: 'Could not retry indexing.',
    });
  }

  /**
   * Has no started text, because the store shows its own notice when the import comes to count as
   * on another genome.
   */
  protected changeGenomeBuild(build: GenomeBuild): Promise<void> {
    return this.actions.run(() => this.store.chooseGenome(build), {
      failureTitle: 'Genome build',
      failure: 'The genome build could not be changed.',
    });
  }

  private async resolveOpenStrategy(sizeTier: VcfSizeTier, estimatedVariantCount: number | null): Promise<void> {
    // Without a bridge this is undefined, just as for a tier with no saved choice, and the user is
    // asked.
    const saved = (await this.bridge?.getVcfOpenStrategyPreferences())?.[sizeTier];
    if (saved) {
      await this.applyStrategy(saved);
      this.toastr.info(
        `Applying your saved choice for ${sizeTier.toLowerCase()} files. Change this in Settings → Desktop → Large file handling.`,
      );
      return;
    }

    const question: VcfOpenStrategyQuestion = {
      fileName: this.tab.title || 'This file',
      sizeTier,
      estimatedVariantCount,
    };
    const options = { closeOnBackdrop: true, showCloseButton: true };
    const choice = await this.dialogs.open(VcfOpenStrategyDialog, question, {}, options);
    // A dialog closed without an answer counts as preview only, the one strategy that starts no
    // work.
    await this.applyStrategy(choice?.strategy ?? 'PREVIEW_ONLY');
    if (choice?.remember && this.bridge) {
      // Read again just before saving, so that the entries of the other size tiers are kept,
      // including one changed while the dialog was open.
      const preferences = await this.bridge.getVcfOpenStrategyPreferences();
      await this.bridge.saveVcfOpenStrategyPreferences({ ...preferences, [sizeTier]: choice.strategy });
    }
  }

  private async applyStrategy(strategy: VcfOpenStrategy): Promise<void> {
    if (strategy === 'FULL_CACHE') return this.materializeFullCache();
    if (strategy === 'INDEXED_REGION') return this.retryIndexing();
    this.toastr.info(
      'Showing a preview only. You can load the full file or build an index anytime from the status bar.',
    );
  }
}
