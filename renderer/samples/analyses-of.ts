/*
 * Names the analyses that a removal would affect, asking the server again when the set of samples
 * changes. Loading and failure are shown in place of the names, and an empty answer leaves the
 * host without content, so it hides itself.
 */
import { Component, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { listAnalysesOf } from '#shared/api/samples';
import { ApiHttp } from '../frame/api/api-http';
import { LoadState } from '../frame/loading/load-state';

/** Before samples are removed: the trios, pairs and joint analyses that lose a member by it. */
@Component({
  selector: 'app-analyses-of',
  imports: [LoadState],
  host: { class: 'block empty:hidden' },
  template: `
    @if (!analyses.hasValue()) {
      <app-load-state
        loading="Looking for analyses that lose a member…"
        failed="Analyses may lose a member. They could not be listed."
        [of]="analyses"
      />
    } @else if (analyses.value(); as names) {
      <p class="max-h-24 overflow-y-auto wrap-anywhere">Analyses that lose a member: <strong>{{ names }}</strong></p>
    }
  `,
})
export class AnalysesOf {
  private readonly http = inject(ApiHttp);

  readonly sampleIds = input.required<Iterable<number>>();

  /**
   * The spread copies the iterable into an array for the request body. A Set changed in place goes
   * unnoticed; the parent has to pass a new one. Two analyses "A" and "B" arrive in the template
   * as "A, B".
   */
  protected readonly analyses = rxResource({
    params: () => [...this.sampleIds()],
    stream: ({ params: sampleIds }) =>
      this.http
        .call(listAnalysesOf, { body: { sampleIds } })
        .pipe(map((analyses) => analyses.map(({ name }) => name).join(', '))),
  });
}
