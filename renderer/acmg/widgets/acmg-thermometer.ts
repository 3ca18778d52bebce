/*
 * Feeds a read-only score bar: the fixed zones, ticks and labels come from point-scale, and only
 * the pin and the margins follow the inputs. A new score moves the pin through pinOf.
 */
import { Component, computed, input } from '@angular/core';
import { BAR_ZONES, BOUNDARY_TICKS, LABEL_SLOTS, MINOR_TICKS, pinOf, VUS_TICKS, zoneWidthPct } from './point-scale';

@Component({
  selector: 'app-acmg-thermometer',
  // The margins are the room of a pin at either end.
  host: {
    class: 'block select-none',
    role: 'group',
    'aria-label': 'ACMG classification score widget',
    '[class]': 'isDetailed() ? "px-10" : "px-5"',
  },
  templateUrl: './acmg-thermometer.component.html',
})
export class AcmgThermometerComponent {
  /** The total of points. */
  readonly score = input(0);
  readonly mode = input<'detailed' | 'compact' | 'ultra' | 'ultra+'>('detailed');

  protected readonly zones = BAR_ZONES;
  protected readonly zoneWidthPct = zoneWidthPct;
  protected readonly ticks = { minor: MINOR_TICKS, vus: VUS_TICKS, boundary: BOUNDARY_TICKS };
  protected readonly labelSlots = LABEL_SLOTS;

  protected readonly isDetailed = computed(() => this.mode() === 'detailed');
  /**
   * A score of 8 puts the pin at 18 / 24 = 75 % of the bar; one beyond the scale stays at its end.
   */
  protected readonly pin = computed(() => pinOf(this.score()));
}
