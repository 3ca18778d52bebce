/*
 * Renders a list of QC reports with their warnings and exports what the filter leaves of them. The
 * inputs feed a RuleList, which holds the filter, the open rules and the copy mark, while the
 * plain functions from qc-rules are handed to the template as members, since a template can reach
 * nothing else.
 */
import { Component, inject, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronRight } from '@ng-icons/lucide';
import type { QcReport } from '#shared/qc-report';
import { ScreenState } from '../../frame/widgets/screen-state';
import { SaveAsXlsxService } from '../../query/export/save-as-xlsx-service';
import { CopyChip } from './copy-chip';
import { LinearGaugeComponent } from './linear-gauge';
import { QcRuleContent } from './qc-rule-content';
import { exportRows, formatValue, getReportStatus, getRuleStatus, ruleKey, STATUS_MARKS } from './qc-rules';
import { RuleList } from './rule-list';

@Component({
  selector: 'app-qc-report',
  imports: [CopyChip, LinearGaugeComponent, NgIcon, QcRuleContent, ScreenState],
  viewProviders: [provideIcons({ lucideChevronRight })],
  host: { class: 'panel @container block overflow-clip' },
  templateUrl: './qc-report.component.html',
})
export class QcReportComponent {
  private readonly xlsx = inject(SaveAsXlsxService);

  readonly reports = input<readonly QcReport[]>([]);
  readonly warnings = input<readonly string[]>([]);

  /**
   * Stands below the inputs because field initializers run in order, and is created here because
   * RuleList injects services in its own fields and constructor.
   */
  protected readonly rules = new RuleList(this.reports);
  protected readonly marks = STATUS_MARKS;
  protected readonly getReportStatus = getReportStatus;
  protected readonly getRuleStatus = getRuleStatus;
  protected readonly formatValue = formatValue;
  protected readonly ruleKey = ruleKey;

  /**
   * Takes the filtered reports, so rules that the filter hides are left out.
   */
  protected exportXlsx(): Promise<void> {
    return this.xlsx.saveVisibleAsXlsx(exportRows(this.rules.filteredReports()), 'qc-report.xlsx', 'QC Report');
  }
}
