import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { Component, computed, input, type Resource } from '@angular/core';
import { causeText } from '../api/failure-text';
import { ScreenState } from '../widgets/screen-state';

/**
 * Stands in the `@else` of `@if (keys.hasValue())`, so that an empty text can only stand over a real answer.
 * Give such a resource no `defaultValue`: it would count as one.
 */
@Component({
  selector: 'app-load-state',
  imports: [ScreenState],
  host: { class: 'flex flex-1 flex-col' },
  template: `
    @if (of().isLoading()) {
      <app-screen-state state="loading" [heading]="loading()" />
    } @else if (isNotInstalled()) {
      <p role="status" class="p-4 text-center wrap-anywhere text-muted">{{ cause() }}</p>
    } @else if (of().error()) {
      <app-screen-state state="failed" [heading]="failed()" [detail]="cause()">
        <button type="button" class="btn btn-sm" (click)="of().reload()">Try again</button>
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
}
