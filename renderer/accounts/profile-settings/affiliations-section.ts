/*
 * Edits the affiliations in a user's profile: choosing the main one, removing one, or adding one
 * from a small draft form. An edit is passed as a function from the newest list to the next, which
 * `ProfileRecords` applies when that save's turn comes, so quick edits in a row build on each
 * other. A failed save becomes a notice, and an unfinished draft is guarded on leaving.
 */
import { Component, inject, input, signal } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { RouterLink } from '@angular/router';
import type { Affiliation } from '#shared/account-record';
import { isSame } from '#shared/merged';
import type { OrganizationRef } from '#shared/sample';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { Field } from '../../frame/widgets/field';
import { Section } from '../../frame/widgets/section';
import { LeaveOrganization } from '../organizations/leave-organization';
import { OrganizationLinks } from '../profile/organization-links';
import { announcedSave, ProfileRecords } from './profile-records';

const NO_DRAFT = { name: '', email: '', main: false };

@Component({
  selector: 'app-affiliations-section',
  imports: [Field, FormField, FormRoot, LeaveOrganization, OrganizationLinks, RouterLink, Section],
  hostDirectives: [KeepFocus],
  templateUrl: './affiliations-section.component.html',
})
export class AffiliationsSection {
  private readonly records = inject(ProfileRecords);

  readonly affiliations = input.required<Affiliation[]>();
  readonly organizations = input.required<OrganizationRef[]>();

  protected readonly isAdding = signal(false);
  protected readonly draft = signal(NO_DRAFT);
  protected readonly form = form(this.draft, { submission: { action: () => this.confirmAddAffiliation() } });

  /**
   * Built in a field initializer because `announcedSave` injects the toast service. `onSaved` is
   * reached only after a successful save, and nothing is returned, so success shows no notice.
   */
  protected readonly saveAffiliations = announcedSave(
    async (change: (affiliations: Affiliation[]) => Affiliation[], onSaved?: () => void) => {
      await this.records.save({ profile: ({ affiliations }) => ({ affiliations: change(affiliations) }) });
      onSaved?.();
    },
    'Failed to save affiliations.',
  );

  constructor() {
    askBeforeLeaving(() => this.isAdding() && !isSame(this.draft(), NO_DRAFT));
  }

  protected setMainAffiliation(position: number): Promise<void> {
    return this.saveAffiliations.run((entries) => withMainAt(position, entries));
  }

  protected removeAffiliation(position: number): Promise<void> {
    // `toSpliced` copies: the old array is also sent as `seen`, so it must not be changed in
    // place.
    return this.saveAffiliations.run((entries) => entries.toSpliced(position, 1));
  }

  private async confirmAddAffiliation(): Promise<void> {
    const { name, email, main } = this.draft();
    const added = { name: name.trim(), affiliationEmail: email.trim() || undefined, main, confirmed: false };
    if (!added.name) return;
    // `entries.length` is the index that the new entry will get: with two entries it lands at 2,
    // and `withMainAt` marks it and unmarks 0 and 1. If the save fails, the callback is skipped
    // and the draft stays open.
    await this.saveAffiliations.run(
      (entries) => (main ? withMainAt(entries.length, [...entries, added]) : [...entries, added]),
      () => {
        this.isAdding.set(false);
        this.draft.set(NO_DRAFT);
      },
    );
  }
}

function withMainAt(position: number, entries: Affiliation[]): Affiliation[] {
  return entries.map((entry, index) => ({ ...entry, main: index === position }));
}
