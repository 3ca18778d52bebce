/*
 * Loads a user's public profile by the id it is given and shows one of three things: the card, a
 * notice that the profile is unavailable, or the load state, which also covers other failures. The
 * card reports a press on edit through its output, and this component answers with a short popup
 * and a change of route.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCheck, lucideX } from '@ng-icons/lucide';
import { getPublicUser } from '#shared/api/profile';
import { ApiHttp } from '../../frame/api/api-http';
import { isAbsent } from '../../frame/api/failure-text';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { LoadState } from '../../frame/loading/load-state';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import { PublicUserCard } from './public-user-card';

/** What a user has chosen to show to anybody. */
@Component({
  selector: 'app-page-user-public',
  imports: [LoadState, NgIcon, PublicUserCard, ScreenState],
  viewProviders: [provideIcons({ lucideCheck, lucideX })],
  host: { class: 'mx-auto block w-full max-w-2xl p-4 sm:p-6' },
  template: `
    <article class="panel min-h-24" [attr.aria-busy]="profile.isLoading()">
      @if (profile.hasValue()) {
        <app-public-user-card [profile]="profile.value()" [isOwner]="isAuthorized()" (edit)="editProfile()" />
      } @else if (isAbsent(profile.error())) {
        <app-screen-state
          state="empty"
          icon="lucideX"
          heading="Profile Unavailable"
          detail="This user profile has been deleted or is no longer available."
        />
      } @else {
        <app-load-state [of]="profile" failed="The profile could not be loaded." />
      }
    </article>

    @if (showAlert()) {
      <p role="status" class="popup fixed right-4 bottom-4 flex items-center gap-2 px-3 py-2">
        <ng-icon name="lucideCheck" size="16" class="text-success!" />Navigating to profile editor...
      </p>
    }
  `,
})
export class PageUserPublicComponent {
  private readonly http = inject(ApiHttp);
  private readonly router = inject(Router);
  private readonly user = inject(AppSignalStateService).user;
  private readonly isBrowser = injectIsBrowser();

  readonly publicId = input.required<string>();

  protected readonly profile = rxResource({
    // Outside the browser the params are undefined, so the resource stays idle and rendering on a
    // server sends no request. A new public id loads again.
    params: () => (this.isBrowser ? this.publicId() : undefined),
    stream: ({ params: publicId }) => this.http.call(getPublicUser, { params: { publicId } }),
  });
  /**
   * Kept as a member because a template can call only what its class exposes.
   */
  protected readonly isAbsent = isAbsent;
  /**
   * Compares public ids. With nobody signed in the left side is undefined and never equals the
   * required string, so a visitor is not taken for the owner.
   */
  protected readonly isAuthorized = computed(() => this.user()?.publicId === this.publicId());
  protected readonly showAlert = signal(false);

  /**
   * The popup goes up before the navigation starts and is taken down after 3000 ms, however long
   * the route change takes. The result of the navigation is not awaited.
   */
  protected editProfile(): void {
    this.showAlert.set(true);
    void this.router.navigate(['/profile']);
    setTimeout(() => this.showAlert.set(false), 3000);
  }
}
