import { CdkConnectedOverlay } from '@angular/cdk/overlay';
import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  contentChild,
  Directive,
  type ElementRef,
  inject,
  input,
  TemplateRef,
  viewChild,
} from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideX } from '@ng-icons/lucide';
import { ANCHORED_BELOW } from '../frame/widgets/anchored-below';
import { randomElementId } from '../frame/widgets/random-element-id';
import { InlineError } from '../frame/loading/inline-error';
import type { SuggestionBox } from './suggestion-box';
import { UnusedText } from './unused-text';

/** How one suggestion looks: `<div *appSuggestion="let sample of search">`. */
@Directive({ selector: '[appSuggestion][appSuggestionOf]' })
export class Suggestion<Item> {
  readonly appSuggestionOf = input.required<SuggestionBox<Item>>();
  readonly template = inject<TemplateRef<{ $implicit: Item }>>(TemplateRef);

  static ngTemplateContextGuard<Item>(
    _directive: Suggestion<Item>,
    _context: unknown,
  ): _context is { $implicit: Item } {
    return true;
  }
}

/**
 * A search field and the list under it. What is marked `icon` stands at the field's start; `above` and `below` frame
 * the list, and all else takes the place of suggestions. A panel without a paragraph or a suggestion is not shown.
 */
@Component({
  selector: 'app-suggestion-field',
  imports: [CdkConnectedOverlay, InlineError, NgIcon, NgTemplateOutlet],
  viewProviders: [provideIcons({ lucideX })],
  host: { class: 'block min-w-0' },
  templateUrl: './suggestion-field.component.html',
})
export class SuggestionField {
  readonly inputId = input(randomElementId());
  readonly placeholder = input.required<string>();
  /** Where no `<label>` names the field. */
  readonly label = input<string>();
  /** Its border turns red. */
  readonly isInvalid = input(false);
  readonly listId = input(randomElementId());
  readonly listLabel = input.required<string>();
  readonly clearLabel = input('Clear search');
  readonly listClass = input('max-h-64');
  /** What is listed answers an earlier text, and takes no clicks. */
  readonly isStale = input(false);
  /** Without it the field has no button to clear it, and its icon shows the loading. */
  readonly hasClear = input(true);
  /** A click in here leaves the list open. */
  readonly surroundings = input<HTMLElement>();

  protected readonly positions = ANCHORED_BELOW;
  protected readonly suggestion = contentChild.required<Suggestion<unknown>>(Suggestion);
  protected readonly search = computed(() => this.suggestion().appSuggestionOf());

  protected readonly unused = new UnusedText(
    // A choice that stays in the field shows a text of its own.
    () => (this.search().shownText() === this.search().text() ? this.search().text().trim() : ''),
    'Nothing is chosen yet. Choose from the list what this text stands for, or empty the field.',
  );

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  private readonly overlay = viewChild.required(CdkConnectedOverlay);

  constructor() {
    // A list that has grown may no longer fit where it opened.
    afterRenderEffect(() => {
      const { isOpen, suggestions } = this.search();
      if (isOpen() && suggestions().length > 0) this.overlay().overlayRef?.updatePosition();
    });
  }

  /** For whoever is about to save the form around the field. */
  refusesUnusedText(): boolean {
    return this.unused.isRefused(this.field().nativeElement);
  }

  protected clickOutside({ target }: MouseEvent): void {
    const isNear = target instanceof Node && this.surroundings()?.contains(target);
    if (!isNear) this.search().isOpen.set(false);
  }
}
