import { DecimalPipe } from '@angular/common';
import { Component, input } from '@angular/core';
import { formatAf, getAcColorClasses, getAfCellClasses, type PopulationFrequencyEntry } from './population-frequencies';

/**
 * The figures of a database, of its male samples or of one population. Its content is the name, and for a database
 * a button that takes the last column. On a narrow window, name and frequency stand above the counts.
 */
@Component({
  selector: 'app-frequency-line',
  imports: [DecimalPipe],
  host: {
    class:
      'grid grid-cols-[minmax(0,1fr)_auto] items-center gap-x-3 gap-y-0.5 px-4 py-2 md:grid-cols-[minmax(0,2fr)_repeat(3,minmax(0,1fr))_3rem]',
  },
  template: `
    <div class="flex min-w-0 items-center gap-1" [class]="indents[of()]"><ng-content /></div>
    <span
      class="min-w-18 justify-self-end rounded-selector px-1.5 text-center font-medium md:justify-self-center"
      [class]="getAfCellClasses(entry().af)"
      >{{ formatAf(entry().af) }}</span
    >
    <span class="md:pl-0 md:text-center" [class]="indents[of()]" [class.max-md:text-xs]="of() === 'population'">
      <span class="text-muted md:hidden">AC/AN: </span
      ><span [class]="getAcColorClasses(entry().ac)">{{ entry().ac | number }}</span> / {{ entry().an | number }}
    </span>
    @if (of() !== 'male') {
      <span
        class="md:text-center"
        [class]="of() === 'population' ? 'text-muted max-md:text-right max-md:text-xs' : 'max-md:col-start-1'"
      >
        <span class="text-muted md:hidden">Hom: </span>{{ entry().homozygotes | number }}
      </span>
    }
    <ng-content select="button[appToggle]" />
  `,
})
export class FrequencyLine {
  readonly entry = input.required<PopulationFrequencyEntry>();
  readonly of = input.required<'database' | 'male' | 'population'>();

  protected readonly indents = { database: '', male: 'pl-4', population: 'pl-8' };
  protected readonly formatAf = formatAf;
  protected readonly getAfCellClasses = getAfCellClasses;
  protected readonly getAcColorClasses = getAcColorClasses;
}
