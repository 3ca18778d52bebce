import { inject, Injectable, signal } from '@angular/core';
import { ToastrService } from 'ngx-toastr';
import { firstValueFrom } from 'rxjs';
import type { LocalImportStatus, RegionRequest } from '#shared/local-import';
import { failureText } from '../../frame/api/failure-text';
import { PageGeneService } from '../../frame/api/page-gene-service';
import { LayoutStore } from '../../notebook/layout/layout-store';
import { WorkspaceViewStore } from '../../notebook/view/workspace-view-store';

interface Notices {
  started?: string;
  failureTitle: string;
  /** For a failure that has no words of its own. */
  failure: string;
}

/** What the VCF and BED editors do alike. Each editor provides its own instance. */
@Injectable()
export class ImportActions {
  private readonly toastr = inject(ToastrService);
  private readonly genes = inject(PageGeneService);
  private readonly viewStore = inject(WorkspaceViewStore);
  private readonly layoutStore = inject(LayoutStore);
  private readonly running = signal(false);

  readonly busy = this.running.asReadonly();

  /** Holds the editor's controls while the work runs, and tells the user how it went. */
  async run(work: () => Promise<void>, { started, failureTitle, failure }: Notices): Promise<void> {
    this.running.set(true);
    try {
      await work();
      if (started) this.toastr.info(started);
    } catch (error) {
      this.toastr.error(failureText(error, failure), failureTitle);
    } finally {
      this.running.set(false);
    }
  }

  /** 1-based with both ends included. Null, with a notice, for a genome whose genes are not known. */
  async geneRegion(
    symbol: string,
    { genomeBuild = 'hg38', otherGenome }: Pick<LocalImportStatus, 'genomeBuild' | 'otherGenome'>,
  ): Promise<RegionRequest | null> {
    if (otherGenome) {
      this.toastr.info(
        `Gene lookup is available for hg38 only, and this file is not hg38: in its header, ${otherGenome}. Enter a region of its own genome directly.`,
      );
      return null;
    }
    if (genomeBuild !== 'hg38') {
      this.toastr.info('Gene lookup is currently available for hg38 only. Enter an hg19 genomic region directly.');
      return null;
    }
    const { chr, start, end } = (await firstValueFrom(this.genes.geneDetails(symbol)))?.gene ?? {};
    if (!chr || start == null || end == null) {
      throw new Error(`Gene ${symbol} could not be translated to a genomic region.`);
    }
    return { chromosome: chr, start, end, label: symbol };
  }

  openLocalImportConsole(status: LocalImportStatus | null): void {
    if (!status) return;
    this.viewStore.upsertLocalImportStatus(status);
    this.viewStore.selectLocalImport(status.importId);
    this.layoutStore.openBottomPanelTab('IMPORT');
  }
}
