import { inject, Injectable } from '@angular/core';
import { LayoutStore } from '../layout/layout-store';
import { IgvStore } from '../tracks/igv-store';
import { WorkspaceUserPreferencesStore } from './workspace-user-preferences-store';
import { WorkspaceViewStore } from './workspace-view-store';

const DESKTOP_IGV = 'http://127.0.0.1:60151';

/** Shows a locus in the genome browser that the user prefers. */
@Injectable()
export class LocusOpener {
  private readonly preferences = inject(WorkspaceUserPreferencesStore);
  private readonly igvStore = inject(IgvStore);
  private readonly layout = inject(LayoutStore);
  private readonly viewStore = inject(WorkspaceViewStore);

  open(locus: string): void {
    if (!this.preferences.useEmbeddedIgv()) return sendToDesktopIgv(locus);
    this.igvStore.setLocus(locus);
    if (this.layout.isIgvTabOpen()) this.layout.openIgvTab();
    else this.viewStore.openIgv(locus);
  }
}

/** Not through a frame: a policy that let frames go there would let a foreign report steer IGV too. */
function sendToDesktopIgv(locus: string): void {
  // There is no answer to read, and an IGV that does not listen goes unnoticed.
  fetch(`${DESKTOP_IGV}/goto?locus=${encodeURIComponent(locus)}`, { mode: 'no-cors' }).catch(() => undefined);
}
