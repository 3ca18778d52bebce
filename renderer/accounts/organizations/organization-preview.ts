/*
 * Shows an organization's values read-only: a badge and name, its two identifiers, the address of
 * its head and the size of its staff. The one input feeds the whole template, which sends nothing
 * and keeps no state of its own. The head's address falls back from `headEmail` to `creatorEmail`,
 * and in that case a line under it says that this person created the organization.
 */
import { Component, input } from '@angular/core';
import type { Organization } from '#shared/api/organizations';
import { Section } from '../../frame/widgets/section';

/** The organisation as it is stored, beside the form that changes it. */
@Component({
  selector: 'app-organization-preview',
  imports: [Section],
  host: { class: 'flex min-w-0 flex-col gap-4' },
  template: `
    @let shown = organization();
    <app-section heading="Public View Preview">
      <div class="mb-4 flex items-start gap-3">
        <span class="grid size-10 shrink-0 place-items-center rounded-field bg-base-300 text-section">
          {{ shown.shortName?.slice(0, 2)?.toUpperCase() }}
        </span>
        <div class="min-w-0 wrap-anywhere">
          @if (shown.name) {
            <h3 class="text-section">{{ shown.name }}</h3>
          }
          <p class="text-muted">Abbr: {{ shown.shortName }}</p>
        </div>
      </div>
      <dl class="facts">
        <div>
          <dt>Public ID</dt>
          <dd [class]="shown.publicId ? 'font-mono' : 'text-faint'">{{ shown.publicId || 'N/A' }}</dd>
        </div>
        <div>
          <dt>Internal ID</dt>
          <dd [class.text-faint]="!shown.id">#{{ shown.id }}</dd>
        </div>
        <div>
          <dt>Head Administrator</dt>
          <dd>
            @let head = shown.headEmail || shown.creatorEmail;
            <a [class]="head ? 'link link-primary' : 'text-faint'" [href]="'mailto:' + (head ?? '')">{{
              head || 'Not configured'
            }}</a>
            @if (head && !shown.headEmail) {
              <span class="block text-muted">created this organization</span>
            }
          </dd>
        </div>
      </dl>
    </app-section>
    <app-section heading="System Registry">
      <p class="text-2xl font-semibold">{{ shown.staff?.length ?? 0 }}</p>
      <p class="text-label text-muted">Active Staff Members</p>
    </app-section>
  `,
})
export class OrganizationPreview {
  /**
   * Fields may be missing, and the template covers that: no `publicId` reads N/A, no `staff`
   * counts as 0, and the head is sought with `||`, so an empty address counts as missing too. A
   * `shortName` of `lab` gives the badge LA.
   */
  readonly organization = input.required<Partial<Organization>>();
}
