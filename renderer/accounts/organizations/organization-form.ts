import {
  afterNextRender,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { applyEach, disabled, email, form, FormField, FormRoot, pattern, required } from '@angular/forms/signals';
import { Router } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCheck, lucidePlus, lucideSave, lucideTrash2 } from '@ng-icons/lucide';
import { ToastrService } from 'ngx-toastr';
import { concat, lastValueFrom, type Observable, tap } from 'rxjs';
import { staffChange } from '#shared/accounts';
import { type Organization, SHORT_NAME, SHORT_NAME_RULE } from '#shared/api/organizations';
import { failureText } from '../../frame/api/failure-text';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Field } from '../../frame/widgets/field';
import { OrganizationPreview } from './organization-preview';
import { OrganizationService } from './organization-service';

const NAME_REQUIRED = { message: 'Full organization name is required' };
const STAFF_EMAIL_REQUIRED = { message: 'Valid email required.' };

/** A staff row is an object, so that its errors and focus stay with it when a row above is removed. */
function draftOf({ name = '', shortName = '', headEmail = '', staff = [] }: Partial<Organization>) {
  return { name, shortName, headEmail, staff: staff.map((address) => ({ address })) };
}

@Component({
  selector: 'app-organization-form',
  imports: [Field, FormField, FormRoot, NgIcon, OrganizationPreview],
  viewProviders: [provideIcons({ lucideCheck, lucidePlus, lucideSave, lucideTrash2 })],
  hostDirectives: [KeepFocus],
  host: { class: '@container block' },
  templateUrl: './organization-form.component.html',
})
export class OrganizationForm {
  private readonly client = inject(OrganizationService);
  private readonly session = inject(AppSignalStateService);
  private readonly router = inject(Router);
  private readonly toastr = inject(ToastrService);
  private readonly injector = inject(Injector);
  private readonly screen = inject(DestroyRef);
  private readonly addButton = viewChild.required<ElementRef<HTMLElement>>('addButton');

  /** None for a new one. */
  readonly organization = input<Organization>();

  /** As last loaded or saved. */
  protected readonly orgState = linkedSignal<Partial<Organization>>(() => this.organization() ?? {});
  private readonly draft = linkedSignal(() => draftOf(this.organization() ?? {}));
  protected readonly orgForm = form(
    this.draft,
    (fields) => {
      required(fields.name, NAME_REQUIRED);
      pattern(fields.name, /\S/, NAME_REQUIRED);
      required(fields.shortName, { message: 'Short name is required' });
      pattern(fields.shortName, SHORT_NAME, { message: SHORT_NAME_RULE });
      disabled(fields.shortName, () => this.orgState().id !== undefined);
      email(fields.headEmail, { message: 'Please enter a valid email address' });
      applyEach(fields.staff, ({ address }) => {
        required(address, STAFF_EMAIL_REQUIRED);
        email(address, STAFF_EMAIL_REQUIRED);
      });
    },
    {
      submission: {
        action: () => this.save(),
        // Below a long staff list the error would be out of sight.
        onInvalid: (fields) => fields().errorSummary()[0]?.fieldTree().focusBoundControl(),
      },
    },
  );
  protected readonly isSaving = this.orgForm().submitting;
  protected readonly saveSuccess = signal(false);
  private failureToast?: number;

  protected addStaff(): void {
    this.orgForm.staff().value.update((rows) => [...rows, { address: '' }]);
    afterNextRender(() => [...this.orgForm.staff].at(-1)?.address().focusBoundControl(), { injector: this.injector });
  }

  protected removeStaff(position: number): void {
    this.orgForm.staff().value.update((rows) => rows.toSpliced(position, 1));
    this.addButton().nativeElement.focus({ preventScroll: true });
  }

  protected resetForm(): void {
    this.orgForm().reset(draftOf(this.orgState()));
  }

  private async save(): Promise<void> {
    const requests = this.requests();
    if (requests.length === 0) return;
    this.saveSuccess.set(false);
    if (this.failureToast !== undefined) this.toastr.clear(this.failureToast);
    try {
      // Each answer is held at once. After a later failure, the next save must still know who was given access.
      const hold = (saved: Organization) => this.orgState.update((held) => ({ ...held, ...saved }));
      await lastValueFrom(concat(...requests).pipe(tap(hold)));
    } catch (cause) {
      const fallback = this.orgState().id ? 'Failed to save organization.' : 'Failed to create organization.';
      this.failureToast = this.toastr.error(failureText(cause, fallback), 'Save failed').toastId;
      return;
    }
    // The user may have joined or left an organisation, which menus and preset dialogs read from the session.
    void this.session.checkIfLogged();
    if (this.screen.destroyed) return;
    this.resetForm();
    this.saveSuccess.set(true);
    setTimeout(() => this.saveSuccess.set(false), 4000);
    await this.router.navigate(['/organization', this.orgState().shortName]);
  }

  private requests(): Observable<Organization>[] {
    const { name, shortName, headEmail, staff: rows } = this.draft();
    const staff = rows.map(({ address }) => address);
    const { id, ...held } = this.orgState();
    if (id === undefined) return [this.client.updateOrganization({ name, shortName, headEmail, staff })];

    const { add, remove } = staffChange(held.staff ?? [], staff);
    const requests: Observable<Organization>[] = [];
    if (name !== held.name) requests.push(this.client.updateOrganization({ id, name, shortName }));
    if (add.length + remove.length > 0) requests.push(this.client.patchStaff(id, add, remove));
    // Last: a head who hands over may change nothing after it.
    if (headEmail && headEmail !== held.headEmail) requests.push(this.client.changeHeadEmail(id, headEmail));
    return requests;
  }
}
