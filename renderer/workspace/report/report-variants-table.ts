/*
 * Lays out the report's variants as one read-only table, in the order of the groups and of the
 * rows within them. The groups are flattened only to decide which optional columns appear:
 * Zygosity, VAF and De Novo each need at least one row with a value. Header and cells test the
 * same signals, which keeps them aligned. Without groups, a single row hands the `unreported` text
 * to `app-no-report-rows`.
 */
import { Component, computed, input } from '@angular/core';
import { Mark } from '../../frame/genetics/mark';
import { withSampleName } from '../overview/call-texts';
import { CarrierCalls } from './carrier-calls';
import { ClassificationBadge } from './classification-badge';
import { shortPercent } from './fraction-percent';
import { NoReportRows } from './no-report-rows';
import type { TierGroup } from './tier-groups';

/**
 * The empty row spans 8 columns, the number of fixed ones: with no groups there are no rows, so
 * none of the three optional columns can show. A new fixed column has to raise that number. The AF
 * cell shows a shortened percentage and keeps the unshortened fraction in its title. A row without
 * a tier stands under N/A and gets no colour on its tag.
 */
@Component({
  selector: 'app-report-variants-table',
  imports: [CarrierCalls, ClassificationBadge, Mark, NoReportRows],
  host: {
    // Paper does not scroll: there the long texts break anywhere, and never a number.
    class:
      'block overflow-x-auto print:overflow-visible ' +
      'print:[&_:is(td,th)]:min-w-0 print:[&_:is(td,th)]:px-1 print:[&_:is(td,th)]:text-2xs ' +
      'print:[&_:is([kind=locus],[kind=hgvs],app-carrier-calls,td:last-child)]:wrap-anywhere',
  },
  template: `
    <table class="list-table">
      <thead>
        <tr>
          <th>Gene</th>
          <th>Tier</th>
          <th>Position</th>
          <th>HGVSc</th>
          <th>HGVSp</th>
          @if (showCallsColumn()) {
            <th>Zygosity</th>
          }
          <th class="text-right">AF</th>
          @if (showVafColumn()) {
            <th class="text-right">VAF</th>
          }
          @if (showDeNovoColumn()) {
            <th>De Novo</th>
          }
          <th>Classification</th>
          <th>Comment</th>
        </tr>
      </thead>
      <tbody>
        @for (group of groups(); track group.tier) {
          @for (row of group.rows; track row.id) {
            <tr class="align-baseline *:max-w-60 *:wrap-break-word">
              <td><app-mark kind="gene" absent="" [value]="row.gene" /></td>
              <td>
                <span class="tag rounded-full" [class]="row.tier ? group.color : ''">Tier {{ group.label }}</span>
              </td>
              <td class="text-xs">
                <app-mark kind="locus" [value]="row.coordinate" />
                @if (row.isFileDeleted) {
                  <p class="text-warning">File deleted</p>
                }
                @if (row.file) {
                  <p class="text-muted">{{ row.file }}</p>
                }
              </td>
              <td><app-mark kind="hgvs" absent="" [value]="row.hgvsC" /></td>
              <td><app-mark kind="hgvs" absent="" [value]="row.hgvsP" /></td>
              @if (showCallsColumn()) {
                <td class="min-w-32"><app-carrier-calls [text]="row.calls" /></td>
              }
              <td class="text-right" [attr.title]="row.af">
                <app-mark kind="frequency" [value]="row.af" [text]="shortPercent(row.af)" />
              </td>
              @if (showVafColumn()) {
                <td class="text-right">
                  {{ row.vaf == null ? '—' : withSampleName(shortPercent(row.vaf), row.sampleName) }}
                </td>
              }
              @if (showDeNovoColumn()) {
                <td [class]="row.deNovo ? 'font-semibold text-accent' : 'text-muted'">
                  {{ row.deNovo == null ? '—' : row.deNovo ? 'Yes' : 'No' }}
                </td>
              }
              <td><app-classification-badge [classification]="row.classification" /></td>
              <td class="min-w-40 whitespace-pre-wrap" [textContent]="row.comment"></td>
            </tr>
          }
        } @empty {
          <tr>
            <td colspan="8"><app-no-report-rows [unreported]="unreported()" /></td>
          </tr>
        }
      </tbody>
    </table>
  `,
})
export class ReportVariantsTable {
  readonly groups = input.required<readonly TierGroup[]>();
  readonly unreported = input.required<string>();

  /**
   * Flattened once and shared by the three column checks below, which run again only when the
   * groups change.
   */
  private readonly rows = computed(() => this.groups().flatMap(({ rows }) => rows));
  /**
   * An empty string means that nobody has to be named, so a report with only such rows has no
   * Zygosity column.
   */
  protected readonly showCallsColumn = computed(() => this.rows().some(({ calls }) => calls));
  /**
   * Compared with null because a fraction of 0 is a value: a single row with 0 brings the column
   * in, and rows without one show a dash.
   */
  protected readonly showVafColumn = computed(() => this.rows().some(({ vaf }) => vaf != null));
  /**
   * False counts as an answer and shows as No. Only a report where no row has `deNovo` goes
   * without the column.
   */
  protected readonly showDeNovoColumn = computed(() => this.rows().some(({ deNovo }) => deNovo != null));
  /**
   * Templates reach only members of the class, so the imported functions are made fields.
   */
  protected readonly shortPercent = shortPercent;
  protected readonly withSampleName = withSampleName;
}
