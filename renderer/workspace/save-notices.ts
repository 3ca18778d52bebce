import { inject, Injectable } from '@angular/core';
import { ToastrService } from 'ngx-toastr';
import { failureText } from '../frame/api/failure-text';
import { UnknownOutcome } from '../frame/api/lost-answer';

export interface SaveTexts {
  /** The title of the error toast. */
  failed: string;
  done?: string;
  kind?: 'success' | 'info' | 'warning';
}

/** Tells the user how a change of the notebook ended, once the server has answered. */
@Injectable({ providedIn: 'root' })
export class SaveNotices {
  private readonly toastr = inject(ToastrService);
  private readonly failureToasts = new Map<string, number>();
  private doneToast?: number;

  /** Whether the change was stored. */
  async announce(change: Promise<unknown>, { failed, done, kind = 'success' }: SaveTexts): Promise<boolean> {
    // Toasts stay for minutes: the outcome of an earlier change must not pass for the outcome of this one.
    this.dismiss(this.doneToast);
    this.dismiss(this.failureToasts.get(failed));
    try {
      await change;
    } catch (failure) {
      const title = failure instanceof UnknownOutcome ? failed.replace(' not ', ' perhaps not ') : failed;
      this.failureToasts.set(failed, this.toastr.error(failureText(failure, 'Please try again.'), title).toastId);
      return false;
    }
    this.dismiss(this.doneToast);
    if (done) this.doneToast = this.toastr[kind](done).toastId;
    return true;
  }

  private dismiss(toastId: number | undefined): void {
    if (toastId !== undefined) this.toastr.remove(toastId);
  }
}
