/*
 * Builds the profile tab out of two sources, the session's account and the records held for the
 * profile. Without an account it shows the no-session notice, and until the records have a value a
 * load state takes the place of the sections. Each section gets its data through inputs, so a
 * change in the held records reaches them from here.
 */
import { Component, inject } from '@angular/core';
import { LoadState } from '../../frame/loading/load-state';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Page } from '../../frame/widgets/page';
import { NoSession } from '../settings/no-session';
import { AffiliationsSection } from './affiliations-section';
import { InformationSection } from './information-section';
import { PlanSection } from './plan-section';
import { ProfileRecords } from './profile-records';
import { PublicProfileSection } from './public-profile-section';

/**
 * ProfileRecords is provided here, so it lives and ends with the tab. PublicProfileSection injects
 * the same instance and saves through it; providing it again in a section would part that save
 * from the `held` read below.
 */
@Component({
  selector: 'app-settings-tab-profile',
  imports: [AffiliationsSection, InformationSection, LoadState, NoSession, Page, PlanSection, PublicProfileSection],
  providers: [ProfileRecords],
  host: { class: 'flex flex-1 flex-col' },
  template: `
    @if (account(); as account) {
      <app-page heading="User Profile" subtitle="Manage your personal information and public-facing details.">
        @if (records.hasValue()) {
          @let held = records.value();
          <app-information-section
            [profile]="held.profile"
            [publicData]="held.publicData"
            [isConfirmed]="account.confirmed ?? false"
          />
          <app-public-profile-section [publicId]="held.profile.publicId" [publicData]="held.publicData" />
          <app-plan-section [profile]="held.profile" />
          <app-affiliations-section
            [affiliations]="held.profile.affiliations"
            [organizations]="account.organizationsTyped ?? []"
          />
        } @else {
          <app-load-state
            class="panel"
            loading="Loading profile…"
            failed="Your profile could not be loaded."
            [of]="records"
          />
        }
      </app-page>
    } @else {
      <app-no-session pageName="Profile" />
    }
  `,
})
export class TabProfile {
  protected readonly account = inject(AppSignalStateService).account;
  protected readonly records = inject(ProfileRecords).held;
}
