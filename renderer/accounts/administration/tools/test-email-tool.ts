import { Component, computed, inject, signal } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { firstValueFrom } from 'rxjs';
import type { TestEmailOutcome } from '#shared/api/admin-tools';
import { ApiService } from '../../../frame/api/api-service';
import { failureText } from '../../../frame/api/failure-text';
import { action } from '../../../frame/loading/action';
import { Field } from '../../../frame/widgets/field';
import { Notice } from '../../../frame/widgets/notice';
import { Section } from '../../../frame/widgets/section';

const BLANK = { subject: '', content: '', recipientEmail: '', recipientPublicId: '' };

@Component({
  selector: 'app-test-email-tool',
  imports: [Field, FormField, FormRoot, Notice, Section],
  template: `
    <app-section heading="Send Test Email">
      <form [formRoot]="form">
        <app-field label="Subject">
          <input type="text" class="input" placeholder="Enter email subject" [formField]="form.subject" />
        </app-field>
        <div class="grid gap-x-4 sm:grid-cols-2">
          <app-field label="Recipient Email">
            <input type="email" class="input" placeholder="recipient@example.com" [formField]="form.recipientEmail" />
          </app-field>
          <app-field label="Recipient Public ID">
            <input
              type="text"
              class="input"
              placeholder="Enter recipient public ID"
              [formField]="form.recipientPublicId"
            />
          </app-field>
        </div>
        <app-field label="Content">
          <textarea rows="3" class="textarea" placeholder="Enter email content" [formField]="form.content"></textarea>
        </app-field>
        @if (responseMessage(); as outcome) {
          <app-notice icon class="mb-3" [tone]="outcome.status === 'success' ? 'success' : 'error'">{{
            outcome.message
          }}</app-notice>
        }
        <button class="btn btn-primary" [disabled]="sendEmail.isRunning()">
          @if (sendEmail.isRunning()) {
            <span class="loading loading-xs loading-spinner"></span> Sending...
          } @else {
            Send Email
          }
        </button>
      </form>
    </app-section>
  `,
})
export class TestEmailTool {
  private readonly api = inject(ApiService);

  private readonly emailForm = signal(BLANK);
  protected readonly form = form(this.emailForm, { submission: { action: () => this.sendEmail.run() } });

  private readonly answer = signal<TestEmailOutcome | undefined>(undefined);
  protected readonly responseMessage = computed<TestEmailOutcome | undefined>(() => {
    const message = this.sendEmail.failure();
    return message ? { status: 'error', message } : this.answer();
  });

  protected readonly sendEmail = action(
    async () => {
      this.answer.set(undefined);
      const outcome = await firstValueFrom(this.api.sendTestEmail(this.emailForm()));
      this.answer.set(outcome);
      if (outcome.status === 'success') this.emailForm.set(BLANK);
    },
    (failure) => failureText(failure, 'Failed to send email', ['message']),
  );
}
