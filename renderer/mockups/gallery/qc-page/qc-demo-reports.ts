/*
 * Holds fixed data for a page of checks: four reports, each with one or two rules. Besides its
 * texts, each rule carries exactly one kind of evidence, which is either details, a gauge, a table
 * or a chart, so the set gives an example of each. A report's status is written by hand here and
 * matches its most serious failed rule: 'duplicated-code' fails with ERROR, so 'code-quality' says
 * ERROR. 'infrastructure' has no failed rule and says INFO. Whoever changes `passed` or `severity`
 * must keep the status in step.
 */
import type { QcReport } from '#shared/qc-report';

/**
 * `as const` gives each member its literal type, so `ReportSeverity.ERROR` is of type 'ERROR' and
 * not just a string. A severity tells how much a rule matters, not how it went:
 * 'cyclomatic-complexity' has the severity ERROR and still passed, with 12 against a threshold of
 * 15. The outcome stands in `passed` alone, so the two must be read together.
 */
export const ReportSeverity = { INFO: 'INFO', WARNING: 'WARNING', ERROR: 'ERROR' } as const;

/**
 * The colours are references to CSS custom properties, which the browser resolves on the element
 * that uses them. They work as a style value, but code that needs the actual colour must resolve
 * them first.
 */
const GREEN = 'var(--color-series-emerald)';
/**
 * In the gateway gauge this covers 200 to 350, where the value of 245 falls: over the target,
 * under the timeout. The segments 0 to 200, 200 to 350 and 350 to 500 each start where the one
 * before ends, so they fill the range from `min` to `max` without a gap or an overlap.
 */
const AMBER = 'var(--color-series-amber)';
/**
 * Marks the gauge's last stretch, 350 to 500, and the line of critical and high findings.
 */
const RED = 'var(--color-series-red)';
/**
 * Covers the bundle gauge from 0 to its budget of 150, with the value of 142 just inside. The
 * marker repeats the 150, so a new budget has to be entered in both segments, the marker and the
 * message.
 */
const BLUE = 'var(--color-series-blue)';
/**
 * Fills the bundle gauge beyond the budget, from 150 to 300.
 */
const GREY = 'var(--color-line-strong)';

/** The checks of a software project. */
export const QC_DEMO_REPORTS: readonly QcReport[] = [
  {
    reportTypeId: 'code-quality',
    title: 'Code Quality Analysis',
    status: ReportSeverity.ERROR,
    description: 'Static analysis and structural code metrics.',
    rules: [
      {
        ruleTypeId: 'cyclomatic-complexity',
        name: 'Cyclomatic Complexity',
        description: 'Counts the independent paths through the most branched method.',
        severity: ReportSeverity.ERROR,
        passed: true,
        value: '12',
        message: 'The highest complexity is below the threshold of 15.',
        details: {
          Threshold: 15,
          'Highest Method': 'TableReader.parseHeader',
          'Methods Scanned': 145,
          'Tool Version': 'v2.4.1',
        },
      },
      {
        ruleTypeId: 'duplicated-code',
        name: 'Duplicated Code',
        description: 'Measures how many lines stand in the project more than once.',
        severity: ReportSeverity.ERROR,
        passed: false,
        value: '8.4%',
        message: 'Three repeated blocks bring the share above the target of 5%.',
        details: {
          'Target Threshold': '5.0%',
          'Block 1': 'src/import/vcf-reader.ts:40-88',
          'Block 2': 'src/import/table-reader.ts:31-79',
          'Block 3': 'src/report/text-export.ts:12-35',
        },
      },
    ],
  },
  {
    reportTypeId: 'performance',
    title: 'Performance Profiling',
    status: ReportSeverity.WARNING,
    rules: [
      {
        ruleTypeId: 'api-response-time',
        name: 'API Response Time (p95)',
        description: 'The time within which 95 of 100 requests are answered.',
        severity: ReportSeverity.WARNING,
        passed: false,
        value: '245ms',
        message: 'Answers in the eu-central region take longer than the target of 200 ms.',
        gauge: {
          id: 'gateway',
          title: 'Gateway Response Time',
          value: 245,
          min: 0,
          max: 500,
          unit: 'ms',
          segments: [
            { start: 0, end: 200, color: GREEN },
            { start: 200, end: 350, color: AMBER },
            { start: 350, end: 500, color: RED },
          ],
          markers: [
            { value: 200, label: 'Target' },
            { value: 350, label: 'Timeout' },
          ],
        },
      },
      {
        ruleTypeId: 'bundle-size',
        name: 'Main App Bundle Size',
        description: 'The size of what a browser fetches before the first page shows.',
        severity: ReportSeverity.INFO,
        passed: true,
        value: '142KB',
        message: 'The bundle is within its budget of 150 KB.',
        gauge: {
          id: 'bundle',
          title: 'Bundle Size (Gzipped)',
          value: 142,
          min: 0,
          max: 300,
          unit: 'KB',
          segments: [
            { start: 0, end: 150, color: BLUE },
            { start: 150, end: 300, color: GREY },
          ],
          markers: [{ value: 150, label: 'Budget' }],
        },
      },
    ],
  },
  {
    reportTypeId: 'security',
    title: 'Security & Vulnerability Scan',
    status: ReportSeverity.WARNING,
    description: 'Analysis of dependencies and known CVEs.',
    rules: [
      {
        ruleTypeId: 'dep-scan',
        name: 'Dependency Vulnerabilities',
        description: 'Compares the installed packages with published advisories.',
        severity: ReportSeverity.WARNING,
        passed: false,
        value: '3 CVEs',
        message: 'Three packages have an update that closes a known gap.',
        table: {
          title: 'Affected Packages',
          columns: [
            { key: 'package', label: 'Package Name' },
            { key: 'version', label: 'Version' },
            { key: 'cve', label: 'CVE ID' },
            { key: 'severity', label: 'Severity', align: 'center' },
          ],
          data: [
            { package: 'example-http', version: '2.1.0', cve: 'CVE-2099-10001', severity: 'High' },
            { package: 'example-archive', version: '0.9.4', cve: 'CVE-2099-10002', severity: 'Medium' },
            { package: 'example-colors', version: '1.0.2', cve: 'CVE-2099-10003', severity: 'Low' },
          ],
        },
      },
      {
        ruleTypeId: 'vuln-trend',
        name: 'Historical Vulnerability Trend',
        description: 'Follows the number of open findings over the last six months.',
        severity: ReportSeverity.INFO,
        passed: true,
        value: '-15%',
        message: 'Fewer findings are open than a month ago.',
        chart: {
          type: 'line',
          title: 'Vulnerabilities Over Time',
          labels: ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun'],
          datasets: [
            { label: 'Critical/High', data: [12, 10, 8, 5, 2, 1], color: RED },
            { label: 'Medium/Low', data: [25, 28, 20, 15, 12, 8], color: AMBER },
          ],
        },
      },
    ],
  },
  {
    reportTypeId: 'infrastructure',
    title: 'Infrastructure Metrics',
    status: ReportSeverity.INFO,
    rules: [
      {
        ruleTypeId: 'resource-usage',
        name: 'Resource Usage per Region',
        description: 'The average load of processors and memory in each data centre.',
        severity: ReportSeverity.INFO,
        passed: true,
        value: 'Optimal',
        message: 'Every data centre has room for a peak.',
        chart: {
          type: 'bar',
          title: 'Average Utilization (%)',
          labels: ['us-east', 'us-west', 'eu-central', 'ap-south'],
          datasets: [
            { label: 'CPU Usage', data: [45, 32, 68, 55], color: BLUE },
            { label: 'Memory Usage', data: [60, 48, 75, 62], color: GREEN },
          ],
        },
      },
    ],
  },
];
