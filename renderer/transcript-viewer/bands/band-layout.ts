/*
 * Decides how tall each annotation band is, where it starts and what message it carries. Each band
 * is computed from the loaded data and the track choice, and frequencies also from the width of
 * the region; the bands are then stacked in a fixed order, so a change in one moves those below
 * it. A band that is left out stays in the list with a height of 0.
 */
import { computed, inject, Injectable } from '@angular/core';
import { ColumnAxis } from '../viewer/column-axis';
import { TrackChoice } from '../viewer/track-choice';
import { AnnotationData } from './annotation-data';
import { ProteinFeatures } from './protein-features';

export const FEATURE_ROW_HEIGHT = 26;
const MOST_COLUMNS_WITH_FREQUENCIES = 10_000;

interface Band {
  name: 'clinvar' | 'frequency' | 'uniprot' | 'phylop';
  title: string;
  note?: string;
  /** With the room for the title of the band below. */
  height: number;
  /** In place of marks. */
  message: string;
}

/** The annotation bands from the top down. One that has nothing to show, or is not wanted, takes no room. */
@Injectable()
export class BandLayout {
  private readonly axis = inject(ColumnAxis);
  private readonly choice = inject(TrackChoice);
  private readonly data = inject(AnnotationData);
  private readonly features = inject(ProteinFeatures);

  readonly bands = computed(() => {
    // Heights of 136, 0, 116 and 105 give the tops 0, 136, 136 and 252: a hidden band shares its
    // top with the next one.
    let next = 0;
    return [this.clinvar(), this.frequency(), this.uniprot(), this.phylop()].map((band) => {
      const y = next;
      next += band.height;
      return { ...band, y };
    });
  });
  readonly height = computed(() => this.bands().reduce((sum, { height }) => sum + height, 0));

  private readonly clinvar = computed((): Band => {
    const { regions = [], note } = this.data.clinvar.value() ?? {};
    const isShown = this.choice.isOn('clinvar') && regions.length > 0;
    return { name: 'clinvar', title: 'Clinical Significance', note, height: isShown ? 136 : 0, message: '' };
  });

  private readonly frequency = computed((): Band => {
    const { regions = [], note } = this.data.frequencies.value() ?? {};
    const isShown = this.choice.isOn('frequency') && regions.length > 0;
    // Exactly 10,000 base pairs still pass. A wider region keeps the band at 150 pixels, so that
    // there is room for the message.
    const isTooWide = this.axis.regionBasepairWidth() > MOST_COLUMNS_WITH_FREQUENCIES;
    return {
      name: 'frequency',
      title: 'Allele Frequency',
      note,
      height: isShown ? 150 : 0,
      message: isTooWide ? 'Zoom in to see population frequences' : '',
    };
  });

  private readonly uniprot = computed((): Band => {
    const [isKnown, rows] = [this.features.isKnown(), this.features.rowCount()];
    // Three rows need 3 * 26 + 8 = 86, and 30 more make 116. No rows fall back to the least of 40
    // and make 70, the same as for a transcript without protein data.
    const height = isKnown ? Math.max(40, rows * FEATURE_ROW_HEIGHT + 8) + 30 : 70;
    return {
      name: 'uniprot',
      title: `UniProt: ${this.features.title()}`,
      height: this.choice.isOn('uniprot') && isKnown !== undefined ? height : 0,
      message: isKnown === false ? 'No protein data for this transcript' : rows === 0 ? 'No protein features' : '',
    };
  });

  private readonly phylop = computed((): Band => ({
    name: 'phylop',
    title: 'PhyloP 100-way',
    height: this.data.showScores() && !this.data.scoreProblem() ? 105 : 0,
    message: this.data.isNearEnoughForScores() ? '' : 'Zoom in to see PhyloP 100-way track',
  }));
}
