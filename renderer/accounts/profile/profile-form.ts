/*
 * Switches between an "Edit" button and a form for the name and newsletter choice of a profile.
 * `editing` is a two-way model, so the parent can open or close the form as well. A save sends the
 * draft through ProfileService and emits the profile that comes back; it does not close the form
 * itself but leaves that to whoever listens to `saved`.
 */
import { Component, DestroyRef, inject, input, model, output } from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import type { UserProfile } from '#shared/api/profile';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { action } from '../../frame/loading/action';
import { Draft } from '../../frame/loading/draft';
import { InlineError } from '../../frame/loading/inline-error';
import { Field } from '../../frame/widgets/field';
import { ProfileService } from './profile-service';

/** "Edit" and the form that it opens. What was typed outlasts "Cancel". */
@Component({
  selector: 'app-profile-form',
  imports: [Field, FormField, FormRoot, InlineError],
  hostDirectives: [KeepFocus],
  template: `
    @if (editing()) {
      <form [formRoot]="form">
        <app-field label="Name"><input cdkFocusInitial class="input" [formField]="form.name" /></app-field>
        <label class="flex w-fit items-center gap-2">
          <input type="checkbox" role="switch" class="toggle toggle-primary toggle-sm" [formField]="form.newsletter" />
          Subscribe to Mirevo emails for updates
        </label>
        <div class="form-actions">
          <app-inline-error [text]="save.failure()" />
          <button type="button" class="btn" [disabled]="save.isRunning()" (click)="editing.set(false)">Cancel</button>
          <button class="btn btn-primary" [disabled]="form().invalid() || save.isRunning()">Save</button>
        </div>
      </form>
    } @else {
      <div class="form-actions"><button type="button" class="btn" (click)="editing.set(true)">Edit</button></div>
    }
  `,
})
export class ProfileForm {
  private readonly service = inject(ProfileService);
  private readonly destroyRef = inject(DestroyRef);

  readonly profile = input.required<UserProfile>();
  readonly editing = model.required<boolean>();
  readonly saved = output<UserProfile>();

  /**
   * The draft belongs to the component and not to the form in the template, and "Cancel" only
   * flips `editing`. That is why typed text is still there when the form opens again. The id stays
   * out of the draft and is added on saving.
   */
  private readonly draft = new Draft(
    () => {
      const { name, newsletter } = this.profile();
      return { name, newsletter };
    },
    (fields) => fields,
    () => this.profile().id,
  );
  protected readonly form = form(this.draft.value, ({ name }) => required(name, { message: 'Name is required.' }), {
    submission: { action: () => this.save.run() },
  });

  /**
   * The component can be destroyed while the request is under way, and Angular throws when a
   * destroyed output emits. The check keeps a save that went through from being reported as
   * failed.
   */
  protected readonly save = action(async () => {
    const { id } = this.profile();
    const profile = await this.draft.save((body) => this.service.saveProfile({ ...body, id }));
    // The page may have gone on to another account.
    if (!this.destroyRef.destroyed) this.saved.emit(profile);
  }, 'The profile was not saved.');

  constructor() {
    // A closed form never asks, even if the draft still holds text from before "Cancel".
    askBeforeLeaving(() => this.editing() && this.draft.isUnsaved());
  }
}
