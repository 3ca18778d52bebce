/*
 * Leads from pasted text through a confirm step to a table of annotated variants. Extracting only
 * splits the text into lines; entering the result step gives the resource its params and starts
 * the requests. The lines are converted first, then the placed ones annotated, and the rows go
 * through the in-memory database.
 */
import { Component, inject, resource, signal } from '@angular/core';
import { MirevoApiService } from '../../frame/api/mirevo-api-service';
import { LoadState } from '../../frame/loading/load-state';
import { Notice } from '../../frame/widgets/notice';
import { Page } from '../../frame/widgets/page';
import { Section } from '../../frame/widgets/section';
import { DataframeTable } from '../../table/dataframe/dataframe-table';
import { InMemoryDbService } from '../../table/in-memory/in-memory-db-service';
import { linesOf, readLines, rowsOf } from './batch-rows';
import { MinimalRowDetails } from './minimal-row-details';

/** Annotates a pasted list of variants, always on hg38. Nothing is stored. */
@Component({
  selector: 'app-page-variant-multiple',
  imports: [DataframeTable, LoadState, Notice, Page, Section],
  templateUrl: './page-variant-multiple.component.html',
})
export class PageVariantMultipleComponent {
  private readonly api = inject(MirevoApiService);
  private readonly database = inject(InMemoryDbService);

  protected readonly examples = [
    'ENST00000679957.1:c.803C>T',
    'rs1228544607',
    '7-69599651-A-G',
    'AGT M259T',
    'PAH:p.Glu57Lys',
  ];
  protected readonly rowDetails = MinimalRowDetails;

  protected readonly step = signal<'input' | 'confirm' | 'result'>('input');
  protected readonly textInput = signal('');
  protected readonly extractedData = signal<string[]>([]);

  /**
   * Outside the result step the params are undefined, so nothing is requested and an earlier
   * result is dropped.
   */
  protected readonly result = resource({
    params: () => (this.step() === 'result' ? this.extractedData() : undefined),
    loader: async ({ params: lines }) => {
      const { placed, ...remarks } = readLines(lines, await this.api.convertVariants(lines));
      const records = await this.api.annotateVariants({ variants: placed.map(({ variant }) => variant) });
      const rows = placed.flatMap(({ query }, index) => rowsOf(query, records[index]));
      // The columns are read from the database, so the rows have to be in it first.
      this.database.setData(rows);
      return { ...remarks, rows, columns: this.database.getColumnsWithTypes() };
    },
  });

  protected extract(): void {
    this.extractedData.set(linesOf(this.textInput()));
    this.step.set('confirm');
  }

  /**
   * The extracted lines stay until the next extraction replaces them.
   */
  protected back(): void {
    this.textInput.set('');
    this.step.set('input');
  }
}
