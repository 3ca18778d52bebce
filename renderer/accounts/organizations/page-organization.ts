/*
 * Shows one organization, looked up by its short name, with a link to edit it and, for its
 * members, a control to leave it. The record comes from the server through a resource while
 * membership is read from the session, so the two can change independently. The template reads
 * `value()` only after `hasValue()`, because a resource whose load failed throws when its value is
 * read.
 */
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { LoadState } from '../../frame/loading/load-state';
import { keepUpToDate, valueIn } from '../../frame/loading/on-return';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Page } from '../../frame/widgets/page';
import { Section } from '../../frame/widgets/section';
import { LeaveOrganization } from './leave-organization';
import { OrganizationService } from './organization-service';

@Component({
  selector: 'app-page-organization',
  imports: [LeaveOrganization, LoadState, Page, RouterLink, Section],
  template: `
    @if (organization.hasValue()) {
      @let shown = organization.value();
      <app-page [heading]="shown.name">
        <a actions class="btn btn-primary" routerLink="/organization-edit" [queryParams]="{ id: shown.id }">
          Edit Organization
        </a>
        @if (membership(); as membership) {
          <app-leave-organization actions [organization]="membership" />
        }
        <app-section>
          <dl class="grid grid-cols-[auto_1fr] gap-x-6 gap-y-2 *:[dd]:wrap-anywhere *:[dt]:font-semibold">
            <dt>Name:</dt>
            <dd>{{ shown.name }}</dd>
            <dt>Short Name:</dt>
            <dd>{{ shown.shortName }}</dd>
            <dt>ID:</dt>
            <dd>{{ shown.id }}</dd>
            <dt>Public ID:</dt>
            <dd class="font-mono">{{ shown.publicId }}</dd>
          </dl>
        </app-section>
      </app-page>
    } @else {
      <app-page heading="Organization">
        <app-load-state class="panel" failed="The organization could not be loaded." [of]="organization" />
      </app-page>
    }
  `,
})
export class PageOrganizationComponent {
  private readonly client = inject(OrganizationService);
  private readonly session = inject(AppSignalStateService);

  readonly shortName = input<string>();

  protected readonly organization = rxResource({
    // An absent or empty name gives `undefined`, which leaves the resource idle.
    params: () => this.shortName() || undefined,
    stream: ({ params }) => this.client.getOrganizationByShortName(params),
  });
  /**
   * The session's own entry, not the loaded record. It is `undefined` without a user, a list or a
   * match, and then the template leaves the control out. The comparison is exact: with a short
   * name of `lab`, an entry named `Lab` does not match.
   */
  protected readonly membership = computed(() =>
    this.session.user()?.organizationsTyped?.find(({ name }) => name === this.shortName()),
  );

  constructor() {
    keepUpToDate({
      shown: () => valueIn(this.organization),
      read: () => this.client.getOrganizationByShortName(this.shortName() ?? ''),
      show: (stored) => this.organization.set(stored),
    });
  }
}
