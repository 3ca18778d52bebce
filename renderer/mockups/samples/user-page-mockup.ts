/*
 * Shows a public profile card whose state is set by two switches. The switches write to
 * isAuthorized and hasSharedInfo through two-way bindings; the first goes straight to the card,
 * the second decides which profile user hands over. A request to edit only brings up a brief
 * notice and leads nowhere.
 */
import { Component, computed, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideSlidersHorizontal } from '@ng-icons/lucide';
import type { PublicUserProfile } from '#shared/api/profile';
import { avatarColor, PublicUserCard } from '../../accounts/profile/public-user-card';
import { BriefNotice, briefNotices } from '../parts/brief-notice';
import { DemoSwitch } from '../parts/demo-switch';

const USER: PublicUserProfile = {
  publicId: 'usr-48213',
  username: 'hannah.brandvold',
  firstName: 'Hannah',
  lastName: 'Brandvold',
  bio:
    'Clinical geneticist with a focus on inherited heart disease. I read exomes and genomes of families in which ' +
    'somebody died young, and I like to talk about variants that nobody has seen before. Always glad to compare notes.',
  location: 'Duluth, Minnesota',
  website: 'https://hannah-brandvold.example/',
  joinedDate: 'March 2022',
  organizations: [],
};

/** A public profile as visitors and its owner see it, with and without details. */
@Component({
  selector: 'app-user-page-mockup',
  imports: [BriefNotice, DemoSwitch, NgIcon, PublicUserCard],
  viewProviders: [provideIcons({ lucideSlidersHorizontal })],
  host: { class: 'mx-auto flex max-w-2xl flex-col gap-4 py-4' },
  template: `
    <div class="panel flex flex-wrap items-center gap-x-6 gap-y-2 px-4 py-2.5">
      <span class="mr-auto flex items-center gap-2 font-medium">
        <ng-icon name="lucideSlidersHorizontal" size="16" />Demo States:
      </span>
      <app-demo-switch label="Profile Owner" [(on)]="isAuthorized" />
      <app-demo-switch label="Has Data" color="toggle-success" [(on)]="hasSharedInfo" />
    </div>
    <article class="panel overflow-clip">
      <div class="h-20 bg-linear-to-r" [class]="banner"></div>
      <app-public-user-card [profile]="user()" [isOwner]="isAuthorized()" (edit)="notices.show(NAVIGATING)" />
    </article>
    <app-brief-notice [text]="notices.text()" />
  `,
})
export class UserPageMockupComponent {
  /**
   * A member of the class because the template can't reach constants of the module.
   */
  protected readonly NAVIGATING = 'Navigating to profile editor...';
  /**
   * Worked out once, as the username is the same with and without details.
   */
  protected readonly banner = avatarColor(USER.username);
  protected readonly notices = briefNotices('any notice');
  protected readonly isAuthorized = signal(false);
  protected readonly hasSharedInfo = signal(false);
  /**
   * Without shared details only the biography, location and website are blanked, while the names
   * and the joining date stay. The spread makes a copy, so USER keeps its texts for when the
   * switch is turned on again.
   */
  protected readonly user = computed(() =>
    this.hasSharedInfo() ? USER : { ...USER, bio: '', location: '', website: '' },
  );
}
