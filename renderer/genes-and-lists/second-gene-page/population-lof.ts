/*
 * Shows a table of loss-of-function frequencies, one row per population, with a p-value and a
 * verdict in words. The rows are computed from gnomAD's flat record by building its field names
 * from a short population key. The care lies in keeping zero apart from unknown, in the figures as
 * well as in the status.
 */
import { Component, computed, input } from '@angular/core';
import type { GnomadConstraint, GnomadPopulation } from '#shared/gene-page';
import { Section } from '../../frame/widgets/section';
import { formatSignificant } from '../gene/gene-figures';

/**
 * The second item completes the field names: "afr" reads classic_caf_afr and p_afr. The order here
 * is the order of the rows.
 */
const POPULATIONS: [string, GnomadPopulation][] = [
  ['African', 'afr'],
  ['Latino/Admixed American', 'amr'],
  ['Ashkenazi Jewish', 'asj'],
  ['East Asian', 'eas'],
  ['Finnish', 'fin'],
  ['European (Non-Finnish)', 'nfe'],
  ['South Asian', 'sas'],
  ['Other', 'oth'],
];

/**
 * The limit itself counts as notable: 0.001 is notable, 0.0005 is rare.
 */
const NOTABLE_FREQUENCY = 0.001;

/** A frequency that is not known has none: "absent" would say that no such variant was ever seen. */
function statusOf(frequency: number | undefined) {
  if (frequency == null) return undefined;
  // Zero has to be caught before the comparison below, which would call it rare.
  if (frequency === 0) return { text: 'absent', colour: 'text-muted' };
  return frequency >= NOTABLE_FREQUENCY
    ? { text: 'notable', colour: 'text-warning' }
    : { text: 'rare', colour: 'text-primary' };
}

/** How common the gene's loss-of-function variants are, taken together. */
@Component({
  selector: 'app-population-lof',
  imports: [Section],
  host: { class: 'block' },
  template: `
    <app-section heading="Population LoF Freq" flush>
      @if (!isKnown()) {
        <p class="px-3 py-2 text-muted">
          gnomAD 2.1 has no such frequencies for this gene. Its variants may still be common.
        </p>
      }
      <table class="list-table dense">
        <thead>
          <tr>
            <th scope="col">Population</th>
            <th scope="col" class="text-right">CAF</th>
            <th scope="col" class="text-right">p-value</th>
            <th scope="col">Status</th>
          </tr>
        </thead>
        <tbody>
          @for (row of rows(); track row.name) {
            <tr>
              <th scope="row" class="font-normal">{{ row.name }}</th>
              <td class="text-right whitespace-nowrap">{{ row.frequency || '—' }}</td>
              <td class="text-right whitespace-nowrap">{{ row.p || '—' }}</td>
              <td>
                @if (row.status) {
                  <span class="tag" [class]="row.status.colour">{{ row.status.text }}</span>
                }
              </td>
            </tr>
          }
        </tbody>
      </table>
    </app-section>
  `,
})
export class PopulationLof {
  readonly data = input.required<GnomadConstraint>();

  /**
   * An "absent" status is an object and so counts as known. The note above the table appears only
   * when no population has a frequency, not when they are all 0.
   */
  protected readonly isKnown = computed(() => this.rows().some(({ status }) => status));
  /**
   * The rows are there even without data, with a dash in each cell that has no figure.
   */
  protected readonly rows = computed(() =>
    POPULATIONS.map(([name, key]) => {
      const frequency = this.data()[`classic_caf_${key}`];
      // The frequency is text because the template puts a dash in place of anything falsy: the
      // string "0" is kept, where the number 0 would be lost.
      return {
        name,
        frequency: frequency === 0 ? '0' : formatSignificant(frequency, 2),
        p: formatSignificant(this.data()[`p_${key}`], 2),
        status: statusOf(frequency),
      };
    }),
  );
}
