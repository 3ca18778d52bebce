import {
  afterRenderEffect,
  ApplicationRef,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCopy, lucideDownload, lucideFileText, lucideLock } from '@ng-icons/lucide';
import { ToastrService } from 'ngx-toastr';
import type { ManagedFile } from '#shared/managed-file';
import { BrowserStorage } from '../../frame/browser/browser-storage';
import { CopyService } from '../../frame/browser/copy-service';
import { SingleClicksDirective } from '../../frame/directives/single-clicks';
import { emitEdit, type PendingEdit } from '../../frame/widgets/pending-edit';
import { Section } from '../../frame/widgets/section';
import { NotebookDrafts } from '../../notebook/record/notebook-drafts';
import { SaveAsXlsxService } from '../../query/export/save-as-xlsx-service';
import { EditableText } from './editable-text';
import { ExcelExportMenu } from './excel-export-menu';
import { PhenotypeCard } from './phenotype-card';
import { ReportCards } from './report-cards';
import { EXPORT_COLUMNS, type ExportColumn, toReportText, toSheetRows } from './report-exports';
import { buildNote, type ReportPhenotype, type ReportVariantRow } from './report-rows';
import { STATUS_COLORS, VIEW_STATUSES, type ViewStatus } from './report-status';
import { ReportVariantsTable } from './report-variants-table';
import { TextDraft } from './text-draft';
import { toTierGroups } from './tier-groups';

export const LAST_TEMPLATE_KEY = 'mirevo.lastUsedTemplateId';

export interface OfferedTemplate extends ManagedFile {
  /** Whose it is. The user's own have none. */
  organization?: string;
}

/** The clinical report. It shows what it is given and leaves every change of the workspace to its host. */
@Component({
  selector: 'app-workspace-report',
  imports: [
    EditableText,
    ExcelExportMenu,
    NgIcon,
    PhenotypeCard,
    ReportCards,
    ReportVariantsTable,
    RouterLink,
    Section,
  ],
  viewProviders: [provideIcons({ lucideCopy, lucideDownload, lucideFileText, lucideLock })],
  hostDirectives: [SingleClicksDirective],
  host: {
    '(window:beforeprint)': 'drawForPaper()',
    '(window:afterprint)': 'isOnPaper.set(false)',
    class:
      '@container block h-full overflow-y-auto bg-canvas ' +
      'print:h-auto print:overflow-visible print:bg-transparent print:[&_button]:hidden',
  },
  templateUrl: './workspace-report.component.html',
})
export class WorkspaceReportComponent {
  readonly workspaceId = input.required<string>();
  readonly status = input.required<ViewStatus>();
  readonly phenotype = input.required<ReportPhenotype | null>();
  readonly globalComment = input.required<string>();
  readonly variants = input.required<readonly ReportVariantRow[]>();
  /** Only on the screen: no longer in the report, but still being written on. */
  readonly removed = input<readonly ReportVariantRow[]>([]);
  /** Where there are none: what the notebook holds all the same. */
  readonly unreported = input.required<string>();
  readonly isReadOnly = input.required<boolean>();
  /** Why the report cannot be made final or archived now. */
  readonly lockRefusal = input<string>();
  readonly templates = input<readonly OfferedTemplate[]>([]);
  readonly isLoadingTemplates = input(false);
  /** The projected `<app-load-state>` then stands in their place. */
  readonly templatesFailed = input(false);
  readonly isGenerating = input(false);
  readonly generateError = input<string | null>(null);

  /** What is signed is what was read before the choice. */
  readonly statusOpened = output();
  readonly statusChange = output<ViewStatus>();
  readonly globalCommentChange = output<string>();
  readonly variantCommentChange = output<{ variantId: string; comment: string }>();
  readonly removeVariantFromReport = output<PendingEdit<{ variantId: string }>>();
  readonly generateDocx = output<string>();
  /** The host refuses it over what the reader has not seen. */
  readonly textTaken = output<PendingEdit<object>>();

  private readonly saveAsXlsxService = inject(SaveAsXlsxService);
  private readonly copyService = inject(CopyService);
  private readonly toastr = inject(ToastrService);
  private readonly storage = inject(BrowserStorage);
  private readonly drafts = inject(NotebookDrafts);
  private readonly application = inject(ApplicationRef);

  protected readonly statuses = VIEW_STATUSES;
  protected readonly viewModes = [
    { mode: 'CARDS', label: 'Cards' },
    { mode: 'TABLE', label: 'Table' },
    { mode: 'TEXT', label: 'Text' },
  ] as const;

  protected readonly viewMode = signal<'CARDS' | 'TABLE' | 'TEXT' | 'DOCX'>('CARDS');
  protected readonly isOnPaper = signal(false);
  /** On paper a choice of templates would stand in the place of the variants. */
  protected readonly drawnView = computed(() =>
    this.isOnPaper() && this.viewMode() === 'DOCX' ? 'CARDS' : this.viewMode(),
  );
  protected readonly exportColumns = signal<readonly ExportColumn[]>(EXPORT_COLUMNS);
  protected readonly selectedDocxTemplateId = linkedSignal(() => {
    const ids = this.templates().map(({ id }) => String(id));
    const lastUsed = this.storage.read(LAST_TEMPLATE_KEY);
    return ids.find((id) => id === lastUsed) ?? ids[0] ?? null;
  });

  protected readonly selectedTemplate = computed(() =>
    this.templates().find(({ id }) => String(id) === this.selectedDocxTemplateId()),
  );

  protected readonly tierGroups = computed(() => toTierGroups(this.variants()));
  protected readonly cardGroups = computed(() => toTierGroups([...this.variants(), ...this.removed()]));
  protected readonly textModeContent = computed(() => toReportText(this.tierGroups(), this.unreported()));
  protected readonly buildNote = computed(() => buildNote(this.variants()));
  protected readonly statusColorClass = computed(() => STATUS_COLORS[this.status()]);

  protected readonly draftGlobal = computed(
    () => new TextDraft(this.drafts.of(this.workspaceId(), 'summary'), (text) => this.globalCommentChange.emit(text)),
  );
  private readonly draftVariants = new Map<string, TextDraft>();

  protected readonly draftOf = (variantId: string): TextDraft => {
    const draft =
      this.draftVariants.get(variantId) ??
      new TextDraft(this.drafts.of(this.workspaceId(), 'comment', variantId), (comment) =>
        this.variantCommentChange.emit({ variantId, comment }),
      );
    this.draftVariants.set(variantId, draft);
    return draft;
  };

  private readonly heading = viewChild.required<ElementRef<HTMLElement>>('heading');

  constructor() {
    // Signing locks the list of statuses, which the browser would take the focus from.
    afterRenderEffect(() => {
      const heading = this.heading().nativeElement;
      if (this.isReadOnly() && heading.ownerDocument.activeElement?.matches('select:disabled')) heading.focus();
    });
  }

  /** Paper takes what stands there when this returns. */
  protected drawForPaper(): void {
    this.isOnPaper.set(true);
    this.application.tick();
  }

  protected pickStatus(select: HTMLSelectElement): void {
    const picked = VIEW_STATUSES[select.selectedIndex];
    // The select shows the record's status, also while a change is under way and after it was refused.
    select.value = this.status();
    const refusal = (picked === 'FINAL' || picked === 'ARCHIVE') && this.lockRefusal();
    if (refusal) {
      this.toastr.warning(refusal, 'Status not changed');
      // Only the cards show a comment's editor.
      this.viewMode.set('CARDS');
    } else if (picked) {
      this.statusChange.emit(picked);
    }
  }

  /** A closed select changes at a single key, and a stray "f" would sign the report for good. */
  protected openStatusList(event: KeyboardEvent, select: HTMLSelectElement): void {
    const picks = /^(\S|Arrow.+|Page.+|Home|End)$/.test(event.key) && !event.ctrlKey && !event.metaKey;
    if (!picks || event.target !== select) return;
    event.preventDefault();
    this.statusOpened.emit();
    select.showPicker();
  }

  protected async removeRow(variantId: string): Promise<void> {
    if (await emitEdit(this.removeVariantFromReport, { variantId })) this.draftOf(variantId).close();
  }

  protected async copyText(): Promise<void> {
    const text = emitEdit(this.textTaken, {}).then((isTaken) => {
      if (!isTaken) throw new Error('The report has not been read.');
      return this.textModeContent();
    });
    if (await this.copyService.copyToClipboard(text)) this.toastr.success('Copied to clipboard');
  }

  protected async exportExcel(): Promise<void> {
    if (!(await emitEdit(this.textTaken, {}))) return;
    const rows = toSheetRows(this.tierGroups(), this.exportColumns());
    await this.saveAsXlsxService.saveVisibleAsXlsx(rows, `workspace-report-${this.workspaceId()}.xlsx`, 'Variants');
  }
}
