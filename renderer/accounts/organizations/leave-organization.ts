/*
 * Offers a button by which the signed-in user leaves an organisation. A run fetches the details,
 * words a question from them, and after a confirmation sends the request, tells of the success and
 * refreshes the session. A head without a successor cannot leave this way and is led to the
 * organisation's settings instead. A failure appears beside the button.
 */
import { Component, inject, input, ViewContainerRef } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import type { OrganizationPeople } from '#shared/api/organizations';
import { ApiService } from '../../frame/api/api-service';
import { DialogConfirmationComponent } from '../../frame/dialogs/dialog-confirmation';
import { DialogOpenerService } from '../../frame/dialogs/dialog-opener-service';
import { ToastService } from '../../frame/dialogs/toast-service';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { OrganizationService } from './organization-service';

/** For an organisation of the signed-in user. `name` is its short name. */
@Component({
  selector: 'app-leave-organization',
  imports: [InlineError],
  host: { class: 'flex min-w-0 flex-wrap items-center justify-end gap-2' },
  template: `
    <app-inline-error [text]="leave.failure()" />
    <button
      type="button"
      class="btn btn-ghost text-error btn-sm"
      [attr.aria-label]="'Leave ' + organization().name"
      [disabled]="leave.isRunning()"
      (click)="leave.run()"
    >
      Leave
    </button>
  `,
})
export class LeaveOrganization {
  private readonly api = inject(ApiService);
  private readonly client = inject(OrganizationService);
  private readonly session = inject(AppSignalStateService);
  private readonly dialogs = inject(DialogOpenerService);
  private readonly toasts = inject(ToastService);
  private readonly router = inject(Router);
  private readonly view = inject(ViewContainerRef);

  readonly organization = input.required<{ id: number; name: string }>();

  /**
   * While it runs the button is disabled, so a second click cannot start another departure.
   */
  protected readonly leave = action(async () => {
    // Read once before the first wait, so that question, request and toast speak of the same
    // organisation.
    const { id, name } = this.organization();
    // Fetched on each run, because who is the head and who would follow may have changed since the
    // page was drawn.
    const people = await firstValueFrom(this.api.organizationDetails(id));
    const isHead = people.head?.id === this.session.user()?.id;
    const question = questionFor(name, isHead, people);
    // Declining ends the run quietly: nothing was sent, so there is no failure to show.
    if (!(await this.dialogs.openDialog(DialogConfirmationComponent, this.view, question))) return;
    // The same condition chose the wording in `questionFor`, where confirming means opening the
    // settings. Keep the two alike, or the user agrees to something else than what happens.
    if (isHead && !people.nextHead) {
      await this.router.navigate(['/organization-edit'], { queryParams: { id } });
      return;
    }
    // Sends the id of the very successor whom the question named, or none. If the server refuses,
    // the await throws, and neither the toast nor the refresh follows.
    await firstValueFrom(this.client.leave(id, people.nextHead?.id));
    this.toasts.open(null, { message: `You have left ${name}.` });
    // The session still describes the user as they were before leaving, so it is read again.
    await this.session.checkIfLogged();
  }, 'You are still a member.');
}

function questionFor(name: string, isHead: boolean, { nextHead }: OrganizationPeople) {
  if (isHead && !nextHead) {
    const message =
      'Without you, nobody could reach its samples, files and lists. Make somebody else its head first. Open its settings now?';
    return { title: `You are the only member of ${name}`, message };
  }
  // Named by email, so that the user sees who takes over before agreeing. Without a successor the
  // message starts with the loss.
  const handover = nextHead
    ? `${nextHead.email} becomes its head, with access to all that it holds. To choose somebody else, close this and edit the organization first. `
    : '';
  const loss =
    'You lose access to its samples, files and lists, also to those that you have added. Samples of your own stay shared with it until you take them back.';
  return { title: `Leave ${name}?`, message: handover + loss };
}
