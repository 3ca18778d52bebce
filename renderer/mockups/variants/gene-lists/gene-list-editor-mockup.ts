/*
 * Edits a gene list as a draft and writes it to the shared lists only on saving. The draft has two
 * parts, the details behind listForm and the entries in draftGenes, both taken from the list that
 * comes in. A second form adds one gene at a time to the entries. Adding and saving go through
 * withGene and withList, which return either the new value or a text that says what is wrong; the
 * text lands in saveError and the draft stays open. After a successful save, the id is emitted so
 * that the parent can show the list.
 */
import { Component, input, linkedSignal, model, output, signal } from '@angular/core';
import { form, FormField, FormRoot, pattern, required } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideSave } from '@ng-icons/lucide';
import { Field } from '../../../frame/widgets/field';
import type { GeneEntry } from '../../../genes-and-lists/genes-lists/gene-entries-table';
import { GenesListEditorFrame } from '../../../genes-and-lists/genes-lists/genes-list-editor-frame';
import { type MockGeneList, NAMESPACES, withGene, withList } from './gene-lists';

/**
 * Used by two validators, so an empty name and one with forbidden characters get the same message.
 */
const NAME_RULE = { message: 'Required. Only a-z and 0-9 allowed.' };
/**
 * Both the starting value of the gene form and what it returns to after each addition.
 */
const NO_GENE = { symbol: '', hgncId: '', comment: '' };

/** Edits a copy of one list, or a new one. */
@Component({
  selector: 'app-gene-list-editor-mockup',
  imports: [Field, FormField, FormRoot, GenesListEditorFrame, NgIcon],
  viewProviders: [provideIcons({ lucideSave })],
  template: `
    <app-genes-list-editor-frame
      class="[&_app-section_h2]:uppercase"
      [exists]="!!list()"
      [isValid]="listForm().valid()"
      [problem]="saveError()"
      [entries]="draftGenes()"
      [(expanded)]="expanded"
      (cancelled)="closed.emit()"
      (saved)="saveList()"
      (removed)="removeDraftGene($event)"
    >
      <ng-icon saveIcon name="lucideSave" size="14" />
      <ng-container ngProjectAs="[listDetails]">
        <div class="grid gap-x-4 lg:grid-cols-2">
          <app-field label="Namespace" starred onceLeft>
            <select class="select" [formField]="listForm.namespace">
              <option value="" disabled>Select a namespace</option>
              @for (namespace of namespaces; track namespace) {
                <option [value]="namespace">{{ namespace }}</option>
              }
            </select>
          </app-field>
          <app-field label="Name" starred onceLeft>
            <input class="input" autocomplete="off" placeholder="e.g. actionable59" [formField]="listForm.name" />
          </app-field>
        </div>
        <app-field label="Description">
          <textarea
            rows="3"
            class="textarea"
            placeholder="Briefly describe the purpose of this gene list..."
            [formField]="listForm.comment"
          ></textarea>
        </app-field>
      </ng-container>
      <form addGene class="flex flex-wrap items-end gap-x-3 gap-y-2 border-b p-4" [formRoot]="addGeneForm">
        <label class="grow basis-32 space-y-1">
          <span class="block font-medium">Gene Symbol <span class="text-error" aria-hidden="true">*</span></span>
          <input
            class="input w-full uppercase placeholder:normal-case"
            placeholder="e.g. BRCA1"
            [formField]="addGeneForm.symbol"
          />
        </label>
        <label class="grow basis-32 space-y-1">
          <span class="block font-medium">HGNC ID <span class="text-error" aria-hidden="true">*</span></span>
          <input
            class="input w-full uppercase placeholder:normal-case"
            placeholder="e.g. HGNC:1100"
            [formField]="addGeneForm.hgncId"
          />
        </label>
        <label class="grow basis-48 space-y-1">
          <span class="block font-medium">Comment</span>
          <input class="input w-full" placeholder="Optional notes" [formField]="addGeneForm.comment" />
        </label>
        <button class="btn" [disabled]="addGeneForm().invalid()">Add</button>
      </form>
    </app-genes-list-editor-frame>
  `,
})
export class GeneListEditorMockup {
  /**
   * Undefined means a new list. The input is required all the same, so the parent has to say which
   * it is.
   */
  readonly list = input.required<MockGeneList | undefined>();
  /**
   * The whole collection, bound both ways: saveList reads it and sets the changed one in its
   * place.
   */
  readonly lists = model.required<readonly MockGeneList[]>();
  readonly expanded = model.required<readonly string[]>();
  /** The id of the list that was stored. */
  readonly saved = output<string>();
  readonly closed = output();

  protected readonly namespaces = NAMESPACES;
  protected readonly saveError = signal<string | undefined>(undefined);
  /**
   * Writable, but starts again from the list's entries whenever another list comes in. Changes
   * replace the array in this signal, so the stored list keeps its own until saving.
   */
  protected readonly draftGenes = linkedSignal(() => this.list()?.entries ?? []);

  /**
   * The form writes into this signal, so it gets a new object with just the edited fields. For a
   * new list they start as empty text, not undefined, which the controls need.
   */
  private readonly details = linkedSignal(() => {
    const { namespace = '', name = '', comment = '' } = this.list() ?? {};
    return { namespace, name, comment };
  });
  protected readonly listForm = form(this.details, ({ namespace, name }) => {
    required(namespace, { message: 'Required. Please select a valid namespace.' });
    required(name, NAME_RULE);
    // The anchors make the rule cover the whole name: "actionable59" passes, "Actionable 59" does
    // not.
    pattern(name, /^[a-z0-9]+$/, NAME_RULE);
  });

  private readonly gene = signal(NO_GENE);
  protected readonly addGeneForm = form(
    this.gene,
    ({ symbol, hgncId }) => {
      required(symbol);
      required(hgncId);
    },
    { submission: { action: async () => this.addGene() } },
  );

  /**
   * Compares by identity, so the entry has to be the very object from draftGenes. An equal copy
   * would remove nothing, and of two rows with the same content only the chosen one goes.
   */
  protected removeDraftGene(entry: GeneEntry): void {
    this.draftGenes.update((genes) => genes.filter((gene) => gene !== entry));
  }

  protected saveList(): void {
    // An edited list keeps its id; a new one gets a random one. The same id is stored and emitted.
    const id = this.list()?.id ?? crypto.randomUUID();
    const stored = withList(this.lists(), { id, ...this.details(), entries: this.draftGenes() });
    // On a problem nothing is stored or emitted, so the editor stays open with the draft intact.
    if (typeof stored === 'string') {
      this.saveError.set(stored);
      return;
    }
    // The lists are set before the id is emitted, because the parent looks the id up in them.
    this.lists.set(stored);
    this.saved.emit(id);
  }

  private addGene(): void {
    const draft = withGene(this.draftGenes(), this.gene());
    if (typeof draft === 'string') {
      this.saveError.set(draft);
      return;
    }
    // Clears the message whether it came from adding or from saving.
    this.saveError.set(undefined);
    this.draftGenes.set(draft);
    // Resets touched and dirty along with the values, so the emptied fields count as fresh for the
    // next gene.
    this.addGeneForm().reset(NO_GENE);
  }
}
