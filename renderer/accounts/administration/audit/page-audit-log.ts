/*
 * Lets an administrator filter the audit log and page through its results. The form edits filters,
 * but typing sends nothing: triggerSearch turns the filters into a request and puts it into asked,
 * and the resource loads whatever asked holds. Buttons for a result, a preset or a reset change
 * the form first and then take the same path.
 */
import { DatePipe } from '@angular/common';
import { Component, computed, type ElementRef, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { type FieldState, form, FormField, FormRoot } from '@angular/forms/signals';
import { map } from 'rxjs';
import type { AuditEvent } from '#shared/audit-event';
import { AuditEventType } from '#shared/enumerations';
import { keepingLast } from '../../../frame/loading/keeping-last';
import { LoadState } from '../../../frame/loading/load-state';
import { Field } from '../../../frame/widgets/field';
import { Pager } from '../../../frame/widgets/pager';
import { ScreenState } from '../../../frame/widgets/screen-state';
import { AuditEventDetails } from './audit-event-details';
import {
  type AuditFilters,
  NO_FILTERS,
  PAGE_SIZE,
  presetRange,
  searchOf,
  type TimePreset,
  timeRange,
} from './audit-filters';
import { AuditService } from './audit-service';

const DAY_MS = 86_400_000;

/**
 * An invalid field counts as empty.
 */
const shownIn = <Value>(field: () => FieldState<Value>, empty: Value) => (field().invalid() ? empty : field().value());

@Component({
  selector: 'app-page-audit-log',
  imports: [AuditEventDetails, DatePipe, Field, FormField, FormRoot, LoadState, Pager, ScreenState],
  host: { class: '@container block' },
  templateUrl: './page-audit-log.component.html',
})
export class PageAuditLog {
  private readonly audit = inject(AuditService);
  private readonly results = viewChild<ElementRef<HTMLElement>>('results');

  protected readonly size = PAGE_SIZE;
  protected readonly eventTypes = Object.values(AuditEventType);
  protected readonly timePresets = ['24h', '7d', '30d'] as const;
  protected readonly activeTimePreset = signal<TimePreset>('24h');

  /**
   * The last 24 hours, in step with the preset marked active above.
   */
  protected readonly filters = signal({ ...NO_FILTERS, ...timeRange(Date.now() - DAY_MS, Date.now()) });
  /**
   * Submitting works with an invalid field as well, since triggerSearch leaves such a value out by
   * itself.
   */
  protected readonly form = form(this.filters, {
    submission: { action: async () => this.triggerSearch(), ignoreValidators: 'all' },
  });

  /**
   * The search last sent, apart from what has been typed since. It is read at once, so opening the
   * page loads its first results.
   */
  private readonly asked = signal({ search: searchOf(this.filters(), false), page: 0 });
  protected readonly page = computed(() => this.asked().page);
  protected readonly events = keepingLast(
    rxResource({
      params: this.asked,
      stream: ({ params: { search, page } }) =>
        this.audit.searchAuditEvents({ ...search, page, size: PAGE_SIZE }).pipe(map(({ events }) => events)),
    }),
  );
  /** Every search closes the details. */
  protected readonly selectedEvent = linkedSignal<unknown, AuditEvent | undefined>({
    source: this.asked,
    computation: () => undefined,
  });

  /**
   * Without an argument it stays on the current page, provided that the filters are unchanged.
   */
  protected triggerSearch(page = this.page()): void {
    const { from, to, actorId } = this.form;
    // Under a partly typed field the form keeps its last value, which must not filter unseen.
    const readable = { from: shownIn(from, ''), to: shownIn(to, ''), actorId: shownIn(actorId, null) };
    // An empty actor is left out while its field is untouched, and sent as null once it has been
    // typed in.
    const search = searchOf({ ...this.filters(), ...readable }, actorId().dirty());
    // The third page of another search may be empty though it has matches.
    const isSame = JSON.stringify(search) === JSON.stringify(this.asked().search);
    // From page 2, the same filters keep the page asked for, and a changed result goes to page 0.
    // The object is new each time, so an unchanged search is sent again and closes the details
    // too.
    this.asked.set({ search, page: isSame ? page : 0 });
    const results = this.results()?.nativeElement;
    if (results) results.scrollTop = 0;
  }

  protected setResult(result: AuditFilters['result']): void {
    this.form.result().value.set(result);
    this.triggerSearch();
  }

  protected setTimePreset(preset: TimePreset): void {
    this.activeTimePreset.set(preset);
    const { from, to } = presetRange(preset, Date.now());
    // Unlike a plain set, reset also clears what was left half typed in the field.
    this.form.from().reset(from);
    this.form.to().reset(to);
    // The page is given because two presses within a minute make the same search, which would
    // otherwise stay on its page.
    this.triggerSearch(0);
  }

  protected resetFilters(): void {
    // This must come first: it empties the times, which the preset then fills before it searches.
    // It also makes the actor's field count as untouched, so the actor is left out again.
    this.form().reset(NO_FILTERS);
    this.setTimePreset('24h');
  }
}
