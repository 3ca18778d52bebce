/*
 * Loads the user's own public data and edits it in a form that is open from the start. The loaded
 * record feeds the draft, the form binds to the draft, and a save sends it through ProfileService
 * and then opens a toast. The form is drawn only once the record has a value; until then, or after
 * a failure, the load state stands in its place.
 */
import { Component, inject, input, resource } from '@angular/core';
import { form, FormField, FormRoot, pattern } from '@angular/forms/signals';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { ToastService } from '../../frame/dialogs/toast-service';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { action } from '../../frame/loading/action';
import { Draft } from '../../frame/loading/draft';
import { InlineError } from '../../frame/loading/inline-error';
import { LoadState } from '../../frame/loading/load-state';
import { Field } from '../../frame/widgets/field';
import { Section } from '../../frame/widgets/section';
import { ProfileService } from './profile-service';

/**
 * Errors of the website field are switched on while it still holds the stored text. A stored
 * "example.org" therefore explains at once why the button is disabled, without the user having to
 * touch the field.
 */
@Component({
  selector: 'app-public-data-form',
  imports: [Field, FormField, FormRoot, InlineError, LoadState, Section],
  hostDirectives: [KeepFocus],
  template: `
    <app-section heading="Public Profile">
      <p class="mb-3 wrap-anywhere text-muted">
        Control what other users can see when they visit your public profile at
        <code class="text-xs">/user/{{ publicId() }}</code>.
      </p>
      @if (stored.hasValue()) {
        <form [formRoot]="form">
          <label class="mb-4 flex w-fit items-center gap-2">
            <input
              type="checkbox"
              role="switch"
              class="toggle toggle-primary toggle-sm"
              [formField]="form.publiclyVisible"
            />
            Make my profile publicly visible
          </label>
          <app-field label="Bio">
            <textarea
              rows="4"
              class="textarea"
              placeholder="Tell others a bit about yourself..."
              [formField]="form.bio"
            ></textarea>
          </app-field>
          <div class="grid gap-x-4 sm:grid-cols-2">
            <app-field label="Location">
              <input class="input" placeholder="e.g. Lisbon, Portugal" [formField]="form.location" />
            </app-field>
            <!-- The settings take any text, so a stored one may be what keeps the button disabled. -->
            <app-field onceLeft label="Website" [showErrors]="form.website().value() === stored.value().website">
              <input type="url" class="input" placeholder="https://example.org" [formField]="form.website" />
            </app-field>
          </div>
          <div class="form-actions">
            <app-inline-error [text]="save.failure()" />
            <button class="btn btn-primary" [disabled]="form().invalid() || save.isRunning()">
              Save Public Profile
            </button>
          </div>
        </form>
      } @else {
        <app-load-state failed="Your public profile could not be loaded." [of]="stored" />
      }
    </app-section>
  `,
})
export class PublicDataForm {
  private readonly service = inject(ProfileService);
  private readonly toasts = inject(ToastService);

  /**
   * Used only in the path shown to the user; the request below takes no id.
   */
  readonly publicId = input.required<string>();

  /**
   * With no params it loads once, when the component is created.
   */
  protected readonly stored = resource({ loader: () => this.service.publicData() });
  private readonly draft = new Draft(
    () => {
      // `hasValue()` has to be asked first, because reading the value of a failed resource throws.
      // Before loading, or after a failure, the empty object lets the defaults give blank fields
      // and a hidden profile. The defaults also stand in for single fields that are undefined,
      // though not for null.
      const {
        bio = '',
        location = '',
        website = '',
        publiclyVisible = false,
      } = this.stored.hasValue() ? this.stored.value() : {};
      return { bio, location, website, publiclyVisible };
    },
    (fields) => fields,
  );
  protected readonly form = form(
    this.draft.value,
    ({ website }) => pattern(website, /^https?:\/\//, { message: 'Website must start with http:// or https://' }),
    { submission: { action: () => this.save.run() } },
  );

  protected readonly save = action(async () => {
    // Awaited so that the toast confirms only a save that went through; a rejection skips it and
    // surfaces as the inline error.
    await this.draft.save((body) => this.service.savePublicData(body));
    this.toasts.open(null, { message: 'Public profile saved.', duration: 3000 });
  }, 'The public profile was not saved.');

  constructor() {
    askBeforeLeaving(() => this.draft.isUnsaved());
  }
}
