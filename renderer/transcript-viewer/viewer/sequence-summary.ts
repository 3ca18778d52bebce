/*
 * Shows a panel for each sequence version, with texts to copy and the coding and protein lengths,
 * all taken from the stats of the current view model. That model is a signal, so an edit refreshes
 * the panels and the sentence below them. When mutations are not allowed, both the variant panel
 * and the sentence are left out.
 */
import { Component, computed, inject } from '@angular/core';
import { CopyTexts } from './copy-texts';
import { TranscriptView } from './transcript-view';

/** Both versions as texts to copy, and in a sentence what their proteins differ in. */
@Component({
  selector: 'app-sequence-summary',
  imports: [CopyTexts],
  host: { class: 'flex flex-col gap-2 text-xs' },
  template: `
    <div class="grid gap-2 @2xl:auto-cols-fr @2xl:grid-flow-col">
      @for (version of versions(); track version.title) {
        <section class="panel flex flex-wrap items-center gap-x-4 gap-y-2 px-3 py-2" [attr.aria-label]="version.title">
          <h3 class="text-section">{{ version.title }}</h3>
          <app-copy-texts [texts]="version.texts" />
          <span class="text-muted">
            Coding <b class="text-base-content">{{ version.codingBases.toLocaleString() }}</b> bp
          </span>
          <span class="text-muted">
            Protein <b class="text-base-content">{{ version.residues.toLocaleString() }}</b> aa
          </span>
        </section>
      }
    </div>
    @if (view.allowMutations()) {
      <p role="status" class="text-center text-section">{{ view.model().stats.aaChangeDescription }}</p>
    }
  `,
})
export class SequenceSummary {
  protected readonly view = inject(TranscriptView);

  protected readonly versions = computed(() => {
    const { refCDS, varCDS, sequences } = this.view.model().stats;
    const textsOf = ({ genomic, cds, aa }: typeof sequences.ref) => [
      { label: 'Copy DNA', text: genomic },
      { label: 'Copy CDS', text: cds },
      { label: 'Copy AA', text: aa },
    ];
    // The texts go out unchanged and only the count drops the stop: an aa text of "MKT*" is copied
    // with four characters and counted as 3 residues.
    const summary = (title: string, codingBases: number, texts: typeof sequences.ref) => ({
      title,
      codingBases,
      // The stop belongs to the text, but is no residue: p53 has 393.
      residues: texts.aa.replace('*', '').length,
      texts: textsOf(texts),
    });
    // The template tracks the panels by title, so the titles must differ.
    return [
      summary('Reference Sequence', refCDS, sequences.ref),
      ...(this.view.allowMutations() ? [summary('Variant Sequence', varCDS, sequences.var)] : []),
    ];
  });
}
