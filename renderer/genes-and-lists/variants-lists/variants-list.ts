/*
 * Displays a variants list with search, pages and dialogs, and sends the user's changes to the
 * backend. The `listData` input is the source: the shown details and rows are writable copies that
 * start over when it changes, so a change can show before the host has read the list again.
 * Changes are built by `change`, which holds on to the list they began on, runs the request, and
 * emits `listUpdated` after a success or an outdated answer. The actions keep their own failures,
 * which `message` and `dialogFailure` gather for the page and the open dialog.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  DOCUMENT,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { apply, form, FormField, FormRoot, required } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePencil, lucidePlus } from '@ng-icons/lucide';
import type { ListDetails } from '#shared/api/list-fields';
import type { VariantsListData, VariantsListEntry } from '#shared/api/variants-lists';
import { VariantsListApiService } from './variants-list-api-service';
import { environment } from '../../frame/boot/environment';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { downloadBlob } from '../../frame/browser/download-blob';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { ToastService } from '../../frame/dialogs/toast-service';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { Mark } from '../../frame/genetics/mark';
import { action } from '../../frame/loading/action';
import { Draft, isClash, isOutdated } from '../../frame/loading/draft';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { Field } from '../../frame/widgets/field';
import { Notice } from '../../frame/widgets/notice';
import { Pager } from '../../frame/widgets/pager';
import { ScreenState } from '../../frame/widgets/screen-state';
import { InternalLink } from '../../notebook/layout/internal-link';
import { CreateListForm } from './create-list-form';
import { exportFileName, getPrimaryId, searchEntries, sortEntries } from './list-entries';
import { listNameRules } from './list-name-rules';
import { namespaceOfList, namespacesOfUser, organizationIdOf } from './list-namespaces';
import { entryRequests, type VariantAddSubmission } from './resolved-variants';
import { VariantAddModal } from './variant-add-modal';
import { VariantEditModal, type RemarksDraft } from './variant-edit-modal';

interface Message {
  type: 'success' | 'error' | 'warning';
  content: string;
}

/**
 * How long a row just stored keeps its `isNew` mark.
 */
const HIGHLIGHT_MS = 4000;
/** Thousands of rows at once would hold up every key and click for seconds. */
const PAGE_SIZE = 200;

/** Shows one list and stores its owners' changes. Its host reads the list again after each of them. */
@Component({
  selector: 'app-variants-list',
  imports: [
    AppDatePipe,
    CreateListForm,
    ExternalLinkComponent,
    Field,
    FormField,
    FormRoot,
    InternalLink,
    Mark,
    NgIcon,
    Notice,
    Pager,
    ScreenState,
    VariantAddModal,
    VariantEditModal,
  ],
  viewProviders: [provideIcons({ lucidePencil, lucidePlus })],
  host: { class: 'panel block overflow-clip' },
  templateUrl: './variants-list.component.html',
  styles: `
    /* In a narrow window each cell is a line of its own, led by its label. */
    @media (width < 48rem) {
      thead {
        display: none;
      }
      table,
      tbody,
      tr,
      td {
        display: block;
      }
      tr {
        padding-block: 0.375rem;
      }
      td {
        width: auto;
        max-width: none;
        padding: 0.125rem 1rem;
      }
      td::before {
        content: attr(data-label);
        margin-right: 0.5rem;
        color: var(--color-muted);
      }
    }
  `,
})
export class VariantsList {
  readonly listData = input<VariantsListData>();
  readonly isCreateMode = input(false);
  readonly readonly = input(true);
  /** While the host stores what `listCreated` gave it. */
  readonly busy = input(false);
  /**
   * Carries the id of the list the change began on, which need not be the one shown by the time
   * the answer arrives.
   */
  readonly listUpdated = output<number>();
  readonly listCreated = output<ListDetails>();

  private readonly variantsListApi = inject(VariantsListApiService);
  private readonly toasts = inject(ToastService);
  private readonly document = inject(DOCUMENT);
  private readonly destroyRef = inject(DestroyRef);
  private readonly isBrowser = injectIsBrowser();
  protected readonly session = inject(AppSignalStateService);
  protected readonly pubmed = environment.outsideResources.pubmed;
  protected readonly getPrimaryId = getPrimaryId;

  /**
   * A list given by the host ends create mode, even while `isCreateMode` is still true.
   */
  protected readonly isCreatingList = computed(() => this.isCreateMode() && !this.listData());
  /**
   * `readonly` starts as true, so a host has to turn it off before anything can be edited. Without
   * a list, or without `mayEdit`, the comparison with true fails as well.
   */
  protected readonly editable = computed(
    () => !this.readonly() && this.session.user() !== undefined && this.listData()?.mayEdit === true,
  );

  /** What was begun on one list ends with it, and with the right to change it. */
  private readonly editedListId = computed(() => (this.editable() ? this.listData()?.id : undefined));
  /**
   * The source is the id, not the list: when the host reads the same list again the id stays equal
   * and an open name editor survives. Another list, or the loss of the right to edit, closes it.
   */
  protected readonly isEditingListName = linkedSignal({ source: this.editedListId, computation: () => false });
  /**
   * Undefined means closed; an object means open, with the entry it was opened on, if any.
   * `openModal` makes a new object each time, so comparing identities tells whether a dialog is
   * still the one an action started from.
   */
  protected readonly modal = linkedSignal<unknown, { variant?: VariantsListEntry } | undefined>({
    source: this.editedListId,
    computation: () => undefined,
  });
  protected readonly confirmingDeleteId = signal<number | undefined>(undefined);

  /**
   * Without a list these are the starting values for a new one, in the user's own namespace. The
   * defaults replace undefined, not null.
   */
  private readonly storedDetails = computed(() => {
    const list = this.listData();
    const namespace = list ? namespaceOfList(list) : (this.session.user()?.login ?? '');
    const { name = 'my_variant_list', title = '', comment = '', publiclyAvailable = false, version = '' } = list ?? {};
    return { namespace, name, title, comment, publiclyAvailable, version };
  });
  /**
   * `saveListName` writes the new name here ahead of the answer. The source builds a new object
   * whenever it runs, so a change of the stored details or of `editable` puts the stored values
   * back.
   */
  protected readonly details = linkedSignal({
    source: () => ({ stored: this.storedDetails(), editable: this.editable() }),
    computation: ({ stored }) => stored,
  });
  /**
   * The list's own namespace is added because the user's may not include it, and the selection
   * would then lack its current value; the set drops it where it is there already.
   */
  protected readonly namespaces = computed(
    () => new Set([...namespacesOfUser(this.session.user()), this.storedDetails().namespace]),
  );
  /**
   * The second function turns the form's values into the request: an empty title or comment
   * becomes undefined, and the namespace is replaced by the id of its organization.
   */
  private readonly draft = new Draft(
    () => this.storedDetails(),
    ({ namespace, title, comment, ...details }) => ({
      ...details,
      title: title || undefined,
      comment: comment || undefined,
      ownerOrganizationId: organizationIdOf(namespace, this.session.user()),
    }),
  );
  /**
   * The form edits the draft's value directly, so submitting needs no copying: `saveListName`
   * reads the same draft.
   */
  protected readonly renameForm = form(
    this.draft.value,
    ({ namespace, name }) => {
      required(namespace);
      apply(name, listNameRules);
    },
    { submission: { action: () => this.saveListName.run() } },
  );

  protected readonly searchQuery = signal('');
  /**
   * Actions change these rows at once. A new `listData` discards such changes along with the
   * `isNew` marks and sorts the stored entries afresh.
   */
  protected readonly allVariants = linkedSignal<(VariantsListEntry & { isNew?: boolean })[]>(() =>
    sortEntries(this.listData()?.detailedEntries ?? []),
  );
  protected readonly filteredVariants = computed(() => searchEntries(this.allVariants(), this.searchQuery()));
  protected readonly pageCount = computed(() => Math.ceil(this.filteredVariants().length / PAGE_SIZE));
  protected readonly chosenPage = linkedSignal({ source: this.searchQuery, computation: () => 0 });
  /**
   * The chosen page can lie past the end once rows are gone. With 401 matches and page 2 chosen,
   * deleting one leaves 400, hence 2 pages, and min(2, 1) shows page 1. Without matches the count
   * is 0 and the outer `max` turns -1 into 0.
   */
  protected readonly page = computed(() => Math.max(0, Math.min(this.chosenPage(), this.pageCount() - 1)));
  protected readonly pageEntries = computed(() =>
    this.filteredVariants().slice(this.page() * PAGE_SIZE, (this.page() + 1) * PAGE_SIZE),
  );
  private highlightTimer?: ReturnType<typeof setTimeout>;

  protected readonly saveListName = this.change('Failed to update list name:', async ({ id }) => {
    // The new name shows and the editor closes before the request is answered; the `catch` below
    // undoes both as needed.
    this.details.set(this.draft.value());
    this.isEditingListName.set(false);
    try {
      await this.draft.save((body) => this.variantsListApi.updateVariantsList(id, body));
    } catch (failure) {
      this.details.set(this.storedDetails());
      // What a colleague has changed too is replaced by a second "Save".
      this.isEditingListName.set(isClash(failure));
      // Thrown on so that `change` skips the success message and the action records the failure.
      throw failure;
    }
    return 'List name updated successfully';
  });

  protected readonly handleModalAdd = this.change(
    'Failed to add variants:',
    async ({ id }, submission: VariantAddSubmission) => {
      // The user may close this dialog and open another while the request runs. Remembering the
      // object lets the end of the action close its own dialog and leave a later one open.
      const opened = this.modal();
      const answered = await this.variantsListApi.addEntries(id, entryRequests(submission));
      // Two identifiers may stand for one variant.
      const stored = [...new Map(answered.map((entry) => [entry.id, entry])).values()];
      // Uses the entries without repeats: answers with the ids 7, 7 and 9 give two rows and the
      // message "Saved 2 variants".
      this.showFirst(stored);
      this.toasts.open(null, { message: `Saved ${stored.length} variants successfully!`, duration: 3000 });
      if (this.modal() === opened) this.closeModal();
      return `Added ${stored.length} variants.`;
    },
  );

  protected readonly saveEntry = this.change(
    'Failed to update variant:',
    async (list, { id }: VariantsListEntry, remarks: RemarksDraft) => {
      const opened = this.modal();
      // The list's id goes into the path and the entry's into the body, beside the remarks.
      const stored = await remarks.save((body) => this.variantsListApi.updateEntry(list.id, { id, ...body }));
      // The answer is laid over the shown row, so fields it lacks keep their values and the row
      // keeps its place.
      this.allVariants.update((shown) =>
        shown.map((one) => (one.id === id ? { ...one, ...stored, isNew: true } : one)),
      );
      this.clearNewFlagsAfterDelay();
      if (this.modal() === opened) this.closeModal();
      return 'Variant updated successfully';
    },
  );

  /** For an entry that left the list while its dialog was open. */
  protected readonly restoreEntry = this.change(
    'Failed to add variant:',
    async (list, { id: _id, createdDate: _createdDate, ...entry }: VariantsListEntry, remarks: RemarksDraft) => {
      const opened = this.modal();
      // The entry is stored as a new one, so its old id and creation date are left out, and so is
      // `seen`, which `saveEntry` does send. The edited remarks come after the entry's own fields
      // and win over them.
      const stored = await remarks.save(({ seen: _seen, ...body }) =>
        this.variantsListApi.addEntry(list.id, { ...entry, ...body, valid: true }),
      );
      this.showFirst([stored]);
      if (this.modal() === opened) this.closeModal();
      return 'Variant added successfully';
    },
  );

  protected readonly deleteVariant = this.change('Failed to delete variant:', async (list, entryId: number) => {
    // `finally` closes the confirmation after a failure too, yet passes the failure on, so the row
    // below is removed only once the backend has deleted the entry.
    await this.variantsListApi.deleteEntry(list.id, entryId).finally(() => this.confirmingDeleteId.set(undefined));
    this.allVariants.update((shown) => shown.filter(({ id }) => id !== entryId));
    return 'Variant deleted successfully';
  });

  /**
   * Built with `action` and not `change`, since it stores nothing: the host need not read the list
   * again.
   */
  protected readonly exportList = action(async () => {
    const list = this.listData();
    if (!this.isBrowser)
      return this.outcome.set({ type: 'warning', content: 'Export is not available on the server.' });
    if (!list) return;
    const text = JSON.stringify(await this.variantsListApi.exportVariantsList(list.id), null, 2);
    const file = new Blob([text], { type: 'application/json' });
    downloadBlob(this.document, file, exportFileName(this.details().name, list.id));
  }, 'Failed to export list:');

  /**
   * Fields are initialised from top to bottom, so these two arrays have to stay below the actions
   * they hold. An action missing from both would have its failure neither shown nor cleared.
   */
  private readonly dialogActions = [this.handleModalAdd, this.saveEntry, this.restoreEntry];
  private readonly otherActions = [this.saveListName, this.deleteVariant, this.exportList];
  protected readonly isDialogBusy = computed(() => this.dialogActions.some((one) => one.isRunning()));
  protected readonly dialogFailure = computed(() => this.dialogActions.map((one) => one.failure()).find(Boolean) ?? '');

  private readonly outcome = signal<Message | undefined>(undefined);
  /** A dialog shows its own failure for as long as it is open. */
  protected readonly message = computed((): Message | undefined => {
    // The first failure wins, and failures go before `outcome`. A dialog's failure is held back
    // while a dialog is open and appears on the page once it is closed.
    const failures = [...this.otherActions.map((one) => one.failure()), this.modal() ? '' : this.dialogFailure()];
    const content = failures.find(Boolean);
    return content ? { type: 'error', content } : this.outcome();
  });

  /** The name field and a deletion's "Cancel" each take the place of the button that had the focus. */
  private readonly nameField = viewChild<ElementRef<HTMLElement>>('nameField');
  private readonly cancelDelete = viewChild<ElementRef<HTMLElement>>('cancelDelete');

  constructor() {
    // Cancelling closes the editor but leaves the draft as it was, so an unsaved draft alone is no
    // reason to ask.
    askBeforeLeaving(() => this.isEditingListName() && this.draft.isUnsaved());
    // The query gives undefined until its element is rendered. The effect runs again when it
    // appears, after the render, when it can take the focus.
    for (const shown of [this.nameField, this.cancelDelete]) afterRenderEffect(() => shown()?.nativeElement.focus());
    this.destroyRef.onDestroy(() => clearTimeout(this.highlightTimer));
  }

  protected startEditingListName(): void {
    this.draft.refill();
    this.isEditingListName.set(true);
  }

  protected cancelEditingListName(): void {
    this.isEditingListName.set(false);
  }

  /**
   * Clears the failures of the actions as well, or a new dialog would open with the error of the
   * previous one.
   */
  protected openModal(variant?: VariantsListEntry): void {
    this.clearMessage();
    this.modal.set({ variant });
  }

  protected closeModal(): void {
    this.modal.set(undefined);
  }

  /**
   * Decides when "Save" is pressed, not when the dialog opened: an entry that has since left the
   * list is added again instead of updated.
   */
  protected handleModalSave(variant: VariantsListEntry, remarks: RemarksDraft): void {
    void (this.shownEntry(variant.id) ? this.saveEntry : this.restoreEntry).run(variant, remarks);
  }

  protected clearMessage(): void {
    this.outcome.set(undefined);
    for (const one of [...this.dialogActions, ...this.otherActions]) one.clearFailure();
  }

  /** `work` stores something in the list that is shown as it starts, and answers what to tell the user. */
  private change<Args extends unknown[]>(
    failed: string,
    work: (list: VariantsListData, ...args: Args) => Promise<string>,
  ) {
    return action(async (...args: Args): Promise<void> => {
      // Read once before the first `await`, so that the request and the later event concern the
      // same list even if the host switches meanwhile. Without a list nothing happens.
      const list = this.listData();
      if (!list) return;
      this.clearMessage();
      try {
        this.outcome.set({ type: 'success', content: await work(list, ...args) });
      } catch (failure) {
        // An outdated answer means the shown data is old, so the host is told to read again
        // although the change failed; the error is still thrown on for the user to see.
        if (isOutdated(failure)) this.announceChange(list);
        throw failure;
      }
      this.announceChange(list);
    }, failed);
  }

  private announceChange({ id }: VariantsListData): void {
    // Angular throws when an output emits after its component is destroyed, which can happen if
    // the user leaves during a request.
    if (!this.destroyRef.destroyed) this.listUpdated.emit(id);
  }

  protected shownEntry(id: number): VariantsListEntry | undefined {
    // Looks through all rows, so an entry hidden by the search or on another page still counts as
    // present.
    return this.allVariants().find((entry) => entry.id === id);
  }

  /**
   * Puts stored entries on top and removes their earlier rows, so no id shows twice: storing 3 and
   * 4 into 1, 2, 3 gives 3, 4, 1, 2.
   */
  private showFirst(entries: readonly VariantsListEntry[]): void {
    const ids = new Set(entries.map(({ id }) => id));
    this.allVariants.update((shown) => [
      ...entries.map((entry) => ({ ...entry, isNew: true })),
      ...shown.filter(({ id }) => !ids.has(id)),
    ]);
    this.clearNewFlagsAfterDelay();
  }

  private clearNewFlagsAfterDelay(): void {
    // One timer serves all marked rows. Another save restarts it, so the marks vanish together 4
    // seconds after the last one.
    clearTimeout(this.highlightTimer);
    this.highlightTimer = setTimeout(
      () => this.allVariants.update((shown) => shown.map((one) => (one.isNew ? { ...one, isNew: false } : one))),
      HIGHLIGHT_MS,
    );
  }
}
