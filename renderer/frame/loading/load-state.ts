import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { Component, computed, input, type Resource } from '@angular/core';
import { RouterLink } from '@angular/router';
import { SIGN_IN_FIRST } from '#shared/api/account';
import { causeText } from '../api/failure-text';
import { injectHelpTarget } from '../browser/help-target';
import { ScreenState } from '../widgets/screen-state';

/**
 * Stands in the `@else` of `@if (keys.hasValue())`, so that an empty text can only stand over a real answer.
 * Give such a resource no `defaultValue`: it would count as one.
 */
@Component({
  selector: 'app-load-state',
  imports: [RouterLink, ScreenState],
  host: { class: 'flex flex-1 flex-col' },
  template: `
    @if (of().isLoading()) {
      <app-screen-state state="loading" [heading]="loading()" />
    } @else if (isNotInstalled()) {
      <p role="status" class="p-4 text-center wrap-anywhere text-muted">{{ cause() }}</p>
    } @else if (of().error()) {
      <app-screen-state state="failed" [heading]="failed()" [detail]="cause()">
        <div class="flex gap-2">
          @if (needsSignIn()) {
            <a class="btn btn-sm btn-primary" routerLink="/login" [target]="helpTarget">Sign in</a>
          }
          <button type="button" class="btn btn-sm" (click)="of().reload()">Try again</button>
        </div>
      </app-screen-state>
    }
  `,
})
export class LoadState {
  readonly of = input.required<Pick<Resource<unknown>, 'isLoading' | 'error'> & { reload(): unknown }>();
  /** What did not happen: "The keys could not be loaded." */
  readonly failed = input.required<string>();
  readonly loading = input('Loading...');

  protected readonly isNotInstalled = computed(() => {
    const error = this.of().error();
    return error instanceof HttpErrorResponse && error.status === HttpStatusCode.NotImplemented;
  });
  protected readonly cause = computed(() =>
    causeText(this.of().error(), this.isNotInstalled() ? 'This is not installed here.' : ''),
  );

  /** In a window of its own, as after a failed action. Then "Try again" helps here. */
  protected readonly helpTarget = injectHelpTarget();
  protected readonly needsSignIn = computed(() => this.cause().includes(SIGN_IN_FIRST));
}
