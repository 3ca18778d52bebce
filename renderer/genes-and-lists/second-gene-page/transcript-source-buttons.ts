/*
 * A row of buttons that narrows transcripts to one source. The choice is a two-way model, so the
 * parent owns it and a click writes straight back to it.
 */
import { Component, model } from '@angular/core';
import type { TranscriptSource } from '../gene/transcript-source';

/**
 * The sources double as track keys, so each may stand here once.
 */
const SOURCES: { source: TranscriptSource; label: string }[] = [
  { source: 'both', label: 'All' },
  { source: 'refseq', label: 'RefSeq' },
  { source: 'ensembl', label: 'Ensembl' },
];

@Component({
  selector: 'app-transcript-source-buttons',
  host: { role: 'group', 'aria-label': 'Source', class: 'segments' },
  template: `
    @for (choice of sources; track choice.source) {
      <button type="button" [attr.aria-pressed]="choice.source === source()" (click)="source.set(choice.source)">
        {{ choice.label }}
      </button>
    }
  `,
})
export class TranscriptSourceButtons {
  readonly source = model.required<TranscriptSource>();

  protected readonly sources = SOURCES;
}
