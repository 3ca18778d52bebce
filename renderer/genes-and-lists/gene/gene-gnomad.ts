/*
 * Shows gnomAD's constraint figures for a gene as a series of tables. tablesOf lays out the
 * transcript, the loss-of-function and the constraint figures, and populationsOf adds a table by
 * population when it is asked for and there are such data. Both return plain Figures for
 * FigureTable, so the order of cells is what ties a value to its column. Without data a notice
 * stands in their place, with the same source.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';
import type { GnomadConstraint, GnomadPopulation } from '#shared/gene-page';
import { Section } from '../../frame/widgets/section';
import { CitedSource } from './cited-source';
import { type Figures, FigureTable } from './figure-table';
import { formatSignificant as rounded } from './gene-figures';
import { MissingSection } from './missing-section';

/**
 * The key completes the names of the classic_caf_ and p_ fields; an entry without one keeps its
 * row, with empty cells.
 */
const POPULATIONS: [string, GnomadPopulation?][] = [
  ['African & African-American', 'afr'],
  ['Latino/Admixed American', 'amr'],
  ['Ashkenazi Jewish', 'asj'],
  ['East Asian', 'eas'],
  ['Finnish', 'fin'],
  ['European (Non-Finnish)', 'nfe'],
  ['Middle Eastern'],
  ['South Asian', 'sas'],
  ['Other', 'oth'],
];

function tablesOf(symbol: string, data: GnomadConstraint): Figures[] {
  // Builds a row from the kind in the field names: 'mis' reads mis_z, obs_mis, exp_mis and so on.
  // The order must match the columns of the last table below.
  const constraint = (title: string, kind: 'mis' | 'syn' | 'lof') => [
    title,
    rounded(data[`${kind}_z`]),
    data[`obs_${kind}`],
    rounded(data[`exp_${kind}`]),
    rounded(data[`oe_${kind}`]),
    rounded(data[`mu_${kind}`]),
    data[`possible_${kind}`],
  ];
  // The first two have a single row, so their first cell is plain data; the third has row titles
  // and therefore an empty first column title.
  return [
    {
      columns: ['Gene', 'Type', 'Bio Type', 'Transcript', 'Coding Exons', 'Length'],
      rows: [[symbol, data.gene_type, data.transcript_type, data.transcript, data.num_coding_exons, data.gene_length]],
    },
    {
      columns: [
        'pLI Probability\nLOF Intolerant',
        'pRec Probability\nLOF Recessive',
        'Individuals with\nno LOFs',
        'Individuals with\nHomozygous LOFs',
        'Individuals with\nHeterozygous LOFs',
        'Defined',
        'p',
      ],
      rows: [
        [
          rounded(data.pli),
          rounded(data.prec),
          data.no_lofs,
          data.obs_hom_lof,
          data.obs_het_lof,
          data.defined,
          rounded(data.p),
        ],
      ],
    },
    {
      columns: [
        '',
        'Z-Score',
        'Observed',
        'Expected',
        'Observed/Expected',
        'Mutation Rate',
        'Total Possible in Transcript',
      ],
      rows: [
        constraint('Missense', 'mis'),
        [
          'Missense in Polyphen',
          '',
          data.obs_mis_pphen,
          data.exp_mis_pphen,
          data.oe_mis_pphen,
          '',
          data.possible_mis_pphen,
        ],
        constraint('Synonymous', 'syn'),
        constraint('Loss of Function', 'lof'),
      ],
    },
  ];
}

function populationsOf(data: GnomadConstraint): Figures {
  return {
    heading: 'LoF frequencies by population',
    columns: ['Ethnicity', 'Sum of pLOFs', 'p'],
    rows: POPULATIONS.map(([name, key]) => [
      name,
      key && rounded(data[`classic_caf_${key}`]),
      key && rounded(data[`p_${key}`]),
    ]),
  };
}

@Component({
  selector: 'app-gene-gnomad',
  imports: [CitedSource, FigureTable, MissingSection, Section],
  host: { class: 'block' },
  template: `
    @if (data()) {
      <app-section heading="GnomAD">
        <app-cited-source actions name="gnomAD" [href]="source()" />
        @for (table of tables(); track $index) {
          <app-figure-table class="not-first:mt-4" [of]="table" />
        }
      </app-section>
    } @else {
      <app-missing-section heading="GnomAD">
        gnomAD 2.1 has no constraint data on this gene. <app-cited-source name="gnomAD" [href]="source()" />
      </app-missing-section>
    }
  `,
})
export class GeneGnomad {
  readonly symbol = input.required<string>();
  readonly source = input.required<string>();
  readonly data = input<GnomadConstraint>();
  /**
   * Present as a bare attribute it counts as true.
   */
  readonly withPopulations = input(false, { transform: booleanAttribute });

  protected readonly tables = computed(() => {
    const data = this.data();
    if (!data) return [];
    // Compared with undefined, so a frequency of 0 still counts as data.
    const hasPopulations = POPULATIONS.some(([, key]) => key && data[`classic_caf_${key}`] !== undefined);
    // concat takes one table or an empty list alike, and the empty list adds nothing.
    return tablesOf(this.symbol(), data).concat(this.withPopulations() && hasPopulations ? populationsOf(data) : []);
  });
}
