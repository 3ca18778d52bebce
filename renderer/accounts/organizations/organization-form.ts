/*
 * Creates or edits an organisation. The input fills `orgState`, the draft is made from that, and
 * the form edits the draft. Saving compares the draft with what was seen before, asks about a
 * change of head or removed staff, and sends the needed requests in order. Their answers go back
 * into `orgState`, from which the draft is refilled before the page of the organisation opens.
 */
import { Component, DestroyRef, inject, input, linkedSignal, signal, ViewContainerRef } from '@angular/core';
import { apply, disabled, form, pattern } from '@angular/forms/signals';
import { Router } from '@angular/router';
import { ToastrService } from 'ngx-toastr';
import { concat, lastValueFrom, type Observable, tap } from 'rxjs';
import { type Organization, SHORT_NAME, SHORT_NAME_RULE } from '#shared/api/organizations';
import { staffChange } from '#shared/staff-change';
import { failureText } from '../../frame/api/failure-text';
import { askBeforeLeaving } from '../../frame/browser/leave-guard';
import { DialogConfirmationComponent } from '../../frame/dialogs/dialog-confirmation';
import { DialogOpenerService } from '../../frame/dialogs/dialog-opener-service';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { Draft, toldBy } from '../../frame/loading/draft';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ProfileService } from '../profile/profile-service';
import { draftOf, NAME_REQUIRED, organizationRules } from './organization-draft';
import { OrganizationFields } from './organization-fields';
import { OrganizationPreview } from './organization-preview';
import { OrganizationService } from './organization-service';

const HINTS = {
  shortName: 'Publicly accessible unique identifier. Use only small letters, digits and - sign.',
  headEmail: 'Organization head can edit organization data.',
  staff:
    'Users with Mirevo accounts with these emails will be able to access organization data and act on behalf of the organization.',
};

@Component({
  selector: 'app-organization-form',
  imports: [OrganizationFields, OrganizationPreview],
  hostDirectives: [KeepFocus],
  host: { class: '@container block' },
  template: `
    <div class="grid items-start gap-4 @2xl:grid-cols-[16rem_1fr]">
      <app-organization-preview [organization]="orgState()" />
      <app-organization-fields [orgForm]="orgForm" [saveSuccess]="saveSuccess()" [hints]="hints">
        <button type="button" class="btn" [disabled]="orgForm().submitting()" (click)="resetForm()">
          Discard Changes
        </button>
      </app-organization-fields>
    </div>
  `,
})
export class OrganizationForm {
  private readonly client = inject(OrganizationService);
  private readonly profiles = inject(ProfileService);
  private readonly session = inject(AppSignalStateService);
  private readonly router = inject(Router);
  private readonly toastr = inject(ToastrService);
  /**
   * Asked after the requests whether the user is still on this screen.
   */
  private readonly screen = inject(DestroyRef);
  private readonly dialogs = inject(DialogOpenerService);
  private readonly view = inject(ViewContainerRef);

  /** None for a new one. */
  readonly organization = input<Organization>();

  /** As last loaded or saved. */
  protected readonly orgState = linkedSignal<Partial<Organization>>(() => this.organization() ?? {});
  /**
   * Turns staff addresses into row objects for editing and back into plain strings for the request
   * body.
   */
  private readonly draft = new Draft(
    () => draftOf(this.orgState()),
    ({ staff, ...others }) => ({ ...others, staff: staff.map(({ address }) => address) }),
    () => this.organization()?.id,
  );
  protected readonly orgForm = form(
    this.draft.value,
    (fields) => {
      apply(fields, organizationRules);
      // A name of spaces alone is not empty and passes `required`, so the pattern asks for one
      // visible character.
      pattern(fields.name, /\S/, NAME_REQUIRED);
      pattern(fields.shortName, SHORT_NAME, { message: SHORT_NAME_RULE });
      // The short name can be chosen only while there is no id, that is, before the organisation
      // is created.
      disabled(fields.shortName, () => this.orgState().id !== undefined);
    },
    {
      submission: {
        action: () => this.save(),
        // Below a long staff list the error would be out of sight.
        onInvalid: (fields) => fields().errorSummary()[0]?.fieldTree().focusBoundControl(),
      },
    },
  );
  protected readonly saveSuccess = signal(false);
  protected readonly hints = HINTS;
  /**
   * The last failure's toast, kept so that the next attempt can remove it.
   */
  private failureToast?: number;

  constructor() {
    askBeforeLeaving(() => this.draft.isUnsaved());
  }

  protected resetForm(): void {
    // The draft takes its values from `orgState` again, and `reset` then clears the touched and
    // dirty marks of the fields.
    this.draft.refill();
    this.orgForm().reset();
  }

  /**
   * Runs in a fixed order: build the requests, ask, send, then tell and navigate. Declining or
   * failing returns early and leaves the draft as the user wrote it.
   */
  private async save(): Promise<void> {
    const requests = this.requests(this.draft.body());
    // Nothing differs from what was seen, so there is nothing to ask or send.
    if (requests.length === 0) return;
    this.saveSuccess.set(false);
    if (this.failureToast !== undefined) this.toastr.clear(this.failureToast);
    // Declared outside the `try` because its outcome is told after saving. It must be worked out
    // before, as the answers overwrite `orgState`, from which the previous head is read.
    let handover;
    try {
      handover = await this.handover();
      // A missing question becomes an empty array and vanishes in the flattening, which leaves
      // none, one or two.
      const questions = [handover?.question ?? [], this.removal() ?? []].flat();
      const [first] = questions;
      // Two questions share one dialog: the first gives the title, so a new head comes before
      // removed staff, and the messages are joined.
      const question = { title: first?.title, message: questions.map(({ message }) => message).join(' ') };
      if (first && !(await this.dialogs.openDialog(DialogConfirmationComponent, this.view, question))) return;
      // Each answer is held at once. After a later failure, the next save must still know who was given access.
      const hold = (saved: Organization) => this.orgState.update((held) => ({ ...held, ...saved }));
      // `concat` starts a request only after the one before has completed, and a failure keeps the
      // later ones from being sent.
      await this.draft.save(() => lastValueFrom(concat(...requests).pipe(tap(hold))));
    } catch (cause) {
      // An id means that the organisation exists, which decides between the two texts.
      const fallback = this.orgState().id ? 'Failed to save organization.' : 'Failed to create organization.';
      this.orgState.update((held) => ({ ...held, ...toldBy(cause) }));
      this.failureToast = this.toastr.error(failureText(cause, fallback), 'Save failed').toastId;
      return;
    }
    // The user may have joined or left an organisation, which menus and preset dialogs read from the session.
    void this.session.checkIfLogged();
    // Told only here, after the last request, because the change of head is the last one sent.
    if (handover) this.toastr.success(handover.outcome, this.orgState().name);
    // The user may have left while the requests ran. The session and the toast matter to them
    // anywhere, but the navigation below would pull them back.
    if (this.screen.destroyed) return;
    // Comes before the navigation, so that the draft matches the saved state when the leave guard
    // asks about it.
    this.resetForm();
    this.saveSuccess.set(true);
    setTimeout(() => this.saveSuccess.set(false), 4000);
    await this.router.navigate(['/organization', this.orgState().shortName]);
  }

  /** Whoever is the head now, or creates it, loses the organisation by it, unless they are on its staff. */
  private async handover() {
    const { name, headEmail: next, staff } = this.draft.value();
    // An empty head field names nobody to hand over to, and `requests` sends no change of head for
    // it either.
    if (!next) return undefined;
    const { id, headEmail, creatorEmail } = this.orgState();
    // For a new organisation the one who loses it is the user who creates it. Otherwise it is the
    // head or, where none is set, the creator.
    const last = id === undefined ? await this.ownEmail() : (headEmail ?? creatorEmail);
    // Emails are compared without regard to case, so respelling the head's address in capitals
    // raises no question.
    const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();
    if (!last || isSame(next, last)) return undefined;
    // Looks at the staff as edited, so adding the old head in the same draft already counts.
    const stays = staff.some(({ address }) => isSame(address, last));
    const message = stays
      ? `From then on only ${next} can edit the organization and its staff. ${last} is on the staff and has access to its samples.`
      : `${last} is not on the staff, and will have no access to the organization, its samples, files and lists. Only ${next} can change that. To keep access, close this and add ${last} to the staff first.`;
    const outcome = `${next} is the head now. ${last} ${stays ? 'is on the staff.' : 'has no access to it.'}`;
    return { question: { title: `Make ${next} the head of ${name}?`, message }, outcome };
  }

  /** A sample stays its sender's, whatever becomes of them. */
  private removal() {
    const { name, headEmail, staff, seen } = this.draft.body();
    // Uses `||` because an empty field is an empty string, which `??` would keep. The order is the
    // head being entered, then the present one, then the creator.
    const head = headEmail || this.orgState().headEmail || this.orgState().creatorEmail || '';
    const staying = new Set([head, ...staff].map((one) => one.toLowerCase()));
    // Somebody taken off the staff who is the head, or becomes it in the same save, keeps access
    // and is not asked about. If Ben moves from the staff to the head, `leaving` is empty.
    const leaving = staffChange(seen.staff ?? [], staff).remove.filter((one) => !staying.has(one.toLowerCase()));
    if (leaving.length === 0) return undefined;
    // Joins the addresses as English prose: two become "a and b", three "a, b, and c".
    const people = new Intl.ListFormat('en').format(leaving);
    const accounts = leaving.length > 1 ? 'accounts' : 'account';
    const message = `${people} can still read the samples that they have sent, with all notebooks, also later ones, and can take them back. To prevent that, ask an administrator to disable the ${accounts}.`;
    return { title: `Remove ${people} from ${name}?`, message };
  }

  private async ownEmail(): Promise<string | undefined> {
    // Without an account no profile is requested, and `handover` then has nobody to ask about.
    return this.session.account() && (await this.profiles.profile()).email;
  }

  /**
   * Lists what has to be sent, in order. An empty list means that nothing changed.
   */
  private requests({ seen, ...wanted }: ReturnType<typeof this.draft.body>): Observable<Organization>[] {
    const { name, shortName, headEmail, staff } = wanted;
    const { id } = this.orgState();
    // A new organisation goes out whole in one request, so there is nothing to compare.
    if (id === undefined) return [this.client.updateOrganization(wanted)];

    // Sends the difference and not the whole list: staff seen as A and B and wanted as B and C
    // gives C to add and A to remove.
    const { add, remove } = staffChange(seen.staff ?? [], staff);
    const requests: Observable<Organization>[] = [];
    if (name !== seen.name)
      requests.push(this.client.updateOrganization({ id, name, shortName, seen: { name: seen.name } }));
    if (add.length + remove.length > 0) requests.push(this.client.patchStaff(id, add, remove));
    // Last: a head who hands over may change nothing after it.
    if (headEmail && headEmail !== seen.headEmail)
      requests.push(this.client.changeHeadEmail(id, headEmail, seen.headEmail));
    return requests;
  }
}
