/*
 * Loads the profile that the page shows and keeps track of whether its form is open. The `id`
 * input picks the account, the session decides whether anything is loaded, and a saved profile is
 * put straight into the resource.
 */
import { Component, computed, inject, input, linkedSignal, resource } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { UserProfile } from '#shared/api/profile';
import { LoadState } from '../../frame/loading/load-state';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Notice } from '../../frame/widgets/notice';
import { Page } from '../../frame/widgets/page';
import { Section } from '../../frame/widgets/section';
import { SignInToSeeComponent } from '../../frame/widgets/sign-in-to-see';
import { AccountDetails } from './account-details';
import { OrganizationLinks } from './organization-links';
import { ProfileApiKeys } from './profile-api-keys';
import { ProfileForm } from './profile-form';
import { ProfileService } from './profile-service';
import { PublicDataForm } from './public-data-form';

/** The user's own account, or for an administrator anybody's. */
@Component({
  selector: 'app-page-profile',
  imports: [
    AccountDetails,
    LoadState,
    Notice,
    OrganizationLinks,
    Page,
    ProfileApiKeys,
    ProfileForm,
    PublicDataForm,
    RouterLink,
    Section,
    SignInToSeeComponent,
  ],
  host: { class: 'flex flex-1 flex-col' },
  templateUrl: './page-profile.component.html',
})
export class PageProfileComponent {
  private readonly service = inject(ProfileService);
  protected readonly session = inject(AppSignalStateService);

  /** The public id of the account to show. */
  readonly id = input<string>();

  /**
   * Narrowed to the id, so a session refresh that brings a new account object for the same viewer
   * doesn't load the profile again.
   */
  private readonly viewerId = computed(() => this.session.account()?.id);
  /**
   * Without a viewer the params are undefined and nothing is requested. An empty id is passed on
   * as undefined, which asks for the viewer's own profile.
   */
  protected readonly userProfile = resource({
    params: () => (this.viewerId() ? { id: this.id() || undefined } : undefined),
    loader: ({ params }) => this.service.profile(params.id),
  });
  /**
   * A change of id closes the form, so editing doesn't carry over to the next account.
   */
  protected readonly edit = linkedSignal({ source: this.id, computation: () => false });

  /**
   * The profile returned by the save replaces the loaded one, which spares a second request.
   */
  protected onSaved(profile: UserProfile): void {
    this.userProfile.set(profile);
    this.edit.set(false);
  }
}
