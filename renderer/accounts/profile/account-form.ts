/*
 * Edits an account record as an administrator. The record is flattened into a draft in which every
 * offered role is a checkbox of its own, the form binds to that draft, and saving turns it back
 * into a body with a list of roles. `draftOf` and `bodyOf` are the two directions of that
 * conversion and have to name the same fields. A failed save appears as text beside the button, a
 * successful one as a toast.
 */
import { Component, inject, input } from '@angular/core';
import { email, form, FormField, FormRoot, required } from '@angular/forms/signals';
import { firstValueFrom } from 'rxjs';
import { type AdminAccountRecord, saveAdminAccount } from '#shared/api/profile';
import { AccountPlan } from '#shared/enumerations';
import { ApiHttp } from '../../frame/api/api-http';
import { causeText } from '../../frame/api/failure-text';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { ToastService } from '../../frame/dialogs/toast-service';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { action } from '../../frame/loading/action';
import { Draft } from '../../frame/loading/draft';
import { InlineError } from '../../frame/loading/inline-error';
import { Field } from '../../frame/widgets/field';

/**
 * Ties each role to its flag in the draft. The template draws its checkboxes from this table and
 * `bodyOf` rebuilds the list from it, but `draftOf` spells the roles out, so a new role has to be
 * added in both places. Only roles listed here can be in the body that is sent.
 */
const ROLE_BOXES = [
  { role: 'ROLE_USER_CONFIRMED', field: 'roleUserConfirmed' },
  { role: 'ROLE_ADMIN', field: 'roleAdmin' },
  { role: 'ROLE_SUPERUSER', field: 'roleSuperuser' },
  { role: 'ROLE_USER', field: 'roleUser' },
] as const;

/** What an administrator may change of an account. */
@Component({
  selector: 'app-account-form',
  imports: [Field, FormField, FormRoot, InlineError],
  hostDirectives: [KeepFocus],
  template: `
    <form [formRoot]="form">
      <div class="grid gap-x-4 sm:grid-cols-2">
        <app-field label="Email" class="col-span-full"
          ><input type="email" class="input" [formField]="form.email"
        /></app-field>
        <app-field label="First Name"><input class="input" [formField]="form.firstName" /></app-field>
        <app-field label="Last Name"><input class="input" [formField]="form.lastName" /></app-field>
        <app-field label="Institution"><input class="input" [formField]="form.institution" /></app-field>
        <app-field label="Account Plan">
          <select class="select" [formField]="form.accountPlan">
            <option value="">Free</option>
            @for (plan of plans; track plan) {
              <option [value]="plan">{{ plan }}</option>
            }
          </select>
        </app-field>
      </div>
      <div class="flex flex-wrap gap-x-5 gap-y-2">
        <label class="flex items-center gap-2">
          <input type="checkbox" class="checkbox checkbox-sm" [formField]="form.enabled" />Enabled
        </label>
        <label class="flex items-center gap-2">
          <input type="checkbox" class="checkbox checkbox-sm" [formField]="form.newsletter" />Newsletter
        </label>
      </div>
      <fieldset class="my-4 flex flex-wrap gap-x-5 gap-y-2">
        <legend class="mb-1 font-medium">Roles</legend>
        @for (box of roleBoxes; track box.role) {
          <label class="flex items-center gap-2">
            <input type="checkbox" class="checkbox checkbox-sm" [formField]="form[box.field]" />{{ box.role }}
          </label>
        }
      </fieldset>
      <div class="form-actions">
        <app-inline-error [text]="submit.failure()" />
        <button class="btn btn-primary" [disabled]="form().invalid() || submit.isRunning()">Submit</button>
      </div>
    </form>
  `,
})
export class AccountForm {
  private readonly http = inject(ApiHttp);
  private readonly toasts = inject(ToastService);

  readonly account = input.required<AdminAccountRecord>();

  protected readonly plans = Object.values(AccountPlan);
  protected readonly roleBoxes = ROLE_BOXES;

  /**
   * Passed as functions because the required `account` input has no value yet while the fields are
   * being initialized; reading it directly here would throw.
   */
  private readonly draft = new Draft(
    () => draftOf(this.account()),
    bodyOf,
    () => this.account().id,
  );
  /**
   * The submit button is disabled while either rule fails. The format rule lets an empty address
   * pass, which is why `required` stands beside it.
   */
  protected readonly form = form(
    this.draft.value,
    (account) => {
      required(account.email, { message: 'Email is required.' });
      email(account.email, { message: 'Provide a correct email address.' });
    },
    { submission: { action: () => this.submit.run() } },
  );

  protected readonly submit = action(
    async () => {
      // The id is not part of the draft, so it is taken from the account and added to the body as
      // it goes out.
      const { id } = this.account();
      // The toast below must wait for this: a rejected request skips it and ends in the failure
      // text instead.
      await this.draft.save((body) => firstValueFrom(this.http.call(saveAdminAccount, { body: { ...body, id } })));
      this.toasts.open(null, { message: 'Edit done. Refresh page.', duration: 0 });
    },
    (cause) => `Error: ${causeText(cause)}`,
  );

  constructor() {
    askBeforeLeaving(() => this.draft.isUnsaved());
  }
}

/**
 * Turns the role list into flags: `['ROLE_USER', 'ROLE_ADMIN']` sets `roleUser` and `roleAdmin` to
 * true and the other two to false. An undefined plan becomes the empty string, which is the value
 * of the "Free" option, so the select has something to match.
 */
function draftOf(account: AdminAccountRecord) {
  const { email, firstName, lastName, institution, enabled, accountPlan = '', newsletter, rolesSet } = account;
  return {
    email,
    firstName,
    lastName,
    institution,
    enabled,
    accountPlan,
    newsletter,
    roleUserConfirmed: rolesSet.includes('ROLE_USER_CONFIRMED'),
    roleAdmin: rolesSet.includes('ROLE_ADMIN'),
    roleSuperuser: rolesSet.includes('ROLE_SUPERUSER'),
    roleUser: rolesSet.includes('ROLE_USER'),
  } as const;
}

/**
 * Goes the other way, from flags to a role list. The order is that of ROLE_BOXES and not of the
 * account, so `['ROLE_USER', 'ROLE_ADMIN']` comes back as `['ROLE_ADMIN', 'ROLE_USER']` even when
 * nothing was changed.
 */
function bodyOf(draft: ReturnType<typeof draftOf>) {
  const { email, firstName, lastName, institution, enabled, accountPlan, newsletter } = draft;
  const rolesSet = ROLE_BOXES.filter(({ field }) => draft[field]).map(({ role }) => role);
  return { email, firstName, lastName, institution, enabled, accountPlan, newsletter, rolesSet };
}
