/*
 * Shows a gene's pathways and ontology terms in up to four columns. Each column comes from one
 * semicolon-separated text of the gene's data, and columns without text are left out. The first
 * entries of each column are shown until `showAll` is set, which opens all the columns together.
 */
import { Component, computed, input, model } from '@angular/core';
import type { DbnsfpGeneData } from '#shared/gene-page';
import { environment } from '../../frame/boot/environment';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { Section } from '../../frame/widgets/section';

const goEntriesInitialLimit = 5;

/**
 * Shown in this order. `as const` keeps each `member` a literal type, so that it can index the
 * gene's data with type checking.
 */
const COLUMNS = [
  { heading: 'Pathways', member: 'pathway_ConsensusPathDB', dots: 'marker:text-primary' },
  { heading: 'Biological Process', member: 'go_biological_process', dots: 'marker:text-success' },
  { heading: 'Cellular Component', member: 'go_cellular_component', dots: 'marker:text-amber' },
  { heading: 'Molecular Function', member: 'go_molecular_function', dots: 'marker:text-track-blue' },
] as const;

/**
 * Without columns the template leaves only comment nodes, which the CSS `:empty` disregards, so
 * the host hides itself and takes up no room.
 */
@Component({
  selector: 'app-gene-ontology',
  imports: [ExternalLinkComponent, Section],
  host: { class: 'block empty:hidden' },
  template: `
    @if (columns().length > 0) {
      <app-section heading="Gene Ontology & Pathways">
        <div class="grid gap-4 wrap-anywhere @xl:grid-cols-2 @5xl:grid-cols-4">
          @for (column of columns(); track column.member) {
            <section>
              <h3 class="eyebrow mb-1">{{ column.heading }}</h3>
              <ul class="list-disc pl-4" [class]="column.dots">
                @for (entry of column.entries.slice(0, showAll() ? undefined : limit); track $index) {
                  <li>{{ entry }}</li>
                }
              </ul>
              @if (column.member === 'pathway_ConsensusPathDB') {
                <cite class="text-xs not-italic"
                  ><app-external-link [href]="consensusPathDb">(Consensus)</app-external-link></cite
                >
              }
            </section>
          }
        </div>
        @if (isCut()) {
          <footer>
            <button type="button" class="btn btn-sm" (click)="showAll.set(true)">Show all entries</button>
          </footer>
        }
      </app-section>
    }
  `,
})
export class GeneOntology {
  readonly data = input<DbnsfpGeneData>();
  readonly showAll = model(false);

  protected readonly limit = goEntriesInitialLimit;
  protected readonly consensusPathDb = environment.outsideResources.consensusPathDb;
  protected readonly columns = computed(() =>
    COLUMNS.flatMap((column) => {
      // Absent and empty texts are treated alike: the empty array vanishes in `flatMap`, and with
      // it the column. "a;b" gives a column of two entries.
      const text = this.data()?.[column.member];
      return text ? { ...column, entries: text.split(';') } : [];
    }),
  );
  /**
   * One long column is enough. With columns of 3 and 6 entries, the first is whole, the second
   * shows 5, and the button is offered. Pressing it makes this false, so the button goes away.
   */
  protected readonly isCut = computed(
    () => !this.showAll() && this.columns().some(({ entries }) => entries.length > this.limit),
  );
}
