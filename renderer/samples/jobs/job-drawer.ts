import { Component, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleX } from '@ng-icons/lucide';
import { DialogBox } from '../../frame/dialogs/dialog-box';
import { KeepFocus } from '../../frame/directives/keep-focus';

/** The drawer at the window's edge with one job, which it can cancel. What is known of the job is the content. */
@Component({
  selector: 'app-job-drawer',
  imports: [DialogBox, NgIcon],
  viewProviders: [provideIcons({ lucideCircleX })],
  hostDirectives: [KeepFocus],
  host: { class: 'fixed inset-0 z-999 flex justify-end' },
  templateUrl: './job-drawer.component.html',
})
export class JobDrawer {
  readonly jobId = input.required<string>();
  readonly canCancel = input.required<boolean>();
  readonly cancelLabel = input('Cancel Job');
  readonly isKilling = input(false);
  readonly cancelRequested = output();
  readonly closed = output();
}
