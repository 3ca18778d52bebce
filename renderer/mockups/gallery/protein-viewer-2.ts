/*
 * Requests one fixed transcript and hands it to the protein viewer, with the load state in its
 * place until there is a value.
 */
import { Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ApiService } from '../../frame/api/api-service';
import { LoadState } from '../../frame/loading/load-state';
import { ProteinViewerComponent } from '../../transcript-viewer/protein-viewer/protein-viewer';

/** The protein viewer on a real transcript with its sequences. */
@Component({
  selector: 'app-protein-viewer-2',
  imports: [LoadState, ProteinViewerComponent],
  template: `
    @if (transcript.hasValue()) {
      <app-protein-viewer [proteinData]="transcript.value()" />
    } @else {
      <app-load-state [of]="transcript" failed="The transcript could not be loaded." />
    }
  `,
})
export class ProteinViewer2 {
  private readonly api = inject(ApiService);

  /**
   * Without params the request goes out once, when the component is created. The template asks
   * `hasValue()` first because `value()` throws after a failed request.
   */
  protected readonly transcript = rxResource({
    stream: () => this.api.transcriptDetalisViewer('MMACHC-201', true, true),
  });
}
