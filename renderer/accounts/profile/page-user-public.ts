import { Component, computed, inject, input, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCheck, lucideExternalLink, lucideUser, lucideX } from '@ng-icons/lucide';
import { displayUrl } from '#shared/accounts';
import { getPublicUser, type PublicUserProfile } from '#shared/api/profile';
import { ApiHttp } from '../../frame/api/api-http';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import { OrganizationLinks } from './organization-links';

const AVATAR_COLORS = [
  'from-hue-1 to-hue-4',
  'from-hue-2 to-hue-6',
  'from-hue-4 to-hue-5',
  'from-hue-3 to-hue-8',
  'from-info to-hue-6',
  'from-hue-8 to-hue-5',
  'from-hue-7 to-hue-3',
  'from-hue-4 to-hue-4/80',
];

/** What a user has chosen to show to anybody. */
@Component({
  selector: 'app-page-user-public',
  imports: [NgIcon, OrganizationLinks, ScreenState],
  viewProviders: [provideIcons({ lucideCheck, lucideExternalLink, lucideUser, lucideX })],
  host: { class: 'mx-auto block w-full max-w-2xl p-4 sm:p-6' },
  templateUrl: './page-user-public.component.html',
})
export class PageUserPublicComponent {
  private readonly http = inject(ApiHttp);
  private readonly router = inject(Router);
  private readonly user = inject(AppSignalStateService).user;
  private readonly isBrowser = injectIsBrowser();

  readonly publicId = input.required<string>();

  protected readonly profile = rxResource({
    params: () => (this.isBrowser ? this.publicId() : undefined),
    stream: ({ params: publicId }) => this.http.call(getPublicUser, { params: { publicId } }),
  });
  protected readonly isAuthorized = computed(() => this.user()?.publicId === this.publicId());
  protected readonly showAlert = signal(false);
  protected readonly displayUrl = displayUrl;

  protected hasSharedInfo({ bio, location, website, organizations }: PublicUserProfile): boolean {
    return Boolean(bio || location || website || organizations.length);
  }

  protected avatarColor({ username }: PublicUserProfile): string | undefined {
    return AVATAR_COLORS[(username.charCodeAt(0) || 0) % AVATAR_COLORS.length];
  }

  protected initials({ firstName: [first = '?'], lastName: [last = ''] }: PublicUserProfile): string {
    return first + last;
  }

  protected joined({ joinedDate }: PublicUserProfile): string {
    return new Date(joinedDate).toLocaleDateString('en-US', { month: 'long', year: 'numeric' });
  }

  protected editProfile(): void {
    this.showAlert.set(true);
    void this.router.navigate(['/profile']);
    setTimeout(() => this.showAlert.set(false), 3000);
  }
}
