import { signal } from '@angular/core';
import { fileNameFromLocation } from '../../notebook/layout/artifact-item';

export interface ComparedSample {
  publicId: string;
  name: string;
  project?: string;
  /** Among the sample's result files. */
  fileLocation: string;
  color: string;
}

export type AddedSample = Omit<ComparedSample, 'color'>;

/** A viewer starts with one sample when it is given both the sample and its file, and else with none. */
export function initialSample(publicId: string | null, fileLocation: string | null): AddedSample[] {
  return publicId && fileLocation ? [{ publicId, fileLocation, name: fileNameFromLocation(fileLocation) }] : [];
}

/** The samples of one viewer, and which of them the user points at. */
export class ComparedSamples {
  private readonly palette: readonly string[];
  private readonly samples = signal<readonly ComparedSample[]>([]);

  readonly all = this.samples.asReadonly();
  readonly hoveredId = signal<string | null>(null);
  readonly selectedId = signal<string | null>(null);

  /** The palette names the theme's series colours. */
  constructor(palette: readonly string[]) {
    this.palette = palette;
  }

  /** Appends those that are not there yet, and answers them. */
  add(chosen: readonly AddedSample[]): ComparedSample[] {
    const samples = [...this.all()];
    for (const sample of chosen) {
      if (samples.some(({ publicId }) => publicId === sample.publicId)) continue;
      samples.push({ ...sample, color: `var(--color-series-${this.palette[samples.length % this.palette.length]})` });
    }
    const added = samples.slice(this.all().length);
    this.samples.set(samples);
    return added;
  }

  remove(publicId: string): void {
    this.samples.update((samples) => samples.filter((sample) => sample.publicId !== publicId));
    for (const id of [this.hoveredId, this.selectedId]) if (id() === publicId) id.set(null);
  }

  rename(publicId: string, name: string): void {
    this.samples.update((samples) => samples.map((one) => (one.publicId === publicId ? { ...one, name } : one)));
  }

  toggle(publicId: string): void {
    this.selectedId.update((selected) => (selected === publicId ? null : publicId));
  }
}
