/*
 * Lists a sample's documents with their size and date, and adds an IGV link to those of a suitable
 * type. The route's sample id triggers the fetch, the shared page state holds the answer, and a
 * computed list adds the link to each file for the table.
 */
import { Component, computed, inject, input } from '@angular/core';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { LoadState } from '../../frame/loading/load-state';
import { Section } from '../../frame/widgets/section';
import { igvCommandAddress } from '../../notebook/tracks/external-igv-service';
import { followSampleId } from '../follow-sample-id';
import { PageSampleState } from '../page-sample-state';

/**
 * Compared exactly, so an extension in capitals gets no link.
 */
const IGV_EXTENSIONS = ['bam', 'vcf', 'bed'];

@Component({
  selector: 'app-documents',
  imports: [AppDatePipe, LoadState, Section],
  styleUrl: './type-tints.css',
  template: `
    <app-section flush heading="Documents">
      @if (documents(); as rows) {
        <table class="list-table">
          <tbody>
            @for (row of rows; track row.link) {
              <tr [class]="'type-' + row.extension">
                <td class="w-full min-w-44 wrap-anywhere"><a class="link" [href]="row.link">{{ row.name }}</a></td>
                <td class="text-right tabular-nums">{{ row.length }}</td>
                <td class="whitespace-nowrap tabular-nums">{{ row.modifiedDate | appDate }}</td>
                <td class="row-actions">
                  @if (row.igvAddress) {
                    <a class="link" [href]="row.igvAddress">IGV</a>
                  }
                </td>
              </tr>
            }
          </tbody>
        </table>
      } @else {
        <app-load-state failed="The documents could not be loaded." [of]="state.loads.documents" />
      }
    </app-section>
  `,
})
export class DocumentsComponent {
  protected readonly state = inject(PageSampleState);

  /** Of the parent route. */
  readonly sampleId = input<string>();

  /**
   * Stays undefined until the state has documents, and the template then shows the load state
   * instead. A sample with no files gives an empty list, which counts as loaded and shows an empty
   * table. Rows are tracked by `link`, which therefore has to differ between files.
   */
  protected readonly documents = computed(() =>
    this.state.documents()?.files.map((file) => ({
      ...file,
      igvAddress: IGV_EXTENSIONS.includes(file.extension ?? '')
        ? igvCommandAddress('load', { file: file.link, genome: 'hg38_1kg' })
        : undefined,
    })),
  );

  constructor() {
    followSampleId(this.sampleId, (id) => this.state.fetchDocuments(id));
  }
}
