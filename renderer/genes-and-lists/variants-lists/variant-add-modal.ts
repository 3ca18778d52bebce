/*
 * Leads through two steps in a dialog: typing identifiers, then looking at what they stand for.
 * `validateAndNext` asks for one identifier after another, makes rows of the answers, annotates
 * the resolved ones together and only then turns to the second step. Failed rows stay on show in
 * `resolvedVariants`, but `submitFinal` hands over resolved ones alone. The typed text lives in
 * `draft` through both steps, and it also decides whether leaving asks first.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { applyEach, form, FormField, readonly, required } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleAlert, lucideTrash2 } from '@ng-icons/lucide';
import { variantText } from '#shared/variant-text';
import { MirevoApiService } from '../../frame/api/mirevo-api-service';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { DialogBox } from '../../frame/dialogs/dialog-box';
import { ToastService } from '../../frame/dialogs/toast-service';
import { Mark } from '../../frame/genetics/mark';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { Field } from '../../frame/widgets/field';
import { Notice } from '../../frame/widgets/notice';
import { pmidTexts } from './pmids';
import {
  isResolved,
  rowsOfIdentifier,
  withEffects,
  type ResolvedVariantRow,
  type VariantAddSubmission,
} from './resolved-variants';

/** Takes identifiers, shows what they stand for, and hands those variants to its host, which stores them. */
@Component({
  selector: 'app-variant-add-modal',
  imports: [DialogBox, Field, FormField, InlineError, Mark, NgIcon, Notice],
  viewProviders: [provideIcons({ lucideCircleAlert, lucideTrash2 })],
  host: { class: 'fixed inset-0 z-999 flex items-center justify-center bg-black/40 p-3 backdrop-blur-xs sm:p-6' },
  templateUrl: './variant-add-modal.component.html',
})
export class VariantAddModal {
  /** While the host stores what `save` gave it, and why it could not. */
  readonly busy = input(false);
  readonly failure = input('');
  readonly save = output<VariantAddSubmission>();
  readonly closeModal = output();

  private readonly mirevoApi = inject(MirevoApiService);
  private readonly toasts = inject(ToastService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly body = viewChild.required<ElementRef<HTMLElement>>('body');

  protected readonly methods = [
    { method: 'manual', label: 'Manual Rows' },
    { method: 'batch', label: 'Batch Paste' },
  ] as const;
  /**
   * The template can only reach members of the class, so the two imported functions are held as
   * fields.
   */
  protected readonly isResolved = isResolved;
  protected readonly variantText = variantText;

  protected readonly step = signal<1 | 2>(1);
  protected readonly entryMethod = signal<'manual' | 'batch'>('manual');
  /**
   * Falls back to false when the entry method changes, so the other way of typing does not open
   * with errors on show.
   */
  protected readonly showErrors = linkedSignal({ source: this.entryMethod, computation: () => false });
  protected readonly draft = signal({ entries: [{ freeformInput: '' }], batchInput: '', pmids: '', comment: '' });
  protected readonly form = form(this.draft, (draft) => {
    // Only the chosen entry method is required. An empty batch text does not spoil manual rows,
    // nor the other way round.
    applyEach(draft.entries, (row) => required(row.freeformInput, { when: () => this.entryMethod() === 'manual' }));
    required(draft.batchInput, { when: () => this.entryMethod() === 'batch' });
    // Locked while identifiers are being read, so that the rows of the second step belong to the
    // text that was typed.
    readonly(draft, (): boolean => this.validateAndNext.isRunning());
  });

  protected readonly progress = signal('');
  protected readonly resolvedVariants = signal<ResolvedVariantRow[]>([]);
  protected readonly variants = computed(() => this.resolvedVariants().filter(isResolved));
  /**
   * Three rows of which two are resolved count as having errors. No rows at all do not.
   */
  protected readonly hasErrors = computed(() => this.variants().length < this.resolvedVariants().length);

  protected readonly validateAndNext = action(async () => {
    // Set before the check, so that empty fields are marked even when the method returns early.
    this.showErrors.set(true);
    const identifiers = this.identifiers();
    // A text instead of a list is the reason for stopping. It goes to a toast, and the first step
    // stays.
    if (typeof identifiers === 'string') return this.showToast(identifiers);

    const rows: ResolvedVariantRow[] = [];
    // One at a time, which keeps the rows in the order of typing and lets the progress count up.
    // If a request fails, the action ends here, and neither the rows nor the step have changed.
    for (const [at, id] of identifiers.entries()) {
      this.progress.set(`Reading ${at + 1} of ${identifiers.length}...`);
      const results = await this.mirevoApi.parseVariantRepresentation({ id, genome: 'hg38', ignoreErrors: true });
      // The dialog may be closed during any wait. The remaining identifiers are then no longer
      // asked for.
      if (this.destroyRef.destroyed) return;
      // Each request carries one identifier, so only the first result counts. Without one,
      // `rowsOfIdentifier` still gives a failed row.
      rows.push(...rowsOfIdentifier(id, results?.[0]));
    }
    this.resolvedVariants.set(await this.annotated(rows));
    // Checked once more, because the annotation was another wait and `goToStep` needs the rendered
    // body.
    if (!this.destroyRef.destroyed) this.goToStep(2);
  }, 'The variants could not be read.');

  constructor() {
    askBeforeLeaving(() => this.holdsText());
  }

  protected goToStep(step: 1 | 2): void {
    this.step.set(step);
    // The scroll position of the step before would otherwise carry over.
    this.body().nativeElement.scrollTop = 0;
    // The button that was pressed is gone.
    this.body().nativeElement.focus();
  }

  protected addRow(): void {
    this.form.entries().value.update((rows) => [...rows, { freeformInput: '' }]);
    // The form writes into `draft`, so the new row is already counted here.
    const last = this.draft().entries.length - 1;
    // The input of the new row exists only after the next rendering. The injector is passed
    // because a click runs outside an injection context.
    afterNextRender(() => this.form.entries[last]?.freeformInput().focusBoundControl(), { injector: this.injector });
  }

  protected removeRow(index: number): void {
    // The last row is emptied instead of removed, so there is always one to type in.
    this.form.entries().value.update((rows) => (rows.length > 1 ? rows.toSpliced(index, 1) : [{ freeformInput: '' }]));
  }

  protected submitFinal(): void {
    const { pmids, comment } = this.draft();
    // The dialog does not close here. The host stores the variants and reports through `busy` and
    // `failure`.
    this.save.emit({ variants: this.variants(), pmids: pmidTexts(pmids), comment });
  }

  /** A slip of the finger must not throw away a long paste. */
  protected closeIfEmpty(): void {
    if (!this.holdsText()) this.closeModal.emit();
  }

  private holdsText(): boolean {
    // The rest holds the batch text, the PMIDs and the comment. Text under the entry method that
    // is not on show counts too.
    const { entries, ...texts } = this.draft();
    return [...entries.map((row) => row.freeformInput), ...Object.values(texts)].some(Boolean);
  }

  /** Or what is wrong with the input. */
  private identifiers(): string[] | string {
    const { entries, batchInput } = this.draft();
    if (this.entryMethod() === 'manual') {
      const texts = entries.map((row) => row.freeformInput);
      // A single empty row stops the whole step, and rows are passed on untrimmed.
      return texts.every(Boolean) ? texts : 'Please complete the required fields.';
    }
    if (!batchInput) return 'Please paste variant data.';
    // Blank lines are skipped, and trimming also removes the carriage return that pasted lines may
    // end with.
    const lines = batchInput.split('\n').flatMap((line) => line.trim() || []);
    return lines.length > 0 ? lines : 'Input is empty.';
  }

  private async annotated(rows: ResolvedVariantRow[]): Promise<ResolvedVariantRow[]> {
    // `withEffects` hands out the answers by counting resolved rows, so the positions must keep
    // this order.
    const positions = rows.filter(isResolved).map(({ hg38 }) => hg38);
    if (positions.length === 0) return rows;
    this.progress.set('Annotating...');
    try {
      return withEffects(rows, (await this.mirevoApi.annotateEffects(positions)) ?? []);
    } catch {
      this.showToast('Failed to fetch variant annotations.');
      // The failure is not thrown on, so the second step still opens. It shows every row as
      // failed, and nothing is left to save.
      return rows.map((row) =>
        isResolved(row) ? { error: 'Failed to fetch annotations', inputText: row.inputText } : row,
      );
    }
  }

  private showToast(message: string): void {
    this.toasts.open(null, { message, duration: 3000 });
  }
}
