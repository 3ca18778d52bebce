/*
 * Shows the public page of an organisation, with a switch that plays the role of a user who may
 * edit it. The switch and the page share one signal: while it is on, the header has an Edit
 * button, otherwise the button is not rendered at all. Pressing Edit leads nowhere and shows a
 * short notice instead. The rest of the page is the same for both kinds of visitor.
 */
import { Component, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCalendar, lucideExternalLink, lucideGlobe, lucideMapPin, lucidePencil } from '@ng-icons/lucide';
import { displayUrl } from '../../../accounts/profile/display-url';
import { BriefNotice, briefNotices } from '../../parts/brief-notice';
import { DemoSwitch } from '../../parts/demo-switch';

/**
 * The header takes its large initial from the name, here "I". The line with the short name is left
 * out if that is empty, but the notice of the Edit button uses it without a check.
 */
const ORGANIZATION = {
  id: 'org-123',
  name: 'Institute for Rare Genome Research',
  shortName: 'IRGR',
  description:
    'The institute studies the genetic causes of rare childhood diseases and shares its variant classifications with clinics. Its laboratories sequence families for whom routine diagnostics found no answer.',
  website: 'https://irgr.example.org',
  location: 'Tromsø, Troms, Norway',
  established: 1998,
};

/** An organisation as visitors see it, and with the button of those who may edit it. */
@Component({
  selector: 'app-organization-page-public-mockup',
  imports: [BriefNotice, DemoSwitch, NgIcon],
  viewProviders: [provideIcons({ lucideCalendar, lucideExternalLink, lucideGlobe, lucideMapPin, lucidePencil })],
  host: { class: 'mx-auto flex max-w-2xl flex-col gap-4 py-4' },
  template: `
    @let shown = organization();
    <div class="panel flex flex-wrap items-center justify-between gap-2 px-4 py-2.5">
      <span class="font-medium">Demo Controls:</span>
      <app-demo-switch label="Authorized User" [(on)]="isAuthorized" />
    </div>

    <article class="panel wrap-anywhere">
      <header class="flex flex-wrap items-center gap-4 border-b p-5">
        <span
          aria-hidden="true"
          class="grid size-16 shrink-0 place-items-center rounded-box bg-primary text-2xl font-semibold text-primary-content"
          >{{ shown.name.charAt(0) }}</span
        >
        <div class="min-w-0 grow basis-40">
          <h1 class="text-title">{{ shown.name }}</h1>
          @if (shown.shortName) {
            <p class="text-muted">Also known as {{ shown.shortName }}</p>
          }
        </div>
        @if (isAuthorized()) {
          <button
            type="button"
            class="btn"
            aria-label="Edit organization details"
            (click)="notices.show('Navigating to edit page for ' + shown.shortName + '...')"
          >
            <ng-icon name="lucidePencil" size="14" />Edit
          </button>
        }
      </header>
      <section class="px-5 pt-5">
        <h2 class="mb-1 text-section">About</h2>
        <p>{{ shown.description }}</p>
      </section>
      <dl class="facts p-5 sm:grid-cols-2">
        <div>
          <dt><ng-icon name="lucideMapPin" /> Location</dt>
          <dd>{{ shown.location }}</dd>
        </div>
        <div>
          <dt><ng-icon name="lucideCalendar" /> Established</dt>
          <dd>{{ shown.established }}</dd>
        </div>
        <div>
          <dt><ng-icon name="lucideGlobe" /> Website</dt>
          <dd>
            <a class="link link-primary link-hover" target="_blank" rel="noopener noreferrer" [href]="shown.website"
              >{{ displayUrl(shown.website)
              }}<ng-icon name="lucideExternalLink" size="14" class="ml-1 align-text-bottom!"
            /></a>
          </dd>
        </div>
      </dl>
    </article>
    <app-brief-notice [text]="notices.text()" />
  `,
})
export class OrganizationPagePublicMockupComponent {
  /**
   * The template reads this once into a local variable and takes the details from there, so
   * replacing the value as a whole updates the heading, the facts and the link together.
   */
  protected readonly organization = signal(ORGANIZATION);
  /**
   * Starts on, so the mockup opens with the Edit button in view. The demo switch is bound both
   * ways and writes to this signal directly.
   */
  protected readonly isAuthorized = signal(true);
  /**
   * The Edit button passes its text to this object, and the element at the end of the template
   * displays the text it holds.
   */
  protected readonly notices = briefNotices('any notice');
  /**
   * Held as a field because a template cannot call an imported function. It shapes the visible
   * text of the website link, while the link itself keeps the full address.
   */
  protected readonly displayUrl = displayUrl;
}
