/*
 * Prepares one assay result for the card's template. The calibrations are split into two groups by
 * whether they name an ACMG criterion, and small helpers turn urns, allele ids, strengths and
 * criteria into addresses, labels and colour classes. Everything derives from the single assay
 * input.
 */
import { Component, computed, input } from '@angular/core';
import type { MavedbAssayResult } from '#shared/variant-record';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { HelpIconComponent } from '../../frame/widgets/help-icon';
import { outside } from '../links/outside-address';
import { MavedbScoreDistributionChartComponent } from './score-distribution-chart';

/** What one assay measured, and how far that counts as evidence. */
@Component({
  selector: 'app-assay-card',
  imports: [ExternalLinkComponent, HelpIconComponent, MavedbScoreDistributionChartComponent],
  host: { class: 'panel block space-y-1 p-3' },
  templateUrl: './assay-card.component.html',
})
export class AssayCard {
  readonly assay = input.required<MavedbAssayResult>();

  /**
   * Undefined when the assay has no calibrations at all, and an empty list when none of them names
   * a criterion.
   */
  protected readonly acmgCalibrations = computed(() => this.assay().calibrations?.filter(({ criterion }) => criterion));
  /**
   * The complement of the list above: a calibration with a missing or empty criterion lands here,
   * so each one is in exactly one group.
   */
  protected readonly functionalClassCalibrations = computed(() =>
    this.assay().calibrations?.filter(({ criterion }) => !criterion),
  );

  /** MaveDB's addresses hold the colons of a URN as they are. */
  protected readonly scoreSetUrl = (urn: string) => outside('maveDb')`/score-sets/${urn}`.replaceAll('%3A', ':');
  protected readonly variantUrl = (alleleId: string) => outside('maveDb')`/variant/${alleleId}`;
  /**
   * VERY_STRONG becomes "very strong". Without a strength the result is undefined.
   */
  protected readonly strengthLabel = (strength?: string) => strength?.replace('_', ' ').toLowerCase();

  /**
   * Goes by the prefix, so PS3 gets the pathogenic colour and BS3 the benign one. Any other
   * criterion, or none, is muted.
   */
  protected criterionBadgeClass(criterion = ''): string {
    if (criterion.startsWith('PS')) return 'text-pathogenic';
    return criterion.startsWith('BS') ? 'text-benign' : 'text-muted';
  }
}
