/*
 * Shows the stored backend address in a one-field form and saves an edited one through the API.
 * The loaded environment seeds a draft, the form writes into that draft, and submitting it runs
 * the save action, which sends the draft's host. Until the address has loaded, or if loading
 * fails, the load state stands in place of the form, so nothing can be saved over an unknown
 * value.
 */
import { Component, inject, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { firstValueFrom } from 'rxjs';
import { ApiService } from '../../frame/api/api-service';
import { causeText } from '../../frame/api/failure-text';
import { environment } from '../../frame/boot/environment';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { LoadState } from '../../frame/loading/load-state';
import { Section } from '../../frame/widgets/section';

@Component({
  selector: 'app-backend-connection-panel',
  imports: [FormField, FormRoot, InlineError, LoadState, Section],
  hostDirectives: [KeepFocus],
  template: `
    <app-section
      heading="Backend connection"
      subtitle="Mirevo Desktop talks to the Mirevo public API at this address. Change this to point at a self-hosted Mirevo instance. Takes effect immediately, no restart needed."
    >
      @if (stored.hasValue()) {
        <form class="flex flex-col gap-2" [formRoot]="form">
          <div class="flex gap-2">
            <input
              class="input grow font-mono"
              aria-label="Backend URL"
              spellcheck="false"
              [placeholder]="placeholder"
              [formField]="form.host"
            />
            <button class="btn" [disabled]="saveHost.isRunning()">Save</button>
          </div>
          @if (isSaved()) {
            <p role="status" class="text-success">Saved.</p>
          }
          <app-inline-error [text]="saveHost.failure()" />
        </form>
      } @else {
        <app-load-state failed="The backend URL could not be loaded." [of]="stored" />
      }
    </app-section>
  `,
})
export class BackendConnectionPanel {
  private readonly api = inject(ApiService);

  protected readonly placeholder = `https://api.${environment.portalDomain}/cloud/`;
  protected readonly stored = rxResource({ stream: () => this.api.getDesktopEnvironment() });
  /**
   * Follows the stored host until the user types. The check with hasValue() comes first because
   * value() throws on a resource that failed to load.
   */
  private readonly draft = linkedSignal(() => ({ host: this.stored.hasValue() ? this.stored.value().host : '' }));
  /**
   * The arrow function puts off reading saveHost, a field that is initialised only further down.
   */
  protected readonly form = form(this.draft, { submission: { action: () => this.saveHost.run() } });
  protected readonly isSaved = signal(false);

  protected readonly saveHost = action(
    async () => {
      // Cleared before the request, so that "Saved." from an earlier save does not stand beside a
      // new failure.
      this.isSaved.set(false);
      // Subscribes to the call and rejects when it fails, which skips the next line and leaves the
      // message to the second function.
      await firstValueFrom(this.api.updateDesktopHost({ host: this.draft().host }));
      this.isSaved.set(true);
    },
    (cause) => causeText(cause, 'Could not save the backend URL. Please check it and try again.'),
  );
}
