/*
 * Draws one public profile as a card, deriving from the input what the template can't take as it
 * is: the gradient, the initials, the month of joining and whether there is anything to show. It
 * changes nothing itself; a wish to edit leaves through the `edit` output.
 */
import { Component, computed, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideCalendar,
  lucideExternalLink,
  lucideGlobe,
  lucideMapPin,
  lucidePencil,
  lucidePlus,
  lucideSquarePlus,
} from '@ng-icons/lucide';
import type { PublicUserProfile } from '#shared/api/profile';
import { ScreenState } from '../../frame/widgets/screen-state';
import { displayUrl } from './display-url';
import { OrganizationLinks } from './organization-links';

/**
 * A user's gradient is found by position and by the length of this list, so adding, removing or
 * moving an entry gives existing users other colors.
 */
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

/** The two ends of the gradient that a user is known by. */
export function avatarColor(username: string): string | undefined {
  // "anna" starts with code 97, and 97 % 8 = 1 picks the second entry. An empty name yields NaN,
  // which `|| 0` turns into the first.
  return AVATAR_COLORS[(username.charCodeAt(0) || 0) % AVATAR_COLORS.length];
}

/** One user's public profile, as a visitor or as its owner sees it. */
@Component({
  selector: 'app-public-user-card',
  imports: [NgIcon, OrganizationLinks, ScreenState],
  viewProviders: [
    provideIcons({
      lucideCalendar,
      lucideExternalLink,
      lucideGlobe,
      lucideMapPin,
      lucidePencil,
      lucidePlus,
      lucideSquarePlus,
    }),
  ],
  host: { class: 'block wrap-anywhere' },
  templateUrl: './public-user-card.component.html',
})
export class PublicUserCard {
  readonly profile = input.required<PublicUserProfile>();
  readonly isOwner = input(false);
  readonly edit = output();

  protected readonly displayUrl = displayUrl;
  protected readonly avatarColor = computed(() => avatarColor(this.profile().username));
  /**
   * Destructuring takes the first character of each name: "Ada" and "Lovelace" give "AL". An empty
   * first name becomes "?", an empty last name adds nothing.
   */
  protected readonly initials = computed(() => {
    const {
      firstName: [first = '?'],
      lastName: [last = ''],
    } = this.profile();
    return first + last;
  });
  protected readonly joined = computed(() =>
    new Date(this.profile().joinedDate).toLocaleDateString('en-US', { month: 'long', year: 'numeric' }),
  );
  /**
   * The length is needed because an empty array is itself truthy.
   */
  protected readonly hasSharedInfo = computed(() => {
    const { bio, location, website, organizations } = this.profile();
    return Boolean(bio || location || website || organizations.length);
  });
}
