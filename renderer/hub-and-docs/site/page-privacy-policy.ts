/*
 * Shows the privacy policy, with the operator's details taken from the environment and not written
 * into the template.
 */
import { Component } from '@angular/core';
import { environment } from '../../frame/boot/environment';
import { FeedbackButtonComponent } from '../../frame/widgets/feedback-button';

@Component({
  selector: 'app-page-privacy-policy',
  imports: [FeedbackButtonComponent],
  host: { class: 'mx-auto flex w-full max-w-3xl flex-col gap-4 p-4 sm:p-6' },
  templateUrl: './page-privacy-policy.component.html',
})
export class PagePrivacyPolicyComponent {
  protected readonly operator = environment.operator;
}
