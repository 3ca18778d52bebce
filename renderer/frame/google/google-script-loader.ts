import { DOCUMENT, inject, Injectable } from '@angular/core';
import { lazily } from '#shared/lazily';
import { environment } from '../boot/environment';
import { injectIsBrowser } from '../boot/runtime-tokens';

/** Loads each of Google's scripts when it is first needed. A failure is tried again at the next call. */
@Injectable({ providedIn: 'root' })
export class GoogleScriptLoader {
  private readonly document = inject(DOCUMENT);
  private readonly isBrowser = injectIsBrowser();

  readonly loadGsi = lazily(() => this.loadScript(environment.googleScripts.identity));

  readonly loadPicker = lazily(async () => {
    await this.loadScript(environment.googleScripts.apiLoader);
    const { gapi } = window;
    if (!gapi) throw new Error('Google API loader did not initialise');
    await new Promise<void>((callback, reject) =>
      gapi.load('picker', { callback, onerror: () => reject(new Error('Google Picker did not load.')) }),
    );
  });

  async loadScript(address: string): Promise<void> {
    if (!this.isBrowser) throw new Error('Google scripts are browser-only');
    const present = Array.from(this.document.scripts).find(({ src }) => src === address);
    if (present?.dataset['loaded'] === 'true') return;
    const script = present ?? Object.assign(this.document.createElement('script'), { src: address, async: true });
    return new Promise((resolve, reject) => {
      script.addEventListener('load', () => {
        script.dataset['loaded'] = 'true';
        resolve();
      });
      script.addEventListener('error', () => {
        // It would never fire again, and the next try would wait on it for ever.
        script.remove();
        reject(new Error(`Failed to load ${address}`));
      });
      if (!present) this.document.head.append(script);
    });
  }
}
