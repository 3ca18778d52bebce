/*
 * Shows a password form in place of the list and records the unlocking in the local preferences
 * once the typed text matches the one in the environment. PageSamples reads the preference, so
 * nothing has to be emitted from here.
 */
import { Component, inject, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { environment } from '../../frame/boot/environment';
import { LocalPreferences } from '../../frame/browser/local-preferences';
import { InlineError } from '../../frame/loading/inline-error';

/** Keeps passers-by off the list. It protects no data: the service decides who sees which sample. */
@Component({
  selector: 'app-samples-lock',
  imports: [FormField, InlineError],
  host: { class: 'flex flex-1 items-center justify-center p-4' },
  template: `
    <form class="panel flex w-sm max-w-full flex-col gap-3 p-6" (submit)="$event.preventDefault(); submitUnlock()">
      <h1 class="text-title">Locked section</h1>
      <p class="text-muted">This page isn't ready for public viewing. If you know the password, you can enter.</p>
      <input
        type="password"
        class="input w-full"
        aria-label="Password"
        placeholder="Password"
        autocomplete="new-password"
        [formField]="unlockPassword"
      />
      <app-inline-error [text]="unlockError() ? 'Wrong password.' : ''" />
      <button type="submit" class="btn btn-primary">Unlock</button>
    </form>
  `,
})
export class SamplesLock {
  private readonly preferences = inject(LocalPreferences);

  protected readonly unlockPassword = form(signal(''));
  protected readonly unlockError = signal(false);

  protected submitUnlock(): void {
    // Spaces at the ends are cut off, so the configured password must not begin or end with one.
    const typed = this.unlockPassword().value().trim();
    // An empty entry is refused by itself, even if the environment's password were empty as well.
    const isRight = typed !== '' && typed === environment.samplesPagePassword;
    // Set on every submit, so a right entry also clears the message of an earlier wrong one.
    this.unlockError.set(!isRight);
    if (isRight) this.preferences.unlockSamplesPage();
  }
}
