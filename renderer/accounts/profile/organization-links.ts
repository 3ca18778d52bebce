/*
 * Draws organizations as tags that link to their pages. Rows are tracked by id while links are
 * built from the name, so two organizations of one name keep separate rows but lead to the same
 * address.
 */
import { Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { UserProfile } from '#shared/api/profile';

/** What is projected stands in the place of an empty list. */
@Component({
  selector: 'app-organization-links',
  imports: [RouterLink],
  host: { class: 'flex flex-wrap gap-1.5' },
  template: `
    @for (organization of organizations(); track organization.id) {
      <a
        class="tag wrap-anywhere whitespace-normal text-primary hover:underline"
        [routerLink]="['/organization', organization.name]"
        >{{ organization.name }}</a
      >
    } @empty {
      <span class="text-muted"><ng-content /></span>
    }
  `,
})
export class OrganizationLinks {
  readonly organizations = input.required<UserProfile['organizations']>();
}
