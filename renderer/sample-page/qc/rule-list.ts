/*
 * Keeps the state of a list of QC rules in signals, from which the visible rules and the state of
 * "all expanded" are derived. Open rules are remembered by key and not by object, so they stay
 * open when a reload brings new report objects.
 */
import { computed, DestroyRef, inject, type Signal, signal } from '@angular/core';
import type { QcReport, QcRule } from '#shared/qc-report';
import { CopyService } from '../../frame/browser/copy-service';
import { filterReports, ruleKey } from './qc-rules';

const COPIED_MS = 2000;

/** Which rules a screen shows, which of them are open, and whose value was copied last. */
export class RuleList {
  private readonly copyService = inject(CopyService);
  private copiedTimer: ReturnType<typeof setTimeout> | undefined;

  readonly filterText = signal('');
  readonly expandedItems = signal<ReadonlySet<string>>(new Set());
  readonly copiedId = signal<string | undefined>(undefined);

  readonly filteredReports: Signal<readonly QcReport[]>;
  /**
   * May name filteredReports before the constructor sets it, because a computed does not run until
   * it is read.
   */
  private readonly visibleKeys = computed(() =>
    this.filteredReports().flatMap((report) => (report.rules ?? []).map((rule) => ruleKey(report, rule))),
  );
  readonly allExpanded = computed(
    () => this.visibleKeys().length > 0 && this.expandedItems().size === this.visibleKeys().length,
  );

  /** Only where a component is being made. */
  constructor(reports: Signal<readonly QcReport[]>) {
    this.filteredReports = computed(() => filterReports(reports(), this.filterText()));
    // Keeps a pending timer from firing after the component is gone.
    inject(DestroyRef).onDestroy(() => clearTimeout(this.copiedTimer));
  }

  toggleItem(key: string): void {
    // A signal compares by identity, so a changed set must be a new one, or nothing would redraw.
    const keys = new Set(this.expandedItems());
    if (!keys.delete(key)) keys.add(key);
    this.expandedItems.set(keys);
  }

  toggleAll(): void {
    if (this.allExpanded()) this.expandedItems.set(new Set());
    else this.expandAll();
  }

  expandAll(): void {
    // Adds to what is open already, including rules that the filter hides at the moment.
    this.expandedItems.update((keys) => new Set([...keys, ...this.visibleKeys()]));
  }

  async copyToClipboard(event: Event, value: QcRule['value'], key: string): Promise<void> {
    // Keeps the click from reaching the row around the button, which would open or close the rule.
    event.stopPropagation();
    if (!(await this.copyService.copyToClipboard(String(value ?? '')))) return;
    this.copiedId.set(key);
    // A second copy within the two seconds would otherwise lose its mark when the first one's
    // timer ran out.
    clearTimeout(this.copiedTimer);
    this.copiedTimer = setTimeout(() => this.copiedId.set(undefined), COPIED_MS);
  }
}
