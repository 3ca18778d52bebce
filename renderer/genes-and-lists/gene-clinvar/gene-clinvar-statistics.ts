/*
 * Derives what the ClinVar section of a gene shows from the gene search it is given. The gene's
 * summary feeds the table of counts and its totals, and the loaded variants feed the histogram.
 * The values are computed signals, so they follow the search when its gene or variants change.
 * Until a gene is there the summary is an empty object, and readers need no check of their own.
 */
import { Component, computed, input } from '@angular/core';
import { EFFECT_KEYS, type VariantType } from '#shared/gene-page';
import { LoadState } from '../../frame/loading/load-state';
import { Notice } from '../../frame/widgets/notice';
import { Section } from '../../frame/widgets/section';
import type { GeneSearch } from '../gene/gene-search';
import type { ClinvarFilters } from './clinvar-filters';
import { ClinvarFrequenciesInGene } from './clinvar-frequencies-in-gene';
import { ClinvarVariantsTable } from './clinvar-variants-table';
import { frequencyBins } from './frequency-bins';
import { PathogenicityTableRow } from './pathogenicity-table-row';
import { SIGNIFICANCE_CLASSES } from './significance-classes';

/**
 * The member is the key of a row in the gene's summary, and the type is the key that clinvar_link
 * looks up. They differ for two rows, startLoss and splice, so neither can stand in for the other.
 */
const ROWS: { member: VariantType; name: string; type: string }[] = [
  { member: 'synonymous', name: 'synonymous', type: 'synonymous' },
  { member: 'missense', name: 'missense', type: 'missense' },
  { member: 'nonsense', name: 'nonsense', type: 'nonsense' },
  { member: 'startLoss', name: 'start loss', type: 'start_loss' },
  { member: 'frameshift', name: 'frameshift', type: 'frameshift' },
  { member: 'splice', name: 'splice donor/acceptor (+/-2bp)', type: 'splice_variant' },
];

/** A gene's ClinVar variants: their counts by type, their list and their frequencies. */
@Component({
  selector: 'app-gene-clinvar-statistics',
  imports: [ClinvarFrequenciesInGene, ClinvarVariantsTable, LoadState, Notice, PathogenicityTableRow, Section],
  host: { class: 'block' },
  templateUrl: './gene-clinvar-statistics.component.html',
})
export class GeneClinvarStatistics {
  readonly search = input.required<GeneSearch>();
  readonly filters = input.required<ClinvarFilters>();

  protected readonly rows = ROWS;
  protected readonly effectKeys = EFFECT_KEYS;
  protected readonly classes = SIGNIFICANCE_CLASSES;
  protected readonly symbol = computed(() => this.search().gene()?.gene.symbol);
  protected readonly summary = computed(() => this.search().gene()?.gene.clinvarGeneSummary ?? {});

  /** Of a part of ClinVar, a class that is counted nowhere is unknown, not 0. */
  protected readonly totals = computed(() =>
    SIGNIFICANCE_CLASSES.map(({ member }) => {
      // A count of 0 stays in the list and only a missing one drops out. A scoped summary with
      // just missense p 2 and lp 0 therefore totals 2 and 0, and the other three classes are
      // undefined.
      const counts = ROWS.flatMap((row) => this.summary()[row.member]?.[member] ?? []);
      return counts.length === 0 && this.summary().scope ? undefined : counts.reduce((sum, count) => sum + count, 0);
    }),
  );

  /** None while no frequency is known: all variants would stand in the first bin. */
  protected readonly clinvarFrequencyHistogramBins = computed(() => {
    const variants = this.search().clinvarVariants();
    // One known frequency is enough for the histogram, and the variants without one are then
    // counted as 0.
    return variants.some(({ alleleFrequency }) => alleleFrequency != null) ? frequencyBins(variants) : undefined;
  });
}
