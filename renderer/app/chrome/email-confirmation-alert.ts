/*
 * Shows a warning bar while the session's user has an unconfirmed email, with a button that
 * requests the activation email again. The bar follows the user signal, so it goes away by itself
 * once the session holds a confirmed user. Success hides the button and failure leaves it in place
 * for another try; both are reported in a toast.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ToastrService } from 'ngx-toastr';
import { ApiService } from '../../frame/api/api-service';
import { failureText } from '../../frame/api/failure-text';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { hasUnconfirmedEmail } from '../../frame/session/roles';

@Component({
  selector: 'app-email-confirmation-alert',
  host: { class: 'bg-base-100' },
  template: `
    @if (unconfirmed()) {
      <p role="alert" class="border-b bg-warning/10 px-3 py-2">
        <strong class="font-semibold text-warning">Your email is not confirmed!</strong>
        Please check your email and click a link.
        @if (!hideSendButton()) {
          If you did not receive confirmation email, check SPAM or click
          <button type="button" class="link link-primary" (click)="resendActivationEmail()">
            resend activation email.
          </button>
        }
      </p>
    }
  `,
})
export class EmailConfirmationAlert {
  private readonly api = inject(ApiService);
  private readonly toastr = inject(ToastrService);
  private readonly user = inject(AppSignalStateService).user;

  protected readonly unconfirmed = computed(() => hasUnconfirmedEmail(this.user()));
  /**
   * Lives as long as the component; nothing sets it back, so one success removes the offer until
   * the bar is created anew.
   */
  protected readonly hideSendButton = signal(false);

  protected resendActivationEmail(): void {
    this.api.resendConfirmEmail().subscribe({
      next: () => {
        this.hideSendButton.set(true);
        this.toastr.success('Activation email resent. Please check your inbox and SPAM folder.');
      },
      // The second argument is the toast's title, the first its text.
      error: (failure: unknown) =>
        this.toastr.error(failureText(failure, 'Please try again.'), 'The email was not sent'),
    });
  }
}
