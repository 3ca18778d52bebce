import { Component, inject, input } from '@angular/core';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import { SignInToSeeComponent } from '../../frame/widgets/sign-in-to-see';

/** Stands in the `@else` of `@if (session.user())`: nobody is asked to sign in before the session was checked. */
@Component({
  selector: 'app-no-session',
  imports: [ScreenState, SignInToSeeComponent],
  host: { class: 'flex flex-1 flex-col' },
  template: `
    @if (userCheckDone()) {
      <app-sign-in-to-see [pageName]="pageName()" />
    } @else {
      <app-screen-state state="loading" heading="Loading..." />
    }
  `,
})
export class NoSession {
  readonly pageName = input.required<string>();

  protected readonly userCheckDone = inject(AppSignalStateService).userCheckDone;
}
