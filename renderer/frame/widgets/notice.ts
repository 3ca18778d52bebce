/*
 * Tints a box by its tone and puts the caller's content in it. The one lookup `look` feeds the
 * host's background as well as the icon's name and colour, so a tone is settled by its row in the
 * table.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleCheck, lucideCircleX, lucideInfo, lucideTriangleAlert } from '@ng-icons/lucide';

/**
 * The keys are the values that `tone` accepts. An icon named here must also be registered in
 * `viewProviders`. `danger` and `error` colour the whole box, so their `mark` is empty and the
 * icon takes the text colour.
 */
const TONES = {
  success: { box: 'bg-success/10', mark: 'text-success!', icon: 'lucideCircleCheck' },
  info: { box: 'bg-info/10', mark: 'text-info!', icon: 'lucideInfo' },
  neutral: { box: 'bg-base-300', mark: 'text-muted!', icon: 'lucideInfo' },
  warning: { box: 'bg-warning/10', mark: 'text-warning!', icon: 'lucideTriangleAlert' },
  danger: { box: 'bg-error/10 text-error', mark: '', icon: 'lucideTriangleAlert' },
  error: { box: 'bg-error/10 text-error', mark: '', icon: 'lucideCircleX' },
};

/** A tinted box that says how something ended or stands. For the failure of an `action`, see `InlineError`. */
@Component({
  selector: 'app-notice',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideCircleCheck, lucideCircleX, lucideInfo, lucideTriangleAlert })],
  host: { role: 'alert', class: 'flex gap-2 rounded-field px-3 py-2', '[class]': 'look().box' },
  template: `
    @if (icon()) {
      <ng-icon size="16" class="mt-0.5" [class]="look().mark" [name]="look().icon" />
    }
    <div class="min-w-0 space-y-2 wrap-anywhere"><ng-content /></div>
  `,
})
export class Notice {
  readonly tone = input.required<keyof typeof TONES>();
  /**
   * The bare attribute is enough to turn it on.
   */
  readonly icon = input(false, { transform: booleanAttribute });

  protected readonly look = computed(() => TONES[this.tone()]);
}
