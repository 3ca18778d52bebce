import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class CopyService {
  /** Whether the text reached the clipboard. It may be a secret, so it is never logged. */
  async copyToClipboard(text: string): Promise<boolean> {
    try {
      await navigator.clipboard.writeText(text);
      return true;
    } catch (error) {
      console.error('Failed to copy:', error);
      return false;
    }
  }
}
