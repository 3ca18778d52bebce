/*
 * Turns typed, pasted or browsed HPO ids into chips and reports the resolved terms to the host.
 * Text goes through commitInput to processText, which adds a resolving chip per new id and starts
 * its lookup; settle then turns that chip into a term or an error. The chips signal is the one
 * shared state, and the selected terms and error reasons are derived from it. Changes that can
 * affect the selection go through change, which also emits.
 */
import {
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideSearch } from '@ng-icons/lucide';
import { formatHpoId, type HpoTerm, parseHpoIds } from '#shared/phenotype-terms';
import { causeText } from '../../frame/api/failure-text';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { browseHpo } from './hpo-browser-dialog';
import { HpoService } from './hpo-service';

/** Its id tells a chip from all others. */
type HpoChip = { readonly rawId: string } & (
  | { readonly status: 'resolving' }
  | { readonly status: 'error'; readonly reason: string }
  | { readonly status: 'ok'; readonly term: HpoTerm }
);

/**
 * The raw id comes from the term, so a ticked term and a typed id of the same number have equal
 * ids.
 */
const resolved = (term: HpoTerm): HpoChip => ({ rawId: formatHpoId(term.id), status: 'ok', term });

const TONES = { resolving: 'text-warning', error: 'text-error', ok: 'text-primary' };

const COMMITTING_KEYS = [' ', ',', ';', 'Enter', 'Tab'];

/** Takes typed and pasted HPO ids, shows each at once, and looks up what it stands for. */
@Component({
  selector: 'app-hpo-autosuggest',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideSearch })],
  host: { class: 'flex min-w-0 flex-col gap-1.5' },
  templateUrl: './hpo-autosuggest.component.html',
})
export class HpoAutosuggest {
  private readonly hpo = inject(HpoService);
  private readonly dialogs = inject(DialogService);
  private readonly destroyRef = inject(DestroyRef);

  /** Read once, at the start. */
  readonly initialTerms = input<readonly HpoTerm[]>([]);
  readonly selectionChange = output<readonly HpoTerm[]>();

  protected readonly tones = TONES;
  protected readonly formatHpoId = formatHpoId;
  /**
   * Writable, and untracked so that a later change of the input does not throw away the user's
   * chips.
   */
  protected readonly chips = linkedSignal((): readonly HpoChip[] => untracked(this.initialTerms).map(resolved));
  protected readonly selectedTerms = computed(() =>
    this.chips().flatMap((chip) => (chip.status === 'ok' ? chip.term : [])),
  );
  /**
   * A set, so that several chips failing for the same reason show it once.
   */
  protected readonly reasons = computed(
    () => new Set(this.chips().flatMap((chip) => (chip.status === 'error' ? chip.reason : []))),
  );
  protected readonly text = signal('');
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  protected onKeydown(event: KeyboardEvent): void {
    const isEmpty = this.text().trim() === '';
    // Compares the untrimmed text: with a single blank in the field, Backspace deletes the blank
    // and not a chip.
    if (event.key === 'Backspace' && this.text() === '') {
      this.change((chips) => chips.slice(0, -1));
    } else if (COMMITTING_KEYS.includes(event.key)) {
      // The keyboard must find its way out of the field.
      if (event.key === 'Tab' && (isEmpty || event.shiftKey)) return;
      // Without this, a blank or comma would still be typed into the field just emptied, and Tab
      // would move the focus.
      event.preventDefault();
      this.commitInput();
    }
  }

  protected onPaste(event: ClipboardEvent): void {
    event.preventDefault();
    // Pasted text goes after the typed text with a blank between, so 118 and a pasted 7 stay two
    // ids instead of becoming 1187.
    this.text.update((typed) => `${typed} ${event.clipboardData?.getData('text/plain') ?? ''}`);
    this.commitInput();
  }

  protected commitInput(): void {
    this.processText(this.text());
    this.text.set('');
    // At once: the next key may come before the next drawing, and would join the old text.
    this.field().nativeElement.value = '';
  }

  protected processText(text: string): void {
    for (const number of parseHpoIds(text)) {
      const rawId = formatHpoId(number);
      // The raw id catches chips still resolving or failed; holds catches a term that was reached
      // through another id.
      if (this.chips().some((chip) => chip.rawId === rawId || holds(chip, number))) continue;
      // Added before the lookup starts, because settle only replaces a chip that is already there.
      this.chips.update((chips) => [...chips, { rawId, status: 'resolving' }]);
      this.hpo
        .loadTermDetails(number)
        .pipe(takeUntilDestroyed(this.destroyRef))
        .subscribe({
          next: (term) => this.settle(rawId, { rawId, status: 'ok', term }),
          error: (cause: unknown) => this.settle(rawId, { rawId, status: 'error', reason: causeText(cause) }),
        });
    }
  }

  protected removeChip(rawId: string): void {
    this.change((chips) => chips.filter((chip) => chip.rawId !== rawId));
  }

  protected clearAll(): void {
    this.change(() => []);
  }

  protected toggleSelection(term: HpoTerm): void {
    const chip = resolved(term);
    // Only a resolved chip counts as selected. A resolving or failed one is replaced by the term,
    // so the toggle adds it.
    const isSelected = this.chips().some((one) => holds(one, term.id));
    // A chip of this id that is being looked up, or could not be, gives way to the term.
    const others = this.chips().filter((one) => one.rawId !== chip.rawId && !holds(one, term.id));
    this.change(() => (isSelected ? others : [...others, chip]));
  }

  protected openBrowser(): void {
    // Not awaited: the dialog changes the chips through toggle while it is open and returns no
    // result.
    void browseHpo(this.dialogs, {
      isSelected: ({ id }) => this.selectedTerms().some((term) => term.id === id),
      toggle: (term) => this.toggleSelection(term),
      count: () => this.selectedTerms().length,
      listed: this.selectedTerms,
    });
  }

  private settle(rawId: string, next: HpoChip): void {
    // An old id leads to the term that took its place, which may have a chip already.
    const isDouble = next.status === 'ok' && this.chips().some((chip) => holds(chip, next.term.id));
    // If the chip was removed or replaced in the meantime, none matches, and the late answer adds
    // nothing.
    const isAwaited = (chip: HpoChip) => chip.rawId === rawId && chip.status === 'resolving';
    const settled = this.chips().flatMap((chip) => (isAwaited(chip) ? (isDouble ? [] : next) : chip));
    // A failure leaves the selected terms as they were, so the host is not told.
    if (next.status === 'ok') this.change(() => settled);
    else this.chips.set(settled);
  }

  /**
   * Updates first, so that the emitted terms are computed from the new chips.
   */
  private change(change: (chips: readonly HpoChip[]) => readonly HpoChip[]): void {
    this.chips.update(change);
    this.selectionChange.emit(this.selectedTerms());
  }
}

function holds(chip: HpoChip, number: number): boolean {
  return chip.status === 'ok' && chip.term.id === number;
}
