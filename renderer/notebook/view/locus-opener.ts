import { inject, Injectable } from '@angular/core';
import { LayoutStore } from '../layout/layout-store';
import { assemblyOf, type GenomeOrigin } from '../record/variant-origins';
import { WorkspaceStore } from '../record/workspace-store';
import { ExternalIgvService } from '../tracks/external-igv-service';
import { IgvStore } from '../tracks/igv-store';
import { WorkspaceUserPreferencesStore } from './workspace-user-preferences-store';
import { WorkspaceViewStore } from './workspace-view-store';

/** A lower panel has room for the ruler and the genes, and for no read. */
const READS_PX = 400;

/** Shows a locus in the genome browser that the user prefers. */
@Injectable()
export class LocusOpener {
  private readonly preferences = inject(WorkspaceUserPreferencesStore);
  private readonly igvStore = inject(IgvStore);
  private readonly externalIgv = inject(ExternalIgvService);
  private readonly workspace = inject(WorkspaceStore);
  private readonly layout = inject(LayoutStore);
  private readonly viewStore = inject(WorkspaceViewStore);

  /** `origin` is the build of the file that the numbers come from. */
  open(locus: string, origin?: GenomeOrigin): void {
    if (!this.preferences.useEmbeddedIgv()) {
      return void this.externalIgv.goto(locus, this.workspace.workspaceId());
    }
    this.igvStore.setLocus(locus, assemblyOf(origin));
    if (this.layout.isIgvTabOpen()) return this.layout.openIgvTab();
    if (!this.layout.bottomPanelVisible()) this.layout.bottomPanelHeight.update((height) => Math.max(height, READS_PX));
    this.viewStore.openIgv(locus);
  }
}
