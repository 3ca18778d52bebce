import { Injectable } from '@angular/core';
import { injectIsBrowser } from '../boot/runtime-tokens';

/** Local storage for conveniences: where it is absent, full or forbidden, they are simply not remembered. */
@Injectable({ providedIn: 'root' })
export class BrowserStorage {
  private readonly isBrowser = injectIsBrowser();

  read(key: string): string | null {
    return this.attempt(() => localStorage.getItem(key));
  }

  write(key: string, text: string): void {
    this.attempt(() => localStorage.setItem(key, text));
  }

  private attempt<Result>(access: () => Result): Result | null {
    try {
      return this.isBrowser ? access() : null;
    } catch {
      return null;
    }
  }
}
