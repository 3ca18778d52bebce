/*
 * Shows the public part of a profile and, while editing, a form over a local draft of it. Each
 * toggle copies the bound input into the draft, the form writes into that draft alone, and
 * submitting hands it to the shared ProfileRecords. The input is never written here, so after a
 * save the read view shows whatever the parent then binds.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import type { PublicUserData } from '#shared/api/profile';
import { isSame } from '#shared/merged';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { Field } from '../../frame/widgets/field';
import { Section } from '../../frame/widgets/section';
import { announcedSave, ProfileRecords } from './profile-records';

@Component({
  selector: 'app-public-profile-section',
  imports: [Field, FormField, FormRoot, Section],
  hostDirectives: [KeepFocus],
  template: `
    <app-section heading="Public Profile">
      <button actions type="button" class="btn btn-sm" (click)="toggleEditPublic()">
        {{ isEditing() ? 'Cancel' : 'Edit' }}
      </button>
      <p class="mb-3 wrap-anywhere text-muted">
        Control what other users can see when they visit your public profile at
        <code class="text-xs">/user/{{ publicId() }}</code>.
      </p>
      @if (isEditing()) {
        <form [formRoot]="form">
          <label class="mb-4 flex w-fit items-center gap-2">
            <input type="checkbox" class="checkbox checkbox-sm" [formField]="form.publiclyVisible" />
            Make my profile publicly visible
          </label>
          <app-field label="Bio">
            <textarea
              rows="3"
              class="textarea"
              placeholder="Tell others a bit about yourself…"
              [formField]="form.bio"
            ></textarea>
          </app-field>
          <div class="grid gap-x-4 sm:grid-cols-2">
            <app-field label="Location">
              <input class="input" placeholder="e.g. Warsaw, Derevi" [formField]="form.location" />
            </app-field>
            <app-field label="Website">
              <input type="url" class="input" placeholder="https://example.org" [formField]="form.website" />
            </app-field>
          </div>
          <div class="form-actions">
            <button type="button" class="btn" (click)="toggleEditPublic()">Cancel</button>
            <button class="btn btn-primary" [disabled]="savePublicProfile.isRunning()">
              {{ savePublicProfile.isRunning() ? 'Saving…' : 'Save Public Profile' }}
            </button>
          </div>
        </form>
      } @else {
        @let data = publicData();
        <p class="tag mb-3" [class]="data.publiclyVisible ? 'text-success' : 'text-muted'">
          {{ data.publiclyVisible ? 'Profile is publicly visible' : 'Profile is hidden from public' }}
        </p>
        <dl class="facts sm:grid-cols-2">
          <div class="col-span-full">
            <dt>Bio</dt>
            <dd class="whitespace-pre-line" [textContent]="data.bio || '—'"></dd>
          </div>
          <div>
            <dt>Location</dt>
            <dd>{{ data.location || '—' }}</dd>
          </div>
          <div>
            <dt>Website</dt>
            <dd>
              @if (data.website) {
                <a class="link link-primary" target="_blank" rel="noopener noreferrer" [href]="data.website">{{
                  data.website
                }}</a>
              } @else {
                —
              }
            </dd>
          </div>
        </dl>
      }
    </app-section>
  `,
})
export class PublicProfileSection {
  private readonly records = inject(ProfileRecords);

  readonly publicId = input.required<string>();
  readonly publicData = input.required<PublicUserData>();

  /**
   * Takes just the four editable fields, in the shape of the draft, so a further property of the
   * input can't slip into the form or into the body that is saved.
   */
  private readonly stored = computed(() => {
    const { publiclyVisible, bio, location, website } = this.publicData();
    return { publiclyVisible, bio, location, website };
  });
  protected readonly isEditing = signal(false);
  /**
   * These blanks stand only until the first toggle, which fills the draft before the form is
   * drawn.
   */
  private readonly draft = signal({ publiclyVisible: false, bio: '', location: '', website: '' });
  /**
   * The arrow function matters, since `savePublicProfile` is assigned further down and can be read
   * only once the form is submitted.
   */
  protected readonly form = form(this.draft, { submission: { action: () => this.savePublicProfile.run() } });

  /**
   * Editing ends only after the save has resolved. If it rejects, the lines after the await are
   * skipped, so the form stays open with what was typed.
   */
  protected readonly savePublicProfile = announcedSave(async () => {
    await this.records.save({ publicData: this.draft() });
    this.isEditing.set(false);
    return 'Public profile saved.';
  }, 'Failed to save public profile.');

  constructor() {
    // The editing check has to come first, because a closed form may hold a stale draft. Before
    // the first "Edit" it is blank, which would differ from a stored bio of "Hi" and ask without
    // cause.
    askBeforeLeaving(() => this.isEditing() && !isSame(this.draft(), this.stored()));
  }

  /**
   * Serves "Edit" and both "Cancel" buttons. The draft is reset in either direction: opening
   * starts from the stored values, and cancelling drops what was typed without asking.
   */
  protected toggleEditPublic(): void {
    this.draft.set(this.stored());
    this.isEditing.update((isEditing) => !isEditing);
  }
}
