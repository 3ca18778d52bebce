/*
 * Shows a user's identity data and lets the names in it be edited in place. The names live in two
 * records, so `stored` joins them into one object; `toggleEdit` copies that into the draft, the
 * form changes the draft, and `saveProfile` splits it again for `ProfileRecords`. Editing ends
 * when a save succeeds or the user cancels.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import type { PublicUserData, UserProfile } from '#shared/api/profile';
import { isSame } from '#shared/merged';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { Section } from '../../frame/widgets/section';
import { announcedSave, ProfileRecords } from './profile-records';

@Component({
  selector: 'app-information-section',
  imports: [FormField, FormRoot, Section],
  hostDirectives: [KeepFocus],
  template: `
    <app-section heading="Profile Information">
      <button actions type="button" class="btn btn-sm" (click)="toggleEdit()">
        {{ isEditing() ? 'Cancel' : 'Edit Profile' }}
      </button>
      <form [formRoot]="form">
        <dl class="facts sm:grid-cols-2">
          <div>
            <dt>Mirevo ID</dt>
            <dd>
              <code class="rounded-field bg-base-200 px-1.5 py-0.5 text-xs select-all">{{ profile().publicId }}</code>
            </dd>
          </div>
          <div>
            <dt>Login</dt>
            <dd>{{ profile().login }}</dd>
          </div>
          <div>
            <dt>Full Name</dt>
            <dd class="flex gap-2">
              @if (isEditing()) {
                <input class="input" placeholder="First" aria-label="First name" [formField]="form.firstName" />
                <input class="input" placeholder="Last" aria-label="Last name" [formField]="form.lastName" />
              } @else {
                {{ (publicData().firstName + ' ' + publicData().lastName).trim() || '—' }}
              }
            </dd>
          </div>
          <div>
            <dt>Display Name <span class="tag ml-1 leading-4 text-info">Public</span></dt>
            <dd>
              @if (isEditing()) {
                <input class="input w-full" aria-label="Display Name" [formField]="form.name" />
              } @else {
                {{ profile().name }}
              }
            </dd>
          </div>
          <div class="col-span-full">
            <dt>Email Address</dt>
            <dd>
              {{ profile().email }}
              @if (isConfirmed()) {
                <span class="tag ml-1 text-success">Verified</span>
              }
            </dd>
          </div>
        </dl>
        @if (isEditing()) {
          <div class="form-actions mt-4">
            <button type="button" class="btn" (click)="toggleEdit()">Cancel</button>
            <button class="btn btn-primary" [disabled]="saveProfile.isRunning()">
              {{ saveProfile.isRunning() ? 'Saving…' : 'Save Changes' }}
            </button>
          </div>
        }
      </form>
    </app-section>
  `,
})
export class InformationSection {
  private readonly records = inject(ProfileRecords);

  readonly profile = input.required<UserProfile>();
  readonly publicData = input.required<PublicUserData>();
  readonly isConfirmed = input.required<boolean>();

  /**
   * Shaped like `draft`, so that it can both fill it and be compared with it. It follows the
   * inputs, so once a record changes the comparison uses the new values.
   */
  private readonly stored = computed(() => {
    const { firstName, lastName } = this.publicData();
    return { name: this.profile().name, firstName, lastName };
  });
  protected readonly isEditing = signal(false);
  private readonly draft = signal({ name: '', firstName: '', lastName: '' });
  /**
   * `saveProfile` is looked up only on submission, so it can be declared below; `draft` has to
   * stand above, since it is read here at once.
   */
  protected readonly form = form(this.draft, { submission: { action: () => this.saveProfile.run() } });

  protected readonly saveProfile = announcedSave(async () => {
    // `name` belongs to the profile; the rest, `firstName` and `lastName`, to the public data. The
    // two requests go out together, so one can be stored although the other fails.
    const { name, ...publicData } = this.draft();
    await this.records.save({ profile: () => ({ name }), publicData });
    // Skipped when the save rejects: the fields stay open with what was typed, and `announcedSave`
    // shows the failure.
    this.isEditing.set(false);
    return 'Profile saved.';
  }, 'Failed to save profile.');

  constructor() {
    // Without the `isEditing` check an untouched page could ask too, since the draft starts blank
    // and so differs from the stored names.
    askBeforeLeaving(() => this.isEditing() && !isSame(this.draft(), this.stored()));
  }

  protected toggleEdit(): void {
    // Serves both directions: opening starts from the stored values, and cancelling throws away
    // what was typed.
    this.draft.set(this.stored());
    this.isEditing.update((isEditing) => !isEditing);
  }
}
