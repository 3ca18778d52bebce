import { inject, Injectable, type ViewContainerRef } from '@angular/core';
import { ToastrService } from 'ngx-toastr';
import { injectIsBrowser } from '../boot/runtime-tokens';

export interface ToastOptions {
  message: string;
  /** Milliseconds; 0 keeps the notice until the user closes it. */
  duration?: number;
  closeText?: string;
}

/** For a toast that stays until it is closed: it has no bar of the time that is left. */
export const LASTING = { disableTimeOut: true, toastClass: 'ngx-toastr' };

/** Short notices. Failures go to `ToastrService`, with a title. */
@Injectable({ providedIn: 'root' })
export class ToastService {
  private readonly toastr = inject(ToastrService);
  private readonly isBrowser = injectIsBrowser();

  open(_container: ViewContainerRef | null, { message, duration = 5000 }: ToastOptions): void {
    if (!this.isBrowser) {
      console.warn('ToastService.open() is not available on server, message: ', message);
      return;
    }
    const toast = this.toastr.info(message, undefined, duration === 0 ? LASTING : { timeOut: duration });
    toast.portal.location.nativeElement.style.setProperty('--toast-time', `${duration}ms`);
  }
}
