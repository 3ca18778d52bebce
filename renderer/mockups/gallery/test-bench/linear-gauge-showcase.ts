/*
 * Draws three sample gauges from one list and lets a slider under each move its value. Dragging
 * calls updateValue, which puts a changed copy of that gauge into the signal, and the template
 * redraws from there. The loop tracks gauges by id, so the slider in hand survives the replacement
 * of its object. The template sets min, max and step before value, because a range input fits its
 * value to the limits in force at that moment.
 */
import { DecimalPipe } from '@angular/common';
import { Component, signal } from '@angular/core';
import type { LinearGaugeConfig } from '#shared/qc-report';
import { LinearGaugeComponent } from '../../../sample-page/qc/linear-gauge';
import { OwnPalette } from '../../parts/own-palette';
import { ownTheme } from '../../parts/own-theme';

/**
 * Each slider step is a hundredth of the range: 1 for the progress, 1.4 for the temperature and
 * 0.1 for the score. The segments need not cover the whole range, as the score leaves 3.5 to 6.5
 * without one. Ids must differ, since both the loop and updateValue find a gauge by them.
 */
const GAUGES: readonly Required<LinearGaugeConfig>[] = [
  {
    id: 'project-progress',
    title: 'Project Progress',
    value: 45,
    min: 0,
    max: 100,
    unit: '%',
    segments: [{ start: 0, end: 100, color: 'primary' }],
    markers: [{ value: 0 }, { value: 100 }],
  },
  {
    id: 'engine-temp',
    title: 'Engine Temperature',
    value: 72,
    min: -20,
    max: 120,
    unit: '°C',
    segments: [
      { start: -20, end: 0, color: 'neutral' },
      { start: 0, end: 80, color: 'success' },
      { start: 80, end: 100, color: 'warning' },
      { start: 100, end: 120, color: 'danger' },
    ],
    markers: [{ value: -20 }, { value: 0 }, { value: 80 }, { value: 100 }, { value: 120 }],
  },
  {
    id: 'credit-risk',
    title: 'Credit Risk Score',
    value: 2.4,
    min: 0,
    max: 10,
    unit: '',
    segments: [
      { start: 0, end: 3.5, color: 'success' },
      { start: 6.5, end: 10, color: 'danger' },
    ],
    markers: [
      { value: 0, label: 'Safe' },
      { value: 3.5, label: 'Limit' },
      { value: 6.5, label: 'High' },
      { value: 10, label: 'Max' },
    ],
  },
];

/** The gauge of the QC report in three settings, each with a slider that moves its value. */
@Component({
  selector: 'app-linear-gauge-showcase',
  imports: [DecimalPipe, LinearGaugeComponent, OwnPalette],
  template: `
    <div class="rounded-box border p-4" [class.dark]="theme.isDark()" [appOwnPalette]="theme.palette()">
      <header class="mb-4 flex items-center gap-4">
        <div class="min-w-0 grow">
          <h2 class="text-title">Linear Gauges</h2>
          <p class="text-muted">Enhanced Visibility Layout</p>
        </div>
        <button type="button" class="btn btn-sm" (click)="theme.toggle()">
          {{ theme.isDark() ? '☀️ Light' : '🌙 Dark' }}
        </button>
      </header>
      <div class="grid gap-4 lg:grid-cols-3">
        @for (gauge of gauges(); track gauge.id) {
          <section class="panel min-w-0 p-4">
            <header class="mb-3 flex items-center justify-between gap-2">
              <h3 class="text-section">{{ gauge.title }}</h3>
              <span class="tag text-muted">{{ gauge.min }} - {{ gauge.max }} {{ gauge.unit }}</span>
            </header>
            <app-linear-gauge [config]="gauge" />
            <div class="mt-3 flex items-center gap-3">
              <input
                #slider
                type="range"
                class="range grow range-primary range-xs"
                [attr.aria-label]="gauge.title"
                [min]="gauge.min"
                [max]="gauge.max"
                [step]="(gauge.max - gauge.min) / 100"
                [value]="gauge.value"
                (input)="updateValue(gauge.id, slider.valueAsNumber)"
              />
              <output class="w-10 text-right">{{ gauge.value | number: '1.0-1' }}</output>
            </div>
          </section>
        }
      </div>
    </div>
  `,
})
export class LinearGaugeShowcaseComponent {
  protected readonly theme = ownTheme();
  /**
   * Starts from the shared constant, which stays as written because updates build new arrays and
   * objects.
   */
  protected readonly gauges = signal(GAUGES);

  protected updateValue(id: string, value: number): void {
    this.gauges.update((gauges) =>
      gauges.map((gauge) => {
        // The other gauges keep their identity, so only the moved one reaches its component as a
        // new config.
        if (gauge.id !== id) return gauge;
        // The first one is a progress bar: it fills up to its value.
        const segments = id === 'project-progress' ? [{ start: 0, end: value, color: 'primary' }] : gauge.segments;
        // At 60 the progress gauge gets a segment from 0 to 60, while the temperature keeps its
        // four zones at any value.
        return { ...gauge, value, segments };
      }),
    );
  }
}
