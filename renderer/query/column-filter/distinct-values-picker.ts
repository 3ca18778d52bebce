/*
 * Opens an overlay with a column's distinct values and emits the one that is picked. Opening sets
 * a signal that gives the resource its parameters, which starts the request; the answer is brought
 * to one shape and sorted for display. The selection belongs to the parent: it comes in through
 * selectedValues, and a pick only reports the value.
 */
import { CdkTrapFocus } from '@angular/cdk/a11y';
import { CdkConnectedOverlay, CdkOverlayOrigin } from '@angular/cdk/overlay';
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideArrowDown, lucideArrowUp, lucideCheck, lucideSearch } from '@ng-icons/lucide';
import { map } from 'rxjs';
import type { ConditionScalar } from '#shared/query-model';
import type { DistinctValues } from '#shared/table-database';
import { ANCHORED_BELOW } from '../../frame/widgets/anchored-below';
import { VBrowserService } from '../vbrowser-service';

type Entries = DistinctValues['values'];

/** Lists the values that a column really holds, fetched anew on every opening. */
@Component({
  selector: 'app-distinct-values-picker',
  imports: [CdkConnectedOverlay, CdkOverlayOrigin, CdkTrapFocus, NgIcon],
  viewProviders: [provideIcons({ lucideArrowDown, lucideArrowUp, lucideCheck, lucideSearch })],
  host: { class: 'contents' },
  templateUrl: './distinct-values-picker.component.html',
})
export class DistinctValuesPicker {
  private readonly vBrowserService = inject(VBrowserService);

  readonly sampleId = input<string | null>();
  readonly databaseId = input<string | null>();
  readonly columnKey = input<string>();
  readonly multiple = input(false);
  readonly selectedValues = input<readonly ConditionScalar[]>([]);
  readonly disabled = input(false);
  readonly compact = input(false);
  readonly triggerLabel = input('Browse values');
  readonly valuePicked = output<ConditionScalar>();

  protected readonly positions = ANCHORED_BELOW;
  protected readonly isOpen = signal(false);
  protected readonly valuesSortOrder = signal<'count' | 'value'>('count');
  /**
   * Undefined until sample, database and column are all known, so no request goes out with a part
   * missing.
   */
  protected readonly source = computed(() => {
    const [sampleId, databaseId, column] = [this.sampleId(), this.databaseId(), this.columnKey()];
    return sampleId && databaseId && column ? { sampleId, databaseId, column } : undefined;
  });
  protected readonly values = rxResource({
    // Without parameters the resource is idle. Closing therefore drops the loaded values, and the
    // next opening requests them again.
    params: () => (this.isOpen() ? this.source() : undefined),
    stream: ({ params: { sampleId, databaseId, column } }) =>
      this.vBrowserService.getDistinctValues(sampleId, databaseId, column).pipe(map(entriesOf)),
  });
  /**
   * Empty while nothing is loaded or the request has failed. toSorted leaves the loaded list
   * untouched, so changing the order needs no new request. A missing count ranks as 0, and values
   * compare as text, which can put 10 before 9.
   */
  protected readonly entries = computed(() =>
    (this.values.hasValue() ? this.values.value() : []).toSorted(
      this.valuesSortOrder() === 'count'
        ? (a, b) => (b.count ?? 0) - (a.count ?? 0)
        : (a, b) => String(a.value ?? '').localeCompare(String(b.value ?? '')),
    ),
  );

  open(): void {
    // Each opening starts with the most frequent values on top, whatever order was chosen before.
    this.valuesSortOrder.set('count');
    this.isOpen.set(true);
  }

  close(): void {
    this.isOpen.set(false);
  }

  protected selectDistinctValue(value: ConditionScalar): void {
    this.valuePicked.emit(value);
    // With multiple selection the overlay stays open for further picks.
    if (!this.multiple()) this.close();
  }
}

/** Some servers answer with the bare list. */
function entriesOf(answer: Partial<DistinctValues> | Entries): Entries {
  // An answer without a list of values counts as empty.
  return Array.isArray(answer) ? answer : (answer.values ?? []);
}
