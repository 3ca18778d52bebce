import { Component, inject, input } from '@angular/core';
import { ToastrService } from 'ngx-toastr';
import { CopyService } from '../../frame/browser/copy-service';
import { ToastService } from '../../frame/dialogs/toast-service';

/** Buttons that copy a sequence, and say whether they did: an older one on the clipboard could end in a report. */
@Component({
  selector: 'app-copy-texts',
  host: { class: 'inline-flex flex-wrap gap-1' },
  template: `
    @for (one of texts(); track one.label) {
      <button type="button" class="btn btn-xs" (click)="copyToClipboard(one.text)">{{ one.label }}</button>
    }
  `,
})
export class CopyTexts {
  private readonly clipboard = inject(CopyService);
  private readonly toasts = inject(ToastService);
  private readonly toastr = inject(ToastrService);

  readonly texts = input.required<readonly { label: string; text: string }[]>();

  protected async copyToClipboard(text: string): Promise<void> {
    if (await this.clipboard.copyToClipboard(text)) this.toasts.open(null, { message: 'Copied to clipboard' });
    else this.toastr.error('The clipboard still holds what it held before.', 'Could not copy');
  }
}
