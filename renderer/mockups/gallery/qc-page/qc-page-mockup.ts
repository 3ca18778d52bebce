/*
 * Shows the demonstration's reports with their statuses and prints them. The state of the list
 * lives in a `RuleList` built over the fixed reports, while the icon tables and the imported
 * helpers are handed to the template as fields. Printing first expands the rules and then waits a
 * moment before it opens the browser's dialog.
 */
import { DatePipe } from '@angular/common';
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideChevronRight,
  lucideCircleAlert,
  lucideCircleCheck,
  lucideCircleX,
  lucideInfo,
  lucidePrinter,
  lucideSearch,
  lucideTriangleAlert,
} from '@ng-icons/lucide';
import { CopyChip } from '../../../sample-page/qc/copy-chip';
import { getReportStatus, getRuleStatus, ruleKey, type RuleStatus } from '../../../sample-page/qc/qc-rules';
import { RuleList } from '../../../sample-page/qc/rule-list';
import { QC_DEMO_REPORTS } from './qc-demo-reports';
import { QcRuleDetails } from './qc-rule-details';

export { ReportSeverity } from './qc-demo-reports';

/**
 * The `icon` has to be among the names given to `provideIcons` below, so a new one must be added
 * there too.
 */
interface StatusIcon {
  icon: string;
  color: string;
}

/**
 * Sections and rules mark the same status differently: for ERROR a section has the triangle and a
 * rule the crossed circle, while the triangle on a rule means WARNING.
 */
const SECTION_ICONS: Record<RuleStatus, StatusIcon> = {
  ERROR: { icon: 'lucideTriangleAlert', color: 'text-error! print:text-black!' },
  WARNING: { icon: 'lucideCircleAlert', color: 'text-warning! print:text-black!' },
  INFO: { icon: 'lucideInfo', color: 'text-info! print:text-black!' },
  SUCCESS: { icon: 'lucideCircleCheck', color: 'text-success! print:text-black!' },
};
const RULE_ICONS: Record<RuleStatus, StatusIcon> = {
  ERROR: { icon: 'lucideCircleX', color: 'text-error! print:text-black!' },
  WARNING: { icon: 'lucideTriangleAlert', color: 'text-warning! print:text-black!' },
  INFO: { icon: 'lucideInfo', color: 'text-muted!' },
  SUCCESS: { icon: 'lucideCircleCheck', color: 'text-success! print:text-black!' },
};
/** For the opened rules to be drawn. */
const BEFORE_PRINT_MS = 100;

/** A report of checks that can be filtered, opened and printed. */
@Component({
  selector: 'app-qc-page-mockup',
  imports: [CopyChip, DatePipe, NgIcon, QcRuleDetails],
  viewProviders: [
    provideIcons({
      lucideChevronRight,
      lucideCircleAlert,
      lucideCircleCheck,
      lucideCircleX,
      lucideInfo,
      lucidePrinter,
      lucideSearch,
      lucideTriangleAlert,
    }),
  ],
  host: {
    class:
      'mx-auto panel block max-w-5xl p-4 sm:p-6 print:border-0 print:bg-white print:p-0 print:text-base-content print:scheme-light',
  },
  templateUrl: './qc-page-mockup.component.html',
})
export class QcMockupPageMockupComponent {
  /**
   * `RuleList` is given a signal, so the constant is wrapped in one although it is not replaced
   * here.
   */
  protected readonly rules = new RuleList(signal(QC_DEMO_REPORTS));
  /**
   * Taken once, so a page left open keeps the time at which it was created.
   */
  protected readonly currentDate = new Date();
  protected readonly sectionIcons = SECTION_ICONS;
  protected readonly ruleIcons = RULE_ICONS;
  protected readonly getReportStatus = getReportStatus;
  protected readonly getRuleStatus = getRuleStatus;
  protected readonly getUniqueId = ruleKey;
  private printing: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    // Leaving the page within the delay cancels the dialog, which would otherwise open over
    // whatever came next.
    inject(DestroyRef).onDestroy(() => clearTimeout(this.printing));
  }

  protected printReport(): void {
    this.rules.expandAll();
    // A second press within the delay replaces the first timer, so only one dialog opens.
    clearTimeout(this.printing);
    // Angular draws the expanded rules after this handler has returned. Printing at once would
    // catch them still closed.
    this.printing = setTimeout(() => window.print(), BEFORE_PRINT_MS);
  }
}
