/*
 * Lets the user change, for each size band, the remembered way of opening a large VCF. The choices
 * are loaded once through the bridge, and each change of a select saves the whole set of
 * preferences again. Saves run one after the other, and the local copy changes only after a save
 * worked, so each save builds on what was really stored. A refused choice is taken back in its
 * select and explained below the rows.
 */
import { Component, input, resource, signal } from '@angular/core';
import type { DesktopBridge, VcfOpenStrategy, VcfSizeTier } from '#shared/desktop-api';
import { inTurn } from '#shared/in-turn';
import { causeText } from '../../frame/api/failure-text';
import { InlineError } from '../../frame/loading/inline-error';
import { LoadState } from '../../frame/loading/load-state';
import { Section } from '../../frame/widgets/section';

const TIERS: { tier: VcfSizeTier; label: string }[] = [
  { tier: 'MEDIUM', label: 'Medium' },
  { tier: 'LARGE', label: 'Large' },
  { tier: 'HUGE', label: 'Huge' },
];

/**
 * The template renders the options in this order, and a change is looked up here by its index. The
 * entry without a strategy stands for a band with nothing remembered.
 */
const CHOICES: { strategy?: VcfOpenStrategy; label: string }[] = [
  { label: "Not set — you'll be asked each time" },
  { strategy: 'FULL_CACHE', label: 'Load entire file' },
  { strategy: 'INDEXED_REGION', label: 'Index for region browsing' },
  { strategy: 'PREVIEW_ONLY', label: 'Preview only' },
];

@Component({
  selector: 'app-large-files-panel',
  imports: [InlineError, LoadState, Section],
  template: `
    <app-section
      heading="Large file handling"
      subtitle="When you open a local VCF this size, Mirevo shows a dialog asking how to handle it, with an option to remember your choice. Manage remembered choices per size band here."
    >
      @if (stored.hasValue()) {
        <div class="grid grid-cols-[5rem_minmax(0,20rem)] items-center gap-2">
          @for (row of tiers; track row.tier) {
            <label class="font-medium" [for]="'strategy-' + row.tier">{{ row.label }}</label>
            <select
              #select
              class="select w-full"
              [id]="'strategy-' + row.tier"
              (change)="setVcfOpenStrategy(row.tier, select)"
            >
              @for (choice of choices; track choice) {
                <option [value]="choice.strategy ?? ''" [attr.selected]="isStored(row.tier, choice.strategy) || null">
                  {{ choice.label }}
                </option>
              }
            </select>
          }
        </div>
        <app-inline-error class="mt-3" [text]="failure()" />
      } @else {
        <app-load-state failed="The remembered choices could not be loaded." [of]="stored" />
      }
    </app-section>
  `,
})
export class LargeFilesPanel {
  readonly bridge = input.required<DesktopBridge>();

  protected readonly tiers = TIERS;
  protected readonly choices = CHOICES;
  /**
   * The bridge is read inside the loader, since a required input has no value yet while the fields
   * are initialised.
   */
  protected readonly stored = resource({ loader: () => this.bridge().getVcfOpenStrategyPreferences() });
  protected readonly failure = signal('');
  private readonly inTurn = inTurn();

  protected isStored(tier: VcfSizeTier, strategy?: VcfOpenStrategy): boolean {
    // A band without a stored choice gives undefined, which equals the missing strategy of the
    // first entry, so "Not set" is selected.
    return this.stored.value()?.[tier] === strategy;
  }

  protected async setVcfOpenStrategy(tier: VcfSizeTier, select: HTMLSelectElement): Promise<void> {
    // Both are read before waiting for the turn, because the user may pick something else in the
    // meantime.
    const chosen = select.value;
    const strategy = CHOICES[select.selectedIndex]?.strategy;
    // Cleared when the choice is made and not in its turn, or a waiting save would wipe the
    // message of the one that failed before it.
    this.failure.set('');
    await this.inTurn(async () => {
      // Read in the turn, so that it holds the result of the saves before. With LARGE and HUGE
      // stored, "Not set" for HUGE saves LARGE alone: the key is left out, not set to undefined.
      const { [tier]: before, ...others } = this.stored.value() ?? {};
      const preferences = strategy ? { ...others, [tier]: strategy } : others;
      try {
        await this.bridge().saveVcfOpenStrategyPreferences(preferences);
        // Comes after the save, so a refused choice does not slip into the next set.
        this.stored.set(preferences);
      } catch (cause) {
        this.failure.set(`The choice was not saved. ${causeText(cause)}`);
        // A later choice is still waiting for its turn.
        if (select.value === chosen) select.value = before ?? '';
      }
    });
  }
}
