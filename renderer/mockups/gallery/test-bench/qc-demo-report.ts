/*
 * Supplies one fixed quality report whose rules between them use different ways to carry a result:
 * a plain value, details, a gauge, a table or a chart. It mixes passed and failed rules and the
 * severities INFO, WARNING and ERROR, so a screen fed with it meets each of them. The rules are
 * written without names, and the report adds these at the end.
 */
import type { QcReport, QcRule } from '#shared/qc-report';

/**
 * In text order, so 10 comes first and 2 stands between 19 and 20. Chromosome 1 is left out
 * because the rule below reports it as the one present, which leaves 24 missing. The same array
 * feeds the message and the details, so the two agree.
 */
const CHROMOSOMES = '10 11 12 13 14 15 16 17 18 19 2 20 21 22 3 4 5 6 7 8 9 M X Y'.split(' ');

/** Every form in which a rule can carry data. */
const RULES: readonly QcRule[] = [
  {
    ruleTypeId: 'chromosome_presence',
    description: 'Check if all expected chromosomes are present',
    severity: 'WARNING',
    passed: false,
    message: `Missing chromosomes: ${CHROMOSOMES.join(', ')}; Present chromosomes: 1`,
    details: { missing_chromosomes: CHROMOSOMES },
  },
  {
    ruleTypeId: 'required_columns_nonempty',
    description: 'Required columns should exist and contain data',
    severity: 'ERROR',
    passed: false,
    message: 'Missing columns: absent',
    details: { missing_columns: ['absent'], empty_columns: [] },
  },
  {
    ruleTypeId: 'mean_coverage',
    description: 'Check if mean sequencing coverage meets the threshold (20x)',
    severity: 'INFO',
    passed: true,
    message: 'Mean coverage is 35.8x, which is above the 20x threshold.',
    value: '35.8x',
  },
  {
    ruleTypeId: 'coverage_uniformity',
    description: 'Measures the uniformity of sequencing coverage across the genome',
    severity: 'INFO',
    passed: true,
    message: 'Coverage uniformity is 87.5%, which indicates good consistency across the genome.',
    details: { uniformity_score: 87.5, target_threshold: 80 },
    gauge: {
      id: 'coverage-uniformity-gauge',
      title: 'Coverage Uniformity',
      value: 87.5,
      min: 0,
      max: 100,
      unit: '%',
      segments: [
        { start: 0, end: 60, color: 'danger' },
        { start: 60, end: 80, color: 'warning' },
        { start: 80, end: 100, color: 'success' },
      ],
      markers: [
        { value: 0, label: '0%' },
        { value: 60, label: 'Poor' },
        { value: 80, label: 'Good' },
        { value: 100, label: '100%' },
      ],
    },
  },
  {
    ruleTypeId: 'affected_columns',
    description: 'Columns exceeding the allowed null fraction',
    severity: 'WARNING',
    passed: false,
    message: 'Found 2 columns exceeding the allowed null fraction.',
    table: {
      title: 'Columns exceeding the allowed null fraction',
      columns: [
        { key: 'column', label: 'Column' },
        { key: 'nullFraction', label: 'Null %', align: 'right' },
      ],
      data: [
        { column: 'score_primateai', nullFraction: 0.42 },
        { column: 'RefSeq_functional_consequence_dbsc', nullFraction: 1 },
      ],
    },
  },
  {
    ruleTypeId: 'family_size_distribution',
    description: 'UMI family-size distribution',
    severity: 'INFO',
    passed: true,
    message: 'Family size distribution within expected range.',
    chart: {
      type: 'bar',
      title: 'UMI Family Size Distribution',
      labels: ['1', '2', '3', '4', '5+'],
      datasets: [{ label: 'Families', data: [1500, 3200, 2100, 900, 400] }],
    },
  },
  {
    ruleTypeId: 'file_format_check',
    description: 'Ensure file is in the correct format',
    severity: 'INFO',
    passed: true,
    message: 'File format successfully verified.',
    details: { format: 'VCF v4.2' },
  },
];

/**
 * Every rule gets its ruleTypeId as name, for instance mean_coverage. The copies are shallow, so
 * details, gauges, tables and charts are still the objects in RULES. The status is written by
 * hand, not derived: it matches the failed ERROR rule and has to be kept in step with the rules.
 */
export const QC_DEMO_REPORTS: readonly QcReport[] = [
  {
    reportTypeId: 'demo_validation',
    title: 'Demo Validation Report',
    status: 'ERROR',
    rules: RULES.map((rule) => ({ ...rule, name: rule.ruleTypeId })),
  },
];
