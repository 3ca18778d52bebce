/*
 * Turns a table's filter and sort into pills, editable text and menus, and reports wanted changes
 * through outputs. The conditions and sort arrive as inputs and are never changed here: an edit is
 * emitted, and the pills and text follow once the host passes new inputs back. The private query
 * pair feeds both the text form and the edits built on it. Local signals hold what is not yet part
 * of the query, such as the text mode, the drafts and the notice about unfinished text. Two
 * dialogs, for gene panels and for the full query, end in the same queryEdited output.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideSearch, lucideX } from '@ng-icons/lucide';
import type { FilterPreset } from '#shared/filter-preset';
import { allOf, type OrderByColumn, type QueryNode, type WhereQueryExtended } from '#shared/query-model';
import type { SemanticDescriptor } from '#shared/table-database';
import type { ViewPreset } from '#shared/view-preset';
import { elementSize } from '../../frame/browser/element-size';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { ToastService } from '../../frame/dialogs/toast-service';
import { ToolbarOverflow } from '../../frame/widgets/toolbar-overflow';
import { toBuilderColumns } from '../builder-columns';
import { QueryBuilderDialog, type QueryBuilderDialogData } from '../builder/query-builder-dialog';
import { findColumnByKey, findColumnByRole } from '../columns/row-roles';
import { keysOf, type TableColumn } from '../columns/table-column';
import { readingOf, writeConditions, writeFilterText } from '../filter-text';
import { FilterPresetDialog } from '../presets/filter-preset-dialog';
import type { PresetItem } from '../presets/preset-sections';
import { PresetsDropdownComponent } from '../presets/presets-dropdown';
import { addCondition } from '../query-edits';
import { conditionsIn, isOrGroup, toExtendedQuery, topMembers } from '../query-nodes';
import type { ReadVariant } from '../suggestions/suggest-item';
import { FilterField } from './filter-field';
import { genePanelCondition, genePanelWarning } from './gene-panel-condition';
import { GENE_PANEL_PICKER, type GenesPanelBuilderData } from './gene-panel-picker';
import { presetMenuItems, presetOfItem } from './preset-menu-items';

const DIALOG_OPTIONS = { closeOnBackdrop: false, showCloseButton: true, closeOnEsc: true };

/** Shows a table's filter and sort, and asks its host for every change of them. */
@Component({
  selector: 'app-variants-table-filter-bar',
  imports: [FilterField, FilterPresetDialog, NgIcon, NgTemplateOutlet, PresetsDropdownComponent, ToolbarOverflow],
  viewProviders: [provideIcons({ lucideSearch, lucideX })],
  host: { class: 'block' },
  templateUrl: './variants-table-filter-bar.component.html',
})
export class VariantsTableFilterBar {
  private readonly dialogService = inject(DialogService);
  private readonly toasts = inject(ToastService);
  private readonly pickGenePanel = inject(GENE_PANEL_PICKER);
  private readonly field = viewChild(FilterField);
  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');
  private readonly size = elementSize(this.box, { width: 0, height: 0 });
  private readonly buttons = viewChild.required(ToolbarOverflow);

  readonly conditions = input<QueryNode>();
  readonly orderByColumns = input<OrderByColumn[]>();
  readonly columnsAvailable = input<readonly TableColumn[]>();
  readonly currentSemanticDescriptor = input<SemanticDescriptor | null | undefined>(null);
  readonly activePresetName = input<string | null | undefined>(null);
  readonly sampleId = input<string | null>();
  readonly databaseId = input<string | null>();
  readonly genomeBuild = input<string | null>();
  readonly samplePhenotypeHO = input<GenesPanelBuilderData['samplePhenotypeHO']>([]);
  readonly sampleOrganizations = input<GenesPanelBuilderData['sampleOrganizations']>([]);
  readonly filterPresets = input<readonly FilterPreset[]>([]);
  readonly viewPresets = input<readonly ViewPreset[]>([]);
  /** The empty text stands for the user's own layout. */
  readonly activeViewName = input<string | null | undefined>(null);

  readonly pillRemoved = output<number>();
  readonly sortRemoved = output<number>();
  readonly sqlApplied = output<string>();
  readonly rawInputSubmitted = output<string>();
  readonly queryEdited = output<WhereQueryExtended>();
  /** Sent before the conditions that it became. */
  readonly variantRead = output<ReadVariant>();
  readonly presetLoaded = output<FilterPreset>();
  readonly presetNameSet = output<string>();
  readonly filterManagerClicked = output();
  readonly filterSaved = output();
  readonly filterSelected = output<FilterPreset>();
  readonly viewManagerClicked = output();
  readonly viewSaved = output();
  readonly viewSelected = output<ViewPreset>();

  protected readonly isSqlMode = signal(false);
  protected readonly rawSearchInput = signal('');
  protected readonly showSaveDialog = signal(false);

  /**
   * Joins the two inputs so that the text, the query editor and narrowBy start from the same pair.
   * Either input may be undefined, for a table with no filter or no sort.
   */
  private readonly query = computed(() => ({ conditions: this.conditions(), orderByColumns: this.orderByColumns() }));
  protected readonly currentQueryExtended = computed(() => toExtendedQuery(this.query()));
  // Being a text, it changes with the content only: paging leaves what is being typed alone.
  private readonly currentSql = computed(() =>
    writeFilterText(this.currentQueryExtended(), true).replace(/^\((.*)\)$/s, '$1'),
  );
  /**
   * Writable, yet tied to the query: typing overrides the text until currentSql yields a different
   * string, which then replaces the draft. A draft that leaves the query as it was therefore
   * stays, and toggleSqlMode has to reset it by hand on entry.
   */
  protected readonly sqlInput = linkedSignal(this.currentSql);
  /** The host reports a wrong text, but passes over an unfinished one in silence. The notice goes with the next edit. */
  protected readonly wasUnfinished = linkedSignal({
    // A fresh array never equals the one before, so a change in one of these three signals resets
    // the notice to false. Code that raises the notice must do so after it has changed them, or
    // the notice is lost at once.
    source: () => [this.isSqlMode(), this.sqlInput(), this.rawSearchInput()],
    computation: () => false,
  });
  protected readonly visualPills = computed(() =>
    topMembers(this.conditions()).map((node) => ({
      text: writeConditions(node),
      person: this.personOf(conditionsIn(node).map(({ column }) => column)),
    })),
  );
  protected readonly joinsPillsByOr = computed(() => isOrGroup(this.conditions()));
  protected readonly sortPills = computed(() => this.orderByColumns() ?? []);

  /**
   * Missing columns become an empty list here, so the lookups by key or role below need no check
   * for undefined.
   */
  protected readonly table = computed(() => ({
    columns: this.columnsAvailable() ?? [],
    sampleId: this.sampleId(),
    databaseId: this.databaseId(),
    genomeBuild: this.genomeBuild(),
  }));
  protected readonly builderColumns = computed(() => toBuilderColumns(this.columnsAvailable()));
  protected readonly geneSymbolColumn = computed(() => findColumnByRole(this.table().columns, 'GENE_SYMBOL'));
  protected readonly geneHgncColumn = computed(() => findColumnByRole(this.table().columns, 'GENE_HGNC_ID'));

  protected readonly filterItems = computed(() =>
    presetMenuItems(this.filterPresets(), this.currentSemanticDescriptor()),
  );
  protected readonly viewItems = computed(() => presetMenuItems(this.viewPresets(), this.currentSemanticDescriptor()));
  protected readonly viewButtonText = computed(() => {
    const name = this.activeViewName();
    // The loose comparison catches null and undefined but lets the empty text through. No name
    // gives "Saved views", an empty name gives "View: User custom", and a view named Rare gives
    // "View: Rare".
    return name == null ? 'Saved views' : `View: ${name || 'User custom'}`;
  });

  constructor() {
    // Buttons give way before a condition begins a second line, which would move the table under the pointer.
    afterRenderEffect(() => {
      // The values read from here down to the last button-related signal are thrown away; reading
      // them makes the effect run again when the pills, the mode, the typed text or the preset
      // name change the room that is left. Drop one and the buttons may keep a fit that no longer
      // suits the row. The effect runs after rendering because the box must already contain the
      // new pills when it is measured.
      this.size();
      this.visualPills();
      this.sortPills();
      this.isSqlMode();
      this.rawSearchInput();
      this.activePresetName();
      this.buttons().fitInto(this.box().nativeElement);
    });

    // These lines reach the host's log file, so they name no values.
    effect(() =>
      console.debug(`[FilterBar] ${this.visualPills().length} conditions, ${this.sortPills().length} sort keys`),
    );
  }

  /** Whose calls these columns hold: the key of the first sample's leaves the name out. */
  protected personOf(keys: readonly string[]): string {
    const columns = keys.map((key) => findColumnByKey(this.table().columns, key));
    // Columns that are not found, or that have no sample, add nothing, and the set drops repeats
    // while keeping first appearance order. Samples Mother, none, Father, Mother give "Mother,
    // Father"; no sample at all gives an empty text.
    return [...new Set(columns.flatMap((column) => column?.configEntry?.call?.sample ?? []))].join(', ');
  }

  /**
   * Switches between pills and text. Opening cannot fail; closing depends on how the draft reads,
   * and also hands the draft to the host unless it is blank.
   */
  protected toggleSqlMode(): void {
    if (!this.isSqlMode()) {
      // The draft may still hold something left from the last visit, such as a blank text that was
      // never applied, so the editor opens with the query as it now stands.
      this.sqlInput.set(this.currentSql());
      return this.isSqlMode.set(true);
    }
    // The column keys go along here, unlike in applySql, so that the draft is judged against this
    // table's columns before the editor may close.
    const reading = readingOf(this.sqlInput(), keysOf(this.table().columns));
    // An edit with a mistake stays on screen to be mended.
    if (reading === 'query' || reading === 'blank' || this.sqlInput() === this.currentSql()) {
      // This comes before applySql because the mode and the search text are sources of
      // wasUnfinished: changing them afterwards would wipe the notice that applySql sets. A draft
      // equal to currentSql closes too, however it reads, since the user has changed nothing.
      this.isSqlMode.set(false);
      this.rawSearchInput.set('');
    }
    // Blank text closes the editor without touching the filter; clearAll is the way to empty it. A
    // faulty draft is still sent, since the host is the one that reports the mistake.
    if (reading !== 'blank') this.applySql();
  }

  protected applySql(): void {
    console.debug('[FilterBar] SQL text applied');
    this.wasUnfinished.set(readingOf(this.sqlInput()) === 'unfinished');
    this.sqlApplied.emit(this.sqlInput());
  }

  protected submitText(text: string): void {
    console.debug('[FilterBar] Typed text submitted');
    this.wasUnfinished.set(readingOf(text) === 'unfinished');
    this.rawInputSubmitted.emit(text);
  }

  protected narrowBy(condition: QueryNode): void {
    // Builds on the current query, so the new condition joins the existing ones instead of
    // replacing them. Nothing changes in the bar until the host hands the result back.
    this.queryEdited.emit(toExtendedQuery(addCondition(this.query(), condition)));
  }

  // The pressed button goes with its pill, so the keyboard moves on to the field.
  protected removePill(index: number): void {
    this.field()?.focus();
    this.pillRemoved.emit(index);
  }

  protected removeSortPill(index: number): void {
    this.field()?.focus();
    this.sortRemoved.emit(index);
  }

  protected clearAll(): void {
    this.field()?.focus();
    // A group without members matches every row, and the empty sort list goes with it, so this
    // drops the sort order as well as the conditions.
    this.queryEdited.emit({ ...allOf(), sort: [] });
  }

  protected async openGenesPanelBuilder(): Promise<void> {
    const panel = await this.pickGenePanel({
      samplePhenotypeHO: this.samplePhenotypeHO(),
      sampleOrganizations: this.sampleOrganizations(),
    });
    // Closing the picker without a panel ends here, with the query untouched.
    if (!panel) return;
    // The columns and the query are read after the wait, so the condition is added to whatever the
    // table shows when the picker closes. A warning does not stop the panel from being applied; a
    // panel that yields no condition changes nothing.
    const message = genePanelWarning(panel, this.geneSymbolColumn());
    if (message) this.toasts.open(null, { message, duration: 0 });
    const condition = genePanelCondition(panel, this.table().columns);
    if (condition) this.narrowBy(condition);
  }

  protected async openAdvancedEditor(): Promise<void> {
    // The dialog receives the values as they are at opening, and its answer later replaces the
    // whole query rather than being merged into it.
    const data: QueryBuilderDialogData = {
      query: this.currentQueryExtended(),
      columns: this.builderColumns(),
      sampleId: this.sampleId(),
      databaseId: this.databaseId(),
    };
    const edited = await this.dialogService.open(QueryBuilderDialog, data, {}, DIALOG_OPTIONS);
    // Null and undefined differ here: null asks for an empty query and clears the sort too, while
    // undefined leaves everything alone.
    if (edited === null) this.clearAll();
    else if (edited) this.queryEdited.emit(edited);
  }

  protected handleLoadFilter(preset: FilterPreset): void {
    this.showSaveDialog.set(false);
    this.presetLoaded.emit(preset);
  }

  protected filterSelectedEvent(item: PresetItem): void {
    // The menu works with its own items, so the full preset is looked up again in the input list.
    // If it is no longer there, nothing is emitted.
    const preset = presetOfItem(this.filterPresets(), item);
    if (preset) this.filterSelected.emit(preset);
  }

  protected viewSelectedEvent(item: PresetItem): void {
    const preset = presetOfItem(this.viewPresets(), item);
    if (preset) this.viewSelected.emit(preset);
  }
}
