import { inject, Injectable } from '@angular/core';
import { LayoutStore } from '../layout/layout-store';
import { ExternalIgvService } from '../tracks/external-igv-service';
import { IgvStore } from '../tracks/igv-store';
import { WorkspaceUserPreferencesStore } from './workspace-user-preferences-store';
import { WorkspaceViewStore } from './workspace-view-store';

/** Shows a locus in the genome browser that the user prefers. */
@Injectable()
export class LocusOpener {
  private readonly preferences = inject(WorkspaceUserPreferencesStore);
  private readonly igvStore = inject(IgvStore);
  private readonly externalIgv = inject(ExternalIgvService);
  private readonly layout = inject(LayoutStore);
  private readonly viewStore = inject(WorkspaceViewStore);

  open(locus: string): void {
    if (!this.preferences.useEmbeddedIgv()) return void this.externalIgv.goto(locus);
    this.igvStore.setLocus(locus);
    if (this.layout.isIgvTabOpen()) this.layout.openIgvTab();
    else this.viewStore.openIgv(locus);
  }
}
