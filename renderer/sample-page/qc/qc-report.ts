import { Component, computed, inject, input, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCheck, lucideChevronRight, lucideCopy } from '@ng-icons/lucide';
import type { QcReport, QcRule } from '#shared/qc-report';
import { CopyService } from '../../frame/browser/copy-service';
import { ScreenState } from '../../frame/widgets/screen-state';
import { SaveAsXlsxService } from '../../query/export/save-as-xlsx-service';
import { LinearGaugeComponent } from './linear-gauge';
import { QcRuleContent } from './qc-rule-content';
import {
  exportRows,
  filterReports,
  formatValue,
  getReportStatus,
  getRuleStatus,
  ruleKey,
  STATUS_MARKS,
} from './qc-rules';

const COPIED_MS = 2000;

@Component({
  selector: 'app-qc-report',
  imports: [LinearGaugeComponent, NgIcon, QcRuleContent, ScreenState],
  viewProviders: [provideIcons({ lucideCheck, lucideChevronRight, lucideCopy })],
  host: { class: 'panel @container block overflow-clip' },
  templateUrl: './qc-report.component.html',
})
export class QcReportComponent {
  private readonly copyService = inject(CopyService);
  private readonly xlsx = inject(SaveAsXlsxService);
  private copiedTimer: ReturnType<typeof setTimeout> | undefined;

  readonly reports = input<readonly QcReport[]>([]);
  readonly warnings = input<readonly string[]>([]);

  protected readonly filterText = signal('');
  protected readonly expandedItems = signal<ReadonlySet<string>>(new Set());
  protected readonly copiedId = signal<string | undefined>(undefined);

  protected readonly filteredReports = computed(() => filterReports(this.reports(), this.filterText()));
  private readonly visibleKeys = computed(() =>
    this.filteredReports().flatMap((report) => (report.rules ?? []).map((rule) => ruleKey(report, rule))),
  );
  protected readonly allExpanded = computed(
    () => this.visibleKeys().length > 0 && this.expandedItems().size === this.visibleKeys().length,
  );

  protected readonly marks = STATUS_MARKS;
  protected readonly getReportStatus = getReportStatus;
  protected readonly getRuleStatus = getRuleStatus;
  protected readonly formatValue = formatValue;
  protected readonly ruleKey = ruleKey;

  protected updateFilter(text: string): void {
    this.filterText.set(text);
  }

  protected toggleItem(key: string): void {
    const keys = new Set(this.expandedItems());
    if (!keys.delete(key)) keys.add(key);
    this.expandedItems.set(keys);
  }

  protected toggleAll(): void {
    this.expandedItems.set(new Set(this.allExpanded() ? [] : [...this.expandedItems(), ...this.visibleKeys()]));
  }

  protected async copyToClipboard(event: Event, value: QcRule['value'], key: string): Promise<void> {
    event.stopPropagation();
    if (!(await this.copyService.copyToClipboard(String(value ?? '')))) return;
    this.copiedId.set(key);
    clearTimeout(this.copiedTimer);
    this.copiedTimer = setTimeout(() => this.copiedId.set(undefined), COPIED_MS);
  }

  protected exportXlsx(): Promise<void> {
    return this.xlsx.saveVisibleAsXlsx(exportRows(this.filteredReports()), 'qc-report.xlsx', 'QC Report');
  }
}
