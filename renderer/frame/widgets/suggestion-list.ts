/*
 * Draws suggestions in an overlay at a text field and describes them to assistive technology. The
 * list component holds the entries, the highlight and the open state, and the directive on the
 * input mirrors these into ARIA attributes. Neither listens to keys: the host moves `highlighted`,
 * for which the step function computes the next index, and learns of a mouse pick through
 * `chosen`.
 */
import { CdkConnectedOverlay } from '@angular/cdk/overlay';
import { Component, computed, Directive, input, model, output } from '@angular/core';
import { ANCHORED_BELOW } from './anchored-below';
import { randomElementId } from './random-element-id';

/** The list under a text field. It never takes the focus: the field's keys drive it. */
@Component({
  selector: 'app-suggestion-list',
  imports: [CdkConnectedOverlay],
  host: { class: 'contents' },
  template: `
    <ng-template
      cdkConnectedOverlay
      [cdkConnectedOverlayDisableClose]="true"
      [cdkConnectedOverlayOrigin]="anchor()"
      [cdkConnectedOverlayOpen]="isOpen()"
      [cdkConnectedOverlayPositions]="positions"
    >
      <div
        role="listbox"
        aria-label="Suggestions"
        class="popup w-96 max-sm:w-72"
        [id]="id"
        (mousedown)="$event.preventDefault()"
      >
        @if (isLoading()) {
          <p role="status" class="flex items-center gap-2 px-2 py-1 text-muted">
            <span class="loading loading-xs loading-spinner"></span>Loading values...
          </p>
        }
        @for (item of items(); track $index) {
          <div
            role="option"
            class="popup-item flex-wrap gap-y-0"
            [id]="id + $index"
            [attr.aria-selected]="$index === highlighted()"
            (mousemove)="highlighted.set($index)"
            (mousedown)="chosen.emit($index)"
          >
            @if (item.title) {
              <strong class="w-full font-semibold">{{ item.title }}</strong>
            }
            <span class="min-w-0 flex-1 truncate font-mono text-xs leading-5">{{ item.label }}</span>
            @if (item.secondary) {
              <span class="max-w-1/2 truncate text-xs text-muted">{{ item.secondary }}</span>
            }
          </div>
        }
        @if (note()) {
          <p role="status" class="px-2 py-1 text-xs wrap-anywhere text-muted not-first:mt-1 not-first:border-t">
            {{ note() }}
          </p>
        }
      </div>
    </ng-template>
  `,
})
export class SuggestionList {
  readonly anchor = input.required<HTMLElement>();
  /**
   * `highlighted` and `chosen` are indices into this array. Replacing the entries does not move
   * the highlight, so it then points at whatever stands at that index.
   */
  readonly items = input<readonly { label: string; secondary?: string; title?: string }[]>([]);
  readonly isLoading = input(false);
  /** Stands under the entries, or in their place. */
  readonly note = input('');
  /** -1 for none. */
  readonly highlighted = model(-1);
  /**
   * Emits on mousedown, before a click would. The listbox prevents that event's default, so the
   * field keeps the focus during the pick.
   */
  readonly chosen = output<number>();

  readonly id = randomElementId();
  protected readonly positions = ANCHORED_BELOW;
  /**
   * The host opens the list by giving it something to show, and closes it by taking away entries,
   * loading state and note together.
   */
  readonly isOpen = computed(() => this.items().length > 0 || this.isLoading() || this.note() !== '');
  /**
   * Null removes the attribute, both at -1 and when the entries have shrunk below the highlight,
   * so the field does not point at an option that is not there.
   */
  readonly activeId = computed(() => (this.items()[this.highlighted()] ? this.id + this.highlighted() : null));
}

/** The field that the list belongs to: `<input [appListBelow]="list">`. */
@Directive({
  selector: 'input[appListBelow]',
  host: {
    role: 'combobox',
    autocomplete: 'off',
    spellcheck: 'false',
    'aria-autocomplete': 'list',
    '[attr.aria-controls]': 'list().id',
    '[attr.aria-expanded]': 'list().isOpen()',
    '[attr.aria-activedescendant]': 'list().activeId()',
  },
})
export class ListBelow {
  readonly list = input.required<SuggestionList>({ alias: 'appListBelow' });
}

/** The highlight after an arrow key, wrapping at both ends. */
export function stepHighlight(highlighted: number, step: 1 | -1, count: number): number {
  // With 3 entries, a step down from 2 gives 3 % 3 = 0, and a step up from 0 or -1 gives 3 - 1 =
  // 2. The count must be above 0, as a remainder by 0 is NaN.
  return step === 1 ? (highlighted + 1) % count : (highlighted > 0 ? highlighted : count) - 1;
}
