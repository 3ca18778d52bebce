/*
 * Loads the organization whose `id` the page is given and hands it to the form, or shows an empty
 * form when there is no id. A change of id empties the resource, so the old form is destroyed
 * before the next record arrives and nothing typed carries over. Records read again later go into
 * the same resource.
 */
import { Component, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { LoadState } from '../../frame/loading/load-state';
import { keepUpToDate, valueIn } from '../../frame/loading/on-return';
import { Page } from '../../frame/widgets/page';
import { OrganizationForm } from './organization-form';
import { OrganizationService } from './organization-service';

/** With an id there is no form until its record has come: an empty one would create a second organisation. */
@Component({
  selector: 'app-page-organization-edit',
  imports: [LoadState, OrganizationForm, Page],
  template: `
    <app-page
      heading="Organization Configuration"
      subtitle="Manage public profile details and internal administrative staff."
    >
      @if (!id()) {
        <app-organization-form />
      } @else if (organization.hasValue()) {
        <app-organization-form [organization]="organization.value()" />
      } @else {
        <app-load-state class="panel" failed="The organization could not be loaded." [of]="organization" />
      }
    </app-page>
  `,
})
export class PageOrganizationEditComponent {
  private readonly client = inject(OrganizationService);

  readonly id = input<string>();

  protected readonly organization = rxResource({
    // `undefined` keeps the resource idle, so a page without an id sends no request.
    params: () => this.id() || undefined,
    stream: ({ params }) => this.client.getOrganizationForEdit(Number(params)),
  });

  constructor() {
    keepUpToDate({
      shown: () => valueIn(this.organization),
      read: () => this.client.getOrganizationForEdit(Number(this.id())),
      // Setting the value keeps `hasValue()` true, so the form stays in place and gets the record
      // through its input.
      show: (stored) => this.organization.set(stored),
    });
  }
}
