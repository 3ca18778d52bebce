/*
 * Loads the visits and API statistics of one account and prepares them for the page's template.
 * Both resources take their parameters from the same computed value, so a change of user, account
 * or IP address starts both again. The statistics then become daily counts for the calendar, while
 * their failure is reported separately from that of the visits.
 */
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { isRefusal } from '../../frame/api/failure-text';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { LoadState } from '../../frame/loading/load-state';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Notice } from '../../frame/widgets/notice';
import { Page } from '../../frame/widgets/page';
import { ScreenState } from '../../frame/widgets/screen-state';
import { Section } from '../../frame/widgets/section';
import { ActivityCalendar } from './activity-calendar';
import { PageHistoryService } from './page-history-service';
import { VisitList } from './visit-list';

@Component({
  selector: 'app-page-history',
  imports: [ActivityCalendar, AppDatePipe, LoadState, Notice, Page, RouterLink, ScreenState, Section, VisitList],
  templateUrl: './page-history.component.html',
})
export class PageHistoryComponent {
  private readonly client = inject(PageHistoryService);
  private readonly isBrowser = injectIsBrowser();
  protected readonly session = inject(AppSignalStateService);

  /** Another account's history, for an administrator. */
  readonly accountId = input<string>();
  readonly ip = input<string>();

  /** It changes when a desktop is connected or signed out while this page is open. */
  private readonly userId = computed(() => this.session.user()?.id);
  /**
   * Undefined parameters keep both resources idle, so nothing is requested outside a browser or
   * before a user is known. Otherwise a route input such as "9" becomes the number 9, and without
   * one the account stays undefined.
   */
  private readonly whose = computed(() => {
    if (!this.isBrowser || !this.userId()) return undefined;
    return { accountId: this.accountId() ? Number(this.accountId()) : undefined, ip: this.ip() };
  });

  protected readonly visits = rxResource({
    params: this.whose,
    stream: ({ params }) => this.client.visits(params.accountId),
  });
  protected readonly apiStats = rxResource({
    params: this.whose,
    stream: ({ params }) => this.client.apiStatistics(params.accountId, params.ip),
  });

  /** Whoever may not see the statistics is not told about them. */
  protected readonly statsFailed = computed(() => {
    // A refusal counts as no failure here, so a 403 shows no message while a 500 does.
    const error = this.apiStats.error();
    return error !== undefined && !isRefusal(error);
  });

  /**
   * Reading the value of a failed resource throws, hence the check with hasValue() first. Entries
   * without a date have no place in a calendar and are dropped; a missing counter adds 0.
   */
  protected readonly activityData = computed(() =>
    (this.apiStats.hasValue() ? this.apiStats.value() : [])
      .filter(({ date }) => date)
      .map(({ date, reqGetVarApi, varPostVarApi }) => ({ date, count: (reqGetVarApi ?? 0) + (varPostVarApi ?? 0) })),
  );
}
