/*
 * Shows the account plan in words and lets the user turn the newsletter on or off. The plan is
 * only displayed, beside a link about plans. The newsletter button passes the opposite of the flag
 * now shown to `toggleNewsletter`, which saves it through `ProfileRecords` and words its notice by
 * the answer; the button is disabled while that runs.
 */
import { Component, inject, input } from '@angular/core';
import type { UserProfile } from '#shared/api/profile';
import { environment } from '../../frame/boot/environment';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { Section } from '../../frame/widgets/section';
import { announcedSave, ProfileRecords } from './profile-records';

/**
 * Makes `UNLIMITED_COMMERCIAL` into `Unlimited Commercial`; null, undefined and empty text give
 * `Free`. The underscores must go before the capitals are set: `\b` finds no word boundary beside
 * them, so `unlimited_commercial` would get only its first capital.
 */
export function accountPlanLabel(plan?: string | null): string {
  if (!plan) return 'Free';
  return plan
    .replaceAll('_', ' ')
    .toLowerCase()
    .replaceAll(/\b\w/g, (letter) => letter.toUpperCase());
}

@Component({
  selector: 'app-plan-section',
  imports: [ExternalLinkComponent, Section],
  hostDirectives: [KeepFocus],
  template: `
    <app-section flush heading="Account & Notifications">
      <div class="flex flex-wrap items-center gap-2 p-4">
        <h3 class="font-medium">Account Plan</h3>
        <span class="tag mr-auto text-primary">{{ accountPlanLabel(profile().accountPlan) }}</span>
        <app-external-link [href]="plansAddress">Learn about account plans</app-external-link>
      </div>
      <div class="flex flex-wrap items-center gap-2 border-t p-4">
        <div class="grow basis-64">
          <h3 class="mr-2 inline font-medium">Mirevo Newsletter</h3>
          @if (profile().newsletter) {
            <span class="tag text-success"><span aria-hidden="true">✓</span>Subscribed</span>
          } @else {
            <span class="tag text-muted">Not subscribed</span>
          }
          <p class="text-muted">Receive updates about new features, genomic data releases, and announcements.</p>
        </div>
        <button
          type="button"
          class="btn btn-sm"
          [disabled]="toggleNewsletter.isRunning()"
          (click)="toggleNewsletter.run(!profile().newsletter)"
        >
          @if (toggleNewsletter.isRunning()) {
            <span class="loading loading-xs loading-spinner"></span>Saving…
          } @else {
            {{ profile().newsletter ? 'Unsubscribe' : 'Subscribe' }}
          }
        </button>
      </div>
    </app-section>
  `,
})
export class PlanSection {
  private readonly records = inject(ProfileRecords);

  readonly profile = input.required<UserProfile>();

  /**
   * A template reaches only the members of its class, so the function is offered as one.
   */
  protected readonly accountPlanLabel = accountPlanLabel;
  protected readonly plansAddress = environment.apiAccountDocsUrl;

  protected readonly toggleNewsletter = announcedSave(async (newsletter: boolean) => {
    // The wanted state is sent, not an order to flip it, so the newest record need not be
    // consulted.
    const saved = await this.records.save({ profile: () => ({ newsletter }) });
    // Goes by the record that came back rather than by what was asked for.
    return saved.newsletter ? 'Subscribed to newsletter.' : 'Unsubscribed from newsletter.';
  }, 'Failed to update newsletter preference.');
}
