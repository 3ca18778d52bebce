/*
 * Lists a gene's transcripts in a table that can be filtered by source and unfolded. The parent
 * gives the transcripts in their final order, and a shared view object holds the chosen source and
 * the folding and works out which rows are visible. The source buttons write into that view, and
 * the table and the footer read from it.
 */
import { Component, input } from '@angular/core';
import type { GeneTranscript } from '#shared/gene-page';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { Section } from '../../frame/widgets/section';
import { transcriptAddress } from '../gene/gene-addresses';
import { reservations } from '../gene/transcript-source';
import { transcriptView } from '../gene/transcript-view';
import { TranscriptSourceButtons } from './transcript-source-buttons';

/**
 * The heading counts the transcripts that came in, not the visible rows, so the number stays the
 * same under a filter. Rows are tracked by id, which must therefore be unique. The footer goes
 * away when the view has no text for its button.
 */
@Component({
  selector: 'app-transcripts-panel',
  imports: [ExternalLinkComponent, Section, TranscriptSourceButtons],
  host: { class: 'block' },
  template: `
    <app-section flush [heading]="'Transcripts (' + transcripts().length + ')'" [subtitle]="subtitle()">
      <app-transcript-source-buttons actions [(source)]="view.source" />
      <div class="max-h-96 overflow-auto">
        <table class="list-table dense">
          <thead class="sticky top-0">
            <tr>
              <th scope="col">Transcript ID</th>
              <th scope="col">MANE Select</th>
              <th scope="col">Protein ID</th>
              <th scope="col" class="text-right">Coding Exons</th>
            </tr>
          </thead>
          <tbody class="whitespace-nowrap">
            @for (transcript of view.visible(); track transcript.id) {
              <tr>
                <td class="font-mono text-xs">
                  <app-external-link [href]="transcriptAddress(transcript.id)">{{ transcript.id }}</app-external-link>
                </td>
                <td [class]="transcript.maneSelect ? 'font-medium text-success' : 'text-faint'">
                  {{ transcript.maneSelect ? '✓ MANE Select' : '—' }}
                </td>
                <td class="font-mono text-xs" [class.text-faint]="!transcript.proteinId">
                  {{ transcript.proteinId || '-' }}
                </td>
                <td class="text-right">{{ transcript.numCodingExons }}</td>
              </tr>
            }
          </tbody>
        </table>
      </div>
      @if (view.toggleText(); as text) {
        <footer>
          <button type="button" class="btn btn-sm" (click)="view.showAll.set(!view.showAll())">{{ text }}</button>
        </footer>
      }
    </app-section>
  `,
})
export class TranscriptsPanel {
  /** In the order in which they are shown. */
  readonly transcripts = input.required<readonly GeneTranscript[]>();

  /**
   * A template sees members of its class and not the imports of the module, so the function needs
   * a field.
   */
  protected readonly transcriptAddress = transcriptAddress;
  /**
   * Gets the input signal itself, so the view can follow the next gene's list. The input must be
   * declared above, since fields are set up in order. Reading its value here would fail, as a
   * required input has none yet.
   */
  protected readonly view = transcriptView(this.transcripts);
  /**
   * An empty list is explained here, because the table would otherwise show just its header.
   */
  protected readonly subtitle = () =>
    this.transcripts().length > 0 ? reservations(this.transcripts()) : 'No transcripts of this gene are installed.';
}
