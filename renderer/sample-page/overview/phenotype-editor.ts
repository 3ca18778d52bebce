/*
 * Shows the sample's phenotype terms as tags, and a term picker in their place while the user
 * edits them. The draft holds whole terms, as the picker needs them, but only their ids are sent.
 * A save goes through `InPlaceEditor` to the store, and the list then shows what the store holds.
 */
import { Component, inject } from '@angular/core';
import { SAMPLE_FACTS } from '#shared/api/sample-facts';
import { distinctTerms, knownName, type PhenotypeTerm } from '#shared/phenotype-terms';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { InlineError } from '../../frame/loading/inline-error';
import { keptInTab } from '../../notebook/editors/kept-in-tab';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { pickedTerm } from '../../submission/terms/picked-term';
import { TermAutosuggest } from '../../submission/terms/term-autosuggest';
import { InPlaceEdit, InPlaceEditor } from './in-place-editor';

/**
 * Two shapes meet here: the stored terms pass through `pickedTerm` to become the picker's terms,
 * and the second function cuts these down to ids. Seizure and Ataxia in the draft are sent as
 * `['HP:0001250', 'HP:0001251']`.
 */
const phenotypeEdit = keptInTab(() => {
  const store = inject(SamplePublicService);
  return new InPlaceEdit(
    (): { terms: readonly PhenotypeTerm[] } => ({ terms: store.phenotypeHO().map(pickedTerm) }),
    ({ terms }) => ({ phenotypeHO: terms.map(({ id }) => id) }),
  );
});

/**
 * "Edit" calls `openAfresh`, so each edit starts from the stored terms and a cancelled choice is
 * dropped. "Save" asks the picker first: if it refuses because of unused text, the `||` stops
 * there and nothing is sent. The tags are tracked by id, so the terms go through `distinctTerms`
 * before the loop.
 */
@Component({
  selector: 'app-phenotype-editor',
  imports: [InlineError, TermAutosuggest],
  hostDirectives: [KeepFocus],
  host: { class: 'flex min-w-0 flex-col gap-1.5' },
  template: `
    <div class="flex h-4 items-center justify-between gap-2">
      <h3 class="eyebrow">{{ heading }}</h3>
      @if (!editor.isOpen()) {
        <button type="button" class="text-button" [disabled]="editor.isBusy()" (click)="editor.openAfresh()">
          Edit
        </button>
      }
    </div>
    @if (editor.isOpen()) {
      <app-term-autosuggest
        #picker
        placeholder="Type or paste HPO / MONDO / gene terms, or browse HPO..."
        [showBrowseHpo]="true"
        [selectedTerms]="editor.draft().value().terms"
        (selectedTermsChange)="editor.draft().value.set({ terms: $event })"
      />
      <div class="form-actions">
        <button type="button" class="btn btn-sm" (click)="editor.close()">Cancel</button>
        <button type="button" class="btn btn-primary btn-sm" (click)="picker.refusesUnusedText() || editor.save.run()">
          Save
        </button>
      </div>
    } @else {
      <ul class="flex flex-wrap gap-1">
        @for (term of distinctTerms(store.phenotypeHO()); track term.id) {
          <li class="tag inline whitespace-normal" [title]="term.definition ?? ''">
            @if (knownName(term); as name) {
              {{ name }}
              <span class="font-mono text-2xs font-normal whitespace-nowrap text-muted">({{ term.id }})</span>
            } @else {
              {{ term.id }}
            }
          </li>
        } @empty {
          <li class="text-faint">No HPO terms mapped</li>
        }
      </ul>
    }
    <app-inline-error [text]="editor.save.failure()" />
  `,
})
export class PhenotypeEditor {
  protected readonly heading = SAMPLE_FACTS.phenotypeHO.caption;
  /**
   * A template reaches only members of its class, so the imported functions are held in fields.
   */
  protected readonly knownName = knownName;
  protected readonly distinctTerms = distinctTerms;
  protected readonly store = inject(SamplePublicService);
  private readonly edit = phenotypeEdit();
  /**
   * `seen` goes to the store with the ids, so that the request can say which terms the choice
   * replaces.
   */
  protected readonly editor = new InPlaceEditor(
    () => this.edit,
    ({ phenotypeHO, seen }) => this.store.updatePhenotypeHO(phenotypeHO, seen),
    'The terms were not saved.',
  );
}
