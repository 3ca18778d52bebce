/*
 * Edits the details and the genes of one list and stores both on request. The form writes the
 * details into a `Draft`, while the genes sit in a linked signal beside it. A save sends the
 * details first and then the genes, through one `GenesListSaver` that outlives failed tries, so a
 * repeated save can go on from what was already stored. The parent learns the result through
 * `stored` and `closed`.
 */
import { Component, computed, DestroyRef, inject, input, linkedSignal, output, signal, viewChild } from '@angular/core';
import { form, FormField, pattern, required } from '@angular/forms/signals';
import type { GenesList, GenesListEntryRequest, GenesListWithEntries } from '#shared/api/genes-lists';
import { type ListDetails, LIST_VERSION } from '#shared/api/list-fields';
import { LIST_NAME } from '#shared/curated-lists';
import { isSame } from '#shared/merged';
import { failureText } from '../../frame/api/failure-text';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { action } from '../../frame/loading/action';
import { Draft, isClash } from '../../frame/loading/draft';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Field } from '../../frame/widgets/field';
import { AddGeneForm } from './add-gene-form';
import type { GeneEntry } from './gene-entries-table';
import { FIRST_LIST_VERSION, GenesListApi } from './genes-list-api';
import { GenesListEditorFrame } from './genes-list-editor-frame';
import { GenesListSaver } from './genes-list-saver';
import { ownerNamespaces, resolveOwner } from './list-owners';

/**
 * Given to both `required` and `pattern`, so an empty and a malformed name get the same message.
 */
const NAME_RULE = { message: 'Required. Only a-z and 0-9 allowed.' };
const VERSION_RULE = { message: 'Required. Use format X.Y.Z' };

/** Edits a draft of the list that it was given, or of a new one. Nothing is sent before "Save List". */
@Component({
  selector: 'app-genes-list-editor',
  imports: [AddGeneForm, Field, FormField, GenesListEditorFrame],
  hostDirectives: [KeepFocus],
  host: { class: 'block' },
  templateUrl: './genes-list-editor.component.html',
})
export class GenesListEditor {
  private readonly api = inject(GenesListApi);
  private readonly user = inject(AppSignalStateService).user;
  private readonly destroyRef = inject(DestroyRef);
  private readonly addGeneForm = viewChild.required(AddGeneForm);

  readonly list = input<GenesListWithEntries>();
  /** As it was read since. */
  readonly newest = input<GenesList>();
  /** The id of the list, when it was created or a colleague has changed it, and on leaving if a save may have. */
  readonly stored = output<string>();
  readonly closed = output();

  /**
   * Has to stay the same object between tries, since it remembers what was sent. It is replaced,
   * and that memory lost, only when `list` changes.
   */
  private readonly saver = computed(() => new GenesListSaver(this.api, this.list()));
  /**
   * Writable, because a new list can come to exist during a save while `list` is still undefined.
   */
  protected readonly exists = linkedSignal(() => this.list() !== undefined);
  protected readonly owners = computed(() => ownerNamespaces(this.user()));
  /**
   * A new value of `list` replaces the edited genes, whereas `newest` leaves them alone and feeds
   * only the details.
   */
  protected readonly genes = linkedSignal(() => this.list()?.entries ?? []);
  protected readonly duplicate = signal('');

  /**
   * Stays true after a failure, since a request without an answer may still have been stored.
   */
  private wasSent = false;

  /**
   * The first function gives the form its values, the second turns them into a request body. There
   * the namespace is exchanged for owner ids, which throws if the user is not in that
   * organisation, and the title is carried over because the form has no field for it.
   */
  private readonly draft = new Draft(
    () => {
      const {
        namespace = '',
        name = '',
        version = FIRST_LIST_VERSION,
        comment = '',
        publiclyAvailable = false,
      } = this.newest() ?? this.list() ?? {};
      return { namespace, name, version, comment, publiclyAvailable };
    },
    ({ namespace, comment, ...details }): ListDetails => ({
      ...details,
      ...resolveOwner(this.user(), namespace),
      title: this.list()?.title,
      comment: comment || undefined,
    }),
  );
  protected readonly form = form(this.draft.value, ({ namespace, name, version }) => {
    required(namespace, { message: 'Required. Please select a valid namespace.' });
    required(name, NAME_RULE);
    pattern(name, LIST_NAME, NAME_RULE);
    required(version, VERSION_RULE);
    pattern(version, LIST_VERSION, VERSION_RULE);
  });

  protected readonly saveList = action(
    async () => {
      this.duplicate.set('');
      // Ends the action before the first request, with the editor still open and the draft
      // untouched.
      if (this.addGeneForm().refusesUnusedText()) return;
      try {
        await this.draft.save((details) => {
          this.wasSent = true;
          return this.saver().saveDetails(details);
        });
        // Must follow the details: without the id that they obtain, the saver would return without
        // sending a gene.
        await this.saver().saveGenes(this.genes());
      } catch (failure) {
        // Only a new list and a clash are announced now: reading after every failure would use up a shaky connection's
        // good moments.
        if (!this.exists() || isClash(failure)) this.announceStored();
        // Thrown on so that the action can show the failure; `close` is skipped and the draft
        // stays open.
        throw failure;
      }
      this.close();
    },
    (cause) => failureText(cause, 'Failed to save.', ['detail', 'title']),
  );

  constructor() {
    // The genes are not part of `Draft`, so they are compared with the loaded entries separately.
    askBeforeLeaving(() => this.draft.isUnsaved() || !isSame(this.genes(), this.list()?.entries ?? []));
  }

  protected close(): void {
    if (this.wasSent) this.announceStored();
    // A save can outlast the component, and an output throws when it emits after being destroyed.
    if (!this.destroyRef.destroyed) this.closed.emit();
  }

  private announceStored(): void {
    const { listId } = this.saver();
    // If the list was created but its genes failed, this turns the new list into an existing one
    // for the next try.
    this.exists.set(listId !== undefined);
    if (listId && !this.destroyRef.destroyed) this.stored.emit(listId);
  }

  protected addGene(gene: GenesListEntryRequest): void {
    this.saveList.clearFailure();
    // Genes count as the same by HGNC id, whatever their symbol or comment.
    const isThere = this.genes().some(({ hgncId }) => hgncId === gene.hgncId);
    this.duplicate.set(isThere ? `Gene ${gene.symbol} (HGNC:${gene.hgncId}) is already in the list.` : '');
    if (isThere) return;
    // The made-up id is not among the loaded ones, which tells the saver that the gene is new. A
    // stored gene that is removed and added again is therefore deleted and stored afresh.
    const added = { ...gene, id: `new-${Date.now()}-${gene.hgncId}`, createdDate: new Date().toISOString() };
    this.genes.update((genes) => [added, ...genes]);
    this.addGeneForm().reset();
  }

  protected removeDraftGene(entry: GeneEntry): void {
    this.genes.update((genes) => genes.filter((gene) => gene !== entry));
  }
}
