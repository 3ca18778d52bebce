import { Component, input, model, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideRefreshCw, lucideSearch } from '@ng-icons/lucide';
import { InlineError } from '../../frame/loading/inline-error';
import { Page } from '../../frame/widgets/page';
import { RovingFocus } from '../../frame/widgets/roving-focus';
import { ScreenState } from '../../frame/widgets/screen-state';
import { Section } from '../../frame/widgets/section';

/** All around a table of jobs: its heading, status tabs, search and refresh. The table is the content. */
@Component({
  selector: 'app-job-console',
  imports: [InlineError, NgIcon, Page, RovingFocus, ScreenState, Section],
  viewProviders: [provideIcons({ lucideRefreshCw, lucideSearch })],
  templateUrl: './job-console.component.html',
})
export class JobConsole<Status extends string> {
  /** Without an answer there are no counts: a 0 would say that nothing runs. */
  readonly tabs = input.required<readonly { label: string; value: Status; count?: number }[]>();
  readonly statusFilter = model.required<Status>();
  readonly searchQuery = model.required<string>();
  /** Nothing passes the filters. */
  readonly isEmpty = input.required<boolean>();
  readonly isLoading = input(false);
  /** Why the last load failed. */
  readonly loadError = input('');
  readonly refreshRequested = output();
}
