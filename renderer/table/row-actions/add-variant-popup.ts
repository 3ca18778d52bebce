/*
 * Asks for an optional comment and tier before a variant is added to the workspace. The comment is
 * written to the `draft` signal on each keystroke, which a host may own, while the tier lives only
 * as long as the popup. The Add button and Ctrl or Meta with Enter lead to `submit`, which either
 * emits the note or reveals the refusal. The popup does not close itself; the host reacts to
 * `confirmed` and `cancel`.
 */
import { Component, input, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideX } from '@ng-icons/lucide';
import type { VariantTier } from '#shared/enumerations';
import { InlineError } from '../../frame/loading/inline-error';
import type { TextSignal } from '../../frame/loading/unsent-texts';
import { TierChoice, type TierOption } from './tier-choice';
import type { VariantNote } from './workspace-events';

/**
 * The choices in the order shown; `value` is what ends up in the emitted note.
 */
const TIERS: readonly TierOption<VariantTier>[] = [
  { value: 'TIER_1', label: 'Tier 1', fill: 'bg-tier-1' },
  { value: 'TIER_2', label: 'Tier 2', fill: 'bg-tier-2' },
  { value: 'TIER_3', label: 'Tier 3', fill: 'bg-tier-3' },
  { value: 'TIER_4', label: 'Tier 4', fill: 'bg-tier-4' },
];

@Component({
  selector: 'app-add-variant-popup',
  imports: [InlineError, NgIcon, TierChoice],
  viewProviders: [provideIcons({ lucideX })],
  host: { class: 'block' },
  template: `
    <div
      role="dialog"
      aria-label="Add to Workspace"
      class="popup flex w-80 flex-col gap-3 p-3"
      (keydown.control.enter)="submit(comment.value)"
      (keydown.meta.enter)="submit(comment.value)"
    >
      <div class="flex items-center justify-between">
        <h2 class="font-semibold">Add to Workspace</h2>
        <button type="button" class="icon-button" aria-label="Close" (click)="cancel.emit()">
          <ng-icon name="lucideX" />
        </button>
      </div>
      <label class="flex flex-col gap-1">
        <span class="text-xs text-muted">Comment (Optional)</span>
        <textarea
          #comment
          cdkFocusInitial
          rows="3"
          class="textarea w-full resize-none"
          placeholder="Initial comment for this variant..."
          [value]="draft()()?.text ?? ''"
          (input)="draft().set({ text: comment.value, seen: '' })"
        ></textarea>
      </label>
      <app-tier-choice
        caption="Tier (Optional)"
        [options]="tiers"
        [chosen]="tier()"
        (pressed)="tier.set($event === tier() ? undefined : $event)"
      />
      <app-inline-error [text]="isRefused() ? refusal() : ''" />
      <div class="dialog-actions mt-0">
        <button type="button" class="btn btn-sm" (click)="cancel.emit()">Cancel</button>
        <button type="button" class="btn btn-primary btn-sm" title="Ctrl+Enter" (click)="submit(comment.value)">
          Add
        </button>
      </div>
    </div>
  `,
})
export class AddVariantPopup {
  /** Where the comment is kept. A host hands in its own to have it outlive a click beside the popup. */
  readonly draft = input<TextSignal>(signal(null));
  /** Why nothing can be added here. What was typed then stays. */
  readonly refusal = input<string>();
  readonly confirmed = output<VariantNote>();
  readonly cancel = output();

  protected readonly tiers = TIERS;
  /**
   * Undefined means no tier. Pressing the chosen tier again returns to it, so a choice can be
   * taken back.
   */
  protected readonly tier = signal<VariantTier | undefined>(undefined);
  /**
   * Set by the first refused attempt, so the reason is not shown while the user is still typing.
   * It is not reset, but the template shows the current `refusal()`, so the text follows if that
   * changes.
   */
  protected readonly isRefused = signal(false);

  /**
   * Takes the text straight from the textarea, so the note holds what is on screen.
   */
  protected submit(typed: string): void {
    // Leaves before emitting and touches neither draft nor tier, so the input is kept.
    if (this.refusal()) return this.isRefused.set(true);
    const [tier, comment] = [this.tier(), typed.trim()];
    // Empty parts are left out instead of sent as undefined or blank: "  ok " without a tier gives
    // { comment: 'ok' }, and spaces alone give {}.
    this.confirmed.emit({ ...(tier && { tier }), ...(comment && { comment }) });
  }
}
