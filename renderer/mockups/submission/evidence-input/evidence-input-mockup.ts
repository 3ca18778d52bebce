/*
 * Lets a user pick variants and then file either structured evidence or a free note against them.
 * A timed search fills a list of candidates, ticking and confirming moves some of them into the
 * selection, and both submit methods stop while that selection is empty. Phenotypes come from a
 * second search, which has no wait and is derived from the input text. Phenotypes and tags are
 * kept in signals outside the two forms, so the submit methods join them to the form's value when
 * they write the record.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { applyEach, form, FormField, FormRoot, required, validate } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideCheck,
  lucideFlaskConical,
  lucideGlobe,
  lucideLock,
  lucidePlus,
  lucideStickyNote,
  lucideTrash2,
} from '@ng-icons/lucide';
import { timer } from 'rxjs';
import { KeepFocus } from '../../../frame/directives/keep-focus';
import { Field } from '../../../frame/widgets/field';
import { HelpIconComponent } from '../../../frame/widgets/help-icon';
import { ListBelow, stepHighlight, SuggestionList } from '../../../frame/widgets/suggestion-list';
import { initials } from '../../parts/initials';
import { RemovableChips } from '../parts/removable-chips';
import { findTerms, findVariants, type VariantCandidate } from './evidence-search';

const AXES = [
  'Frequency',
  'Segregation / de novo',
  'Function',
  'Critical region / hotspot',
  'Case observation',
  'Tumor recurrence',
  'Biomarker / guideline',
  'Computational',
  'Non-standard evidence',
] as const;

const EFFECTS = [
  { effect: 'Supports Pathogenicity', color: 'bg-error text-error-content' },
  { effect: 'Neutral', color: 'bg-neutral text-neutral-content' },
  { effect: 'Supports Benignity', color: 'bg-primary text-primary-content' },
] as const;

const STRENGTHS = ['Supporting', 'Moderate', 'Strong'] as const;

const SOURCES = [
  { value: 'literature', label: 'Literature' },
  { value: 'clinical', label: 'Clinical Observation' },
  { value: 'database', label: 'Database' },
  { value: 'expert', label: 'Expert Knowledge' },
  { value: 'nlp', label: 'NLP Extracted' },
] as const;

/**
 * The choices are taken from the constant lists above, so adding an axis, effect, strength or
 * source there widens the type too.
 */
interface Evidence {
  axis: (typeof AXES)[number];
  claim: string;
  effect: (typeof EFFECTS)[number]['effect'];
  strength: (typeof STRENGTHS)[number];
  phenotypeDetails: string;
  data: { frequency: number | null; population: string; details: string };
  sourceType: (typeof SOURCES)[number]['value'];
  references: string[];
  visibility: 'internal' | 'community';
}

const NO_DATA: Evidence['data'] = { frequency: null, population: '', details: '' };

/**
 * Starts with one blank reference, so that a row is there to fill in. As each reference is
 * required, the form is not valid until it is filled.
 */
const NO_EVIDENCE: Evidence = {
  axis: 'Frequency',
  claim: '',
  effect: 'Neutral',
  strength: 'Moderate',
  phenotypeDetails: '',
  data: NO_DATA,
  sourceType: 'literature',
  references: [''],
  visibility: 'internal',
};

const SEARCH_MS = 1500;

/** The form on which a curator adds evidence or a note to variants. Nothing is sent: a record ends in the console. */
@Component({
  selector: 'app-evidence-input-mockup',
  imports: [
    Field,
    FormField,
    FormRoot,
    HelpIconComponent,
    KeepFocus,
    ListBelow,
    NgIcon,
    RemovableChips,
    SuggestionList,
  ],
  viewProviders: [
    provideIcons({
      lucideCheck,
      lucideFlaskConical,
      lucideGlobe,
      lucideLock,
      lucidePlus,
      lucideStickyNote,
      lucideTrash2,
    }),
  ],
  host: { class: 'mx-auto block w-full max-w-4xl p-4' },
  templateUrl: './evidence-input-mockup.component.html',
})
export class EvidenceInputMockupComponent {
  /**
   * Kept for `searchVariant`, which runs outside an injection context, where `takeUntilDestroyed`
   * cannot find it by itself.
   */
  private readonly screen = inject(DestroyRef);

  protected readonly axes = AXES;
  protected readonly effects = EFFECTS;
  protected readonly strengths = STRENGTHS;
  protected readonly sources = SOURCES;
  protected readonly currentUser = { name: 'Dr. Ilse Marwood', organization: 'Northfell Institute of Genomics' };
  protected readonly initials = initials;

  protected readonly mode = signal<'evidence' | 'note'>('evidence');

  protected readonly variantInput = signal('');
  protected readonly variantStatus = signal<'idle' | 'loading' | 'found' | 'error'>('idle');
  protected readonly variantResults = signal<readonly VariantCandidate[]>([]);
  protected readonly selectedVariants = signal<readonly VariantCandidate[]>([]);
  protected readonly tickedVariants = computed(() => this.variantResults().filter(({ selected }) => selected));
  /**
   * True until a selection is confirmed, and again once it is cleared or a new search starts.
   */
  protected readonly isCovered = computed(() => this.selectedVariants().length === 0);

  protected readonly hpoInput = signal('');
  protected readonly isSearchingHpo = signal(false);
  protected readonly highlightedTerm = signal(-1);
  /**
   * Empty until `searchHpo` has run once, and again whenever the text is shorter than two
   * characters.
   */
  protected readonly hpoResults = computed(() =>
    this.isSearchingHpo() ? findTerms(this.hpoInput()).map((label) => ({ label })) : [],
  );
  protected readonly selectedPhenotypes = signal<readonly string[]>([]);

  protected readonly evidence = form(
    signal(NO_EVIDENCE),
    ({ claim, references }) => {
      required(claim, { message: 'Statement is required.' });
      // Not `maxLength`: the browser would cut a pasted text off in silence.
      validate(claim, ({ value }) => (value().length > 500 ? { kind: 'tooLong' } : undefined));
      // Holds for rows added later too, not just for the first.
      applyEach(references, (reference) => required(reference));
    },
    { submission: { action: async () => this.submitEvidence() } },
  );

  protected readonly note = form(signal({ content: '' }), ({ content }) => required(content), {
    submission: { action: async () => this.submitNote() },
  });
  protected readonly tags = signal<readonly string[]>(['Review needed']);
  protected readonly tagInput = signal('');

  /** Each search ends after its own wait, so the one that was started last decides. */
  protected searchVariant(): void {
    const text = this.variantInput().trim();
    if (!text) return;
    this.variantStatus.set('loading');
    this.variantResults.set([]);
    // The old selection goes at once, so nothing can be submitted for it while the new search
    // runs.
    this.selectedVariants.set([]);
    // Stops with the component, so a late result is not written to a screen that is gone.
    timer(SEARCH_MS)
      .pipe(takeUntilDestroyed(this.screen))
      .subscribe(() => {
        const found = findVariants(text);
        this.variantResults.set(found);
        this.variantStatus.set(found.length > 0 ? 'found' : 'error');
      });
  }

  /**
   * The position is the key, as candidates from one search share the same `id`: an `rs` text gives
   * two of them.
   */
  protected toggleVariant(position: number): void {
    this.variantResults.update((variants) =>
      variants.map((variant, index) => (index === position ? { ...variant, selected: !variant.selected } : variant)),
    );
  }

  protected confirmSelection(): void {
    // Must come before the results are emptied, as `tickedVariants` is derived from them and would
    // then be empty too.
    this.selectedVariants.set(this.tickedVariants());
    this.variantResults.set([]);
  }

  protected clearVariant(): void {
    this.selectedVariants.set([]);
    this.variantInput.set('');
    this.variantStatus.set('idle');
  }

  /** Enter takes only a term that the arrow keys have reached. Otherwise it submits, as in the other fields. */
  protected onHpoKey(event: KeyboardEvent): void {
    const terms = this.hpoResults();
    if (terms.length === 0) return;
    if (event.key === 'ArrowDown' || event.key === 'ArrowUp') {
      // Otherwise the arrows would also move the cursor in the text.
      event.preventDefault();
      const step = event.key === 'ArrowDown' ? 1 : -1;
      this.highlightedTerm.update((highlighted) => stepHighlight(highlighted, step, terms.length));
    } else if (event.key === 'Enter' && terms[this.highlightedTerm()]) {
      // Otherwise Enter would submit the form as well as take the term.
      event.preventDefault();
      this.addPhenotype(this.highlightedTerm());
    }
  }

  protected searchHpo(text: string): void {
    this.hpoInput.set(text);
    this.isSearchingHpo.set(true);
    // The list changes with the text, so an old position could point to another term.
    this.highlightedTerm.set(-1);
  }

  /**
   * The set drops a term that was chosen before and keeps the order. Emptying the text then closes
   * the list, as a blank text finds no terms.
   */
  protected addPhenotype(position: number): void {
    const term = this.hpoResults()[position]?.label;
    if (term) this.selectedPhenotypes.update((terms) => [...new Set([...terms, term])]);
    this.hpoInput.set('');
  }

  protected removePhenotype(removed: string): void {
    this.selectedPhenotypes.update((terms) => terms.filter((term) => term !== removed));
  }

  protected selectAxis(axis: Evidence['axis']): void {
    this.evidence.axis().value.set(axis);
    // Puts back blank data and also clears the touched and dirty state, so the data fields start
    // afresh for the new axis.
    this.evidence.data().reset(NO_DATA);
  }

  protected addReference(): void {
    this.evidence.references().value.update((references) => [...references, '']);
  }

  /**
   * The last row is blanked instead of removed, so one always remains: removing position 0 turns
   * `['a', 'b']` into `['b']`, and `['b']` into `['']`.
   */
  protected removeReference(position: number): void {
    this.evidence
      .references()
      .value.update((references) => (references.length > 1 ? references.toSpliced(position, 1) : ['']));
  }

  protected addTag(): void {
    const tag = this.tagInput().trim();
    // A repeated tag leaves the input as it is. Tags must stay distinct, since `removeTag` takes
    // out every match.
    if (!tag || this.tags().includes(tag)) return;
    this.tags.update((tags) => [...tags, tag]);
    this.tagInput.set('');
  }

  protected removeTag(removed: string): void {
    this.tags.update((tags) => tags.filter((tag) => tag !== removed));
  }

  private submitEvidence(): void {
    const variants = this.selectedVariants();
    // The form's own rules know nothing of the variants, so an empty selection is stopped here.
    if (variants.length === 0) return;
    const evidence = this.evidence().value();
    const [phenotypes, author] = [this.selectedPhenotypes(), this.currentUser];
    // The form's fields are spread into the record beside the rest, so a new form field named
    // `type` or `variants` would overwrite those.
    console.log('Submitting Evidence:', { type: 'EVIDENCE', variants, ...evidence, phenotypes, author });
    alert(`Evidence added for ${variants.length} variant(s).`);
  }

  private submitNote(): void {
    const variants = this.selectedVariants();
    if (variants.length === 0) return;
    const { content } = this.note().value();
    const [tags, author] = [this.tags(), this.currentUser];
    console.log('Submitting Note:', { type: 'NOTE', variants, content, tags, author });
    alert(`Note saved for ${variants.length} variant(s).`);
  }
}
