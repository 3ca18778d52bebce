import { Component, computed, input, output, signal } from '@angular/core';
import { Mark } from '../../frame/genetics/mark';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { HelpIconComponent } from '../../frame/widgets/help-icon';
import { transcriptAddress } from '../../genes-and-lists/gene/gene-addresses';
import type { VariantTranscriptRow } from './transcript-rows';

const GRAVE_EFFECTS = [
  'missense_variant',
  'frameshift_variant',
  'stop_gained',
  'splice_acceptor_variant',
  'splice_donor_variant',
];

@Component({
  selector: 'app-variant-transcripts-table',
  imports: [ExternalLinkComponent, HelpIconComponent, Mark],
  // Without this, a title that is given as an attribute would also be the table's tooltip.
  host: { class: '@container block', '[attr.title]': 'null' },
  templateUrl: './variant-transcripts-table.component.html',
})
export class VariantTranscriptsTableComponent {
  readonly title = input.required<string>();
  readonly variants = input.required<readonly VariantTranscriptRow[]>();
  readonly selectedTranscriptId = input('');
  readonly initialShowCount = input(3);
  readonly transcriptSelected = output<string>();

  protected readonly transcriptAddress = transcriptAddress;
  protected readonly showsAll = signal(false);
  /** The selected one always: among hundreds, no button would seem to be on. */
  protected readonly shownRows = computed(() =>
    this.variants().filter(
      ({ id }, index) => this.showsAll() || index < this.initialShowCount() || id === this.selectedTranscriptId(),
    ),
  );

  /** The button is on only once the choice has come back as `selectedTranscriptId`. */
  protected choose(click: Event, id: string): void {
    click.preventDefault();
    if (id !== this.selectedTranscriptId()) this.transcriptSelected.emit(id);
  }

  protected colorOf(effect: string): string {
    if (GRAVE_EFFECTS.includes(effect)) return 'text-pathogenic';
    return effect === 'synonymous_variant' ? 'text-benign' : 'text-muted';
  }
}
