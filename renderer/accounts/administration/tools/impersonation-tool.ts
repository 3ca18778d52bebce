/*
 * Lets an administrator act as another account, named by its public ID, and leave again.
 * Submitting the form runs startImpersonation, which changes the session and then reloads the
 * page; stopImpersonation ends at the login page.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideUser } from '@ng-icons/lucide';
import { failureText } from '../../../frame/api/failure-text';
import { PageLoader } from '../../../frame/browser/page-loader';
import { action } from '../../../frame/loading/action';
import { AppSignalStateService } from '../../../frame/session/app-signal-state-service';
import { Field } from '../../../frame/widgets/field';
import { Notice } from '../../../frame/widgets/notice';
import { Section } from '../../../frame/widgets/section';

@Component({
  selector: 'app-impersonation-tool',
  imports: [Field, FormField, FormRoot, NgIcon, Notice, Section],
  viewProviders: [provideIcons({ lucideUser })],
  templateUrl: './impersonation-tool.component.html',
})
export class ImpersonationTool {
  private readonly session = inject(AppSignalStateService);
  private readonly pageLoader = inject(PageLoader);

  protected readonly impersonationStatus = this.session.impersonationStatus;
  /**
   * The arrow function delays the access to startImpersonation, which is assigned further down.
   */
  protected readonly form = form(signal({ publicId: '' }), {
    submission: { action: () => this.startImpersonation.run() },
  });
  protected readonly publicId = computed(() => this.form.publicId().value().trim());

  /**
   * The action is over as soon as the reload is requested. This flag keeps the loading state on
   * until the page is really replaced.
   */
  private readonly isReloading = signal(false);
  protected readonly impersonateLoading = computed(() => this.startImpersonation.isRunning() || this.isReloading());

  protected readonly startImpersonation = action(
    async () => {
      // Blank input ends the action without a call or an error.
      if (!this.publicId()) return;
      // A rejection skips the reload and goes to the failure text below.
      await this.session.startImpersonation(this.publicId());
      this.isReloading.set(true);
      this.pageLoader.reload();
    },
    (failure) => failureText(failure, 'Failed to start impersonation', ['error']),
  );

  /** After a failure the frame's bar is still there on the next page. */
  protected readonly stopImpersonation = action(() =>
    this.session.stopImpersonation().finally(() => this.pageLoader.load('/login')),
  );
}
