import { Component, inject, signal } from '@angular/core';
import { form, FormField, FormRoot, min } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideKeyRound, lucideTriangleAlert } from '@ng-icons/lucide';
import { firstValueFrom } from 'rxjs';
import type { AdminResetLinkResult } from '#shared/api/admin-tools';
import { ApiService } from '../../../frame/api/api-service';
import { failureText } from '../../../frame/api/failure-text';
import { CopyService } from '../../../frame/browser/copy-service';
import { AppDatePipe } from '../../../frame/format/app-date-pipe';
import { action } from '../../../frame/loading/action';
import { Field } from '../../../frame/widgets/field';
import { Notice } from '../../../frame/widgets/notice';
import { Section } from '../../../frame/widgets/section';

const COPIED_MS = 2500;

@Component({
  selector: 'app-reset-link-tool',
  imports: [AppDatePipe, Field, FormField, FormRoot, NgIcon, Notice, Section],
  viewProviders: [provideIcons({ lucideKeyRound, lucideTriangleAlert })],
  templateUrl: './reset-link-tool.component.html',
})
export class ResetLinkTool {
  private readonly api = inject(ApiService);
  private readonly clipboard = inject(CopyService);

  protected readonly form = form(
    signal<{ accountId: number | null }>({ accountId: null }),
    ({ accountId }) => min(accountId, 1, { message: 'An account ID is 1 or more.' }),
    { submission: { action: () => this.generateResetLink.run() } },
  );
  protected readonly resetLinkResult = signal<AdminResetLinkResult | undefined>(undefined);
  protected readonly resetLinkCopied = signal(false);

  protected readonly generateResetLink = action(
    async () => {
      const { accountId } = this.form().value();
      if (!accountId) return;
      this.resetLinkResult.set(undefined);
      this.resetLinkCopied.set(false);
      this.resetLinkResult.set(await firstValueFrom(this.api.generateAdminPasswordResetLink({ accountId })));
    },
    (failure) => failureText(failure, 'Failed to generate reset link', ['message']),
  );

  protected async copyResetLink(resetUrl: string): Promise<void> {
    if (!(await this.clipboard.copyToClipboard(resetUrl))) return;
    this.resetLinkCopied.set(true);
    setTimeout(() => this.resetLinkCopied.set(false), COPIED_MS);
  }
}
