import { Component, computed, input } from '@angular/core';
import type { GeneTranscript } from '#shared/gene-page';
import { environment } from '../../frame/boot/environment';
import { transcriptOrigin } from '../../frame/genetics/transcript-origin';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { Section } from '../../frame/widgets/section';
import { lacksMane } from '../gene/transcript-source';
import { transcriptView } from '../gene/transcript-view';
import { TranscriptSourceButtons } from './transcript-source-buttons';

function addressOf(id: string): string | undefined {
  const { source, hasOutsideLink } = transcriptOrigin(id);
  if (!hasOutsideLink) return undefined;
  const { ensembl, ncbi } = environment.outsideResources;
  return (source === 'Ensembl' ? `${ensembl}/id/` : `${ncbi}/refseq/?term=`) + encodeURIComponent(id);
}

@Component({
  selector: 'app-transcripts-panel',
  imports: [ExternalLinkComponent, Section, TranscriptSourceButtons],
  host: { class: 'block' },
  template: `
    <app-section flush [heading]="'Transcripts (' + transcripts().length + ')'" [subtitle]="caveat()">
      <app-transcript-source-buttons actions [(source)]="view.source" />
      <table class="list-table dense">
        <thead>
          <tr>
            <th scope="col">Transcript ID</th>
            <th scope="col" [hidden]="lacksMane()">MANE Select</th>
            <th scope="col" [hidden]="lacksMane()">Protein ID</th>
            <th scope="col" class="text-right">Coding Exons</th>
          </tr>
        </thead>
        <tbody class="whitespace-nowrap">
          @for (transcript of view.visible(); track transcript.id) {
            <tr>
              <td class="font-mono text-xs">
                @if (addressOf(transcript.id); as href) {
                  <app-external-link [href]="href">{{ transcript.id }}</app-external-link>
                } @else {
                  {{ transcript.id }}
                }
              </td>
              <td [hidden]="lacksMane()" [class]="transcript.maneSelect ? 'font-medium text-success' : 'text-faint'">
                {{ transcript.maneSelect ? '✓ MANE Select' : '—' }}
              </td>
              <td class="font-mono text-xs" [hidden]="lacksMane()" [class.text-faint]="!transcript.proteinId">
                {{ transcript.proteinId || '-' }}
              </td>
              <td class="text-right">{{ transcript.numCodingExons }}</td>
            </tr>
          }
        </tbody>
      </table>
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

  protected readonly addressOf = addressOf;
  protected readonly view = transcriptView(this.transcripts);
  protected readonly lacksMane = computed(() => lacksMane(this.transcripts()));
  protected readonly caveat = computed(() => {
    if (this.transcripts().length === 0) return 'No transcripts of this gene are installed.';
    return this.lacksMane()
      ? 'RefSeq transcripts, protein IDs and MANE marks are not part of this installation.'
      : undefined;
  });
}
