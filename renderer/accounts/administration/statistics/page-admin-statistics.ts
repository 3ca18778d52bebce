/*
 * Shows API usage, new accounts and sample uploads for a chosen range of days. Choosing a range
 * leads through refresh to the range signal, which all three resources take as their parameter, so
 * one change asks for all of them anew. Sums and chart data are computed from the resources'
 * values. A range that cannot be used never reaches the signal, so the last results stay.
 */
import { DecimalPipe } from '@angular/common';
import { afterNextRender, Component, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { form, FormField } from '@angular/forms/signals';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideActivity, lucideDna, lucideUpload, lucideUserPlus } from '@ng-icons/lucide';
import { catchError, type Observable, of, tap } from 'rxjs';
import type { UsageIdentity } from '#shared/api/usage';
import type { DayRange } from '#shared/calendar-date';
import { isRefusal } from '../../../frame/api/failure-text';
import { keepingLast } from '../../../frame/loading/keeping-last';
import { LoadState } from '../../../frame/loading/load-state';
import { Page } from '../../../frame/widgets/page';
import { Section } from '../../../frame/widgets/section';
import { computeRange, type TimeRange } from '../time-ranges';
import { DailyBars } from './daily-bars';
import { DailyLine } from './daily-line';
import { PageAdminStatisticsService } from './page-admin-statistics-service';

/**
 * Absent counts give undefined and an empty list gives 0, so the two can be told apart on the
 * page.
 */
const sum = (counts?: { count: number }[]) => counts?.reduce((total, { count }) => total + count, 0);

@Component({
  selector: 'app-page-admin-statistics',
  imports: [DailyBars, DailyLine, DecimalPipe, FormField, LoadState, NgIcon, Page, RouterLink, Section],
  viewProviders: [provideIcons({ lucideActivity, lucideDna, lucideUpload, lucideUserPlus })],
  templateUrl: './page-admin-statistics.component.html',
})
export class PageAdminStatisticsComponent {
  private readonly statistics = inject(PageAdminStatisticsService);

  protected readonly timeRanges = [
    { value: '1d', label: 'Last Day' },
    { value: '7d', label: '7 Days' },
    { value: '1m', label: '1 Month' },
    { value: '3m', label: '3 Months' },
    { value: 'custom', label: 'Custom' },
  ] as const;
  protected readonly timeRange = signal<TimeRange>('3m');
  /**
   * Both dates start empty, so "Custom" is unusable until they are filled in.
   */
  protected readonly customDates = form(signal({ start: '', end: '' }));
  /** The last one that could be asked for. */
  private readonly range = signal<DayRange | undefined>(undefined);
  protected readonly isRangeUnusable = signal(false);

  /**
   * Field initialisers run from top to bottom and perRange reads this.range at once, so the range
   * must stay declared above the three resources.
   */
  protected readonly usageData = this.perRange(({ from, to }) => this.statistics.usage(from, to), {
    dailyTotals: [],
    topIdentities: [],
  });
  private readonly newAccountCounts = this.perRange(
    ({ from, to }) => this.statistics.eventCounts('USER_REGISTERED', from, to),
    [],
  );
  private readonly sampleUploadCounts = this.perRange(
    ({ from, to }) => this.statistics.eventCounts('SAMPLE_UPLOADED', from, to),
    [],
  );

  private readonly dailyTotals = computed(() => this.usageData.value()?.dailyTotals);
  /**
   * Days may come without these numbers, and the defaults keep the sums from becoming NaN. With
   * 1000 and 500 a day counts 1500 calls.
   */
  protected readonly dailyCalls = computed(() =>
    this.dailyTotals()?.map(({ date, reqGetVarApi = 0, varPostVarApi = 0 }) => ({
      date,
      count: reqGetVarApi + varPostVarApi,
    })),
  );
  /** A total is absent while its answer is: it must not read as 0. */
  protected readonly totals = computed(() => [
    { label: 'Total API Calls', icon: 'lucideActivity', of: this.usageData, total: sum(this.dailyCalls()) },
    {
      label: 'New Accounts',
      icon: 'lucideUserPlus',
      of: this.newAccountCounts,
      total: sum(this.newAccountCounts.value()),
    },
    {
      label: 'Samples Uploaded',
      icon: 'lucideUpload',
      of: this.sampleUploadCounts,
      total: sum(this.sampleUploadCounts.value()),
    },
    {
      label: 'Variants Annotated',
      icon: 'lucideDna',
      of: this.usageData,
      total: this.dailyTotals()?.reduce((total, { varPostVarApi = 0 }) => total + varPostVarApi, 0),
    },
  ]);
  /**
   * Holds the resources and not their values, so the list can be built once while each chart still
   * follows its own resource.
   */
  protected readonly barCharts = [
    { heading: 'New Accounts', counted: 'new accounts', counts: this.newAccountCounts },
    { heading: 'Samples Uploaded', counted: 'samples uploaded', counts: this.sampleUploadCounts },
  ];

  /**
   * Until the first render the range is undefined, and a resource with undefined params asks
   * nothing.
   */
  constructor() {
    afterNextRender(() => this.refresh());
  }

  protected setTimeRange(timeRange: TimeRange): void {
    // Must come before refresh, which reads the signal.
    this.timeRange.set(timeRange);
    this.refresh();
  }

  protected refresh(): void {
    // Under a partly typed date the form keeps the last whole one.
    const dates = this.customDates().valid() ? this.customDates().value() : undefined;
    // Each usable result is a new object, so even the same days make the signal change and the
    // resources ask again. This also moves the end of a preset range to the current day.
    const range = computeRange(this.timeRange(), Date.now(), dates?.start, dates?.end);
    this.isRangeUnusable.set(!range);
    // Without a usable range the old one stays, and with it the data on the page; only
    // isRangeUnusable tells of it.
    if (range) this.range.set(range);
  }

  /**
   * An account without a login reads "Account #7"; other identities show their IP address, or
   * nothing.
   */
  protected identityLabel({ type, login, accountId, ip }: UsageIdentity): string {
    return type === 'ACCOUNT' ? (login ?? `Account #${accountId}`) : (ip ?? '');
  }

  /** A refusal is no failure here: it leaves what is shown, which at first is `nothing`. */
  private perRange<Answer>(ask: (range: DayRange) => Observable<Answer>, nothing: NoInfer<Answer>) {
    // Each call of perRange has its own variable, so the three resources remember their answers
    // separately.
    let shown = nothing;
    return keepingLast(
      rxResource({
        params: this.range,
        stream: ({ params }) =>
          ask(params).pipe(
            tap((answer) => (shown = answer)),
            catchError((failure: unknown) => {
              // The remembered answer goes out as an ordinary value. A 403 on the first request
              // therefore shows sums of 0, and a later 401 leaves the sums of the last success.
              if (isRefusal(failure)) return of(shown);
              // Forgets the last success, so that a refusal after a failure cannot bring back old
              // numbers. Rethrowing is what puts the resource into its error state.
              shown = nothing;
              throw failure;
            }),
          ),
      }),
    );
  }
}
