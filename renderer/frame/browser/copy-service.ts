import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class CopyService {
  /** Whether the text reached the clipboard. It may be a secret, so it is never logged. */
  async copyToClipboard(text: string | Promise<string>): Promise<boolean> {
    try {
      await (typeof text === 'string' ? navigator.clipboard.writeText(text) : writeWhenKnown(text));
      return true;
    } catch (error) {
      console.error('Failed to copy:', error);
      return false;
    }
  }
}

/** Some browsers let nothing but a click write. What is still to come then has to be handed over with the click. */
function writeWhenKnown(text: Promise<string>): Promise<void> {
  const content = text.then((known) => new Blob([known], { type: 'text/plain' }));
  // Whoever refuses the text says so, also where the clipboard does not wait for it.
  content.catch(() => undefined);
  return navigator.clipboard.write([new ClipboardItem({ 'text/plain': content })]);
}
