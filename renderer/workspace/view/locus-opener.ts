import { DOCUMENT, inject, Injectable } from '@angular/core';
import { IgvStore } from '../../genome/igv-store';
import { LayoutStore } from '../layout/layout-store';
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
  private readonly document = inject(DOCUMENT);

  open(locus: string): void {
    if (!this.preferences.useEmbeddedIgv()) return this.sendToDesktopIgv(locus);
    this.igvStore.setLocus(locus);
    if (this.layout.isIgvTabOpen()) this.layout.openIgvTab();
    else this.viewStore.openIgv(locus);
  }

  /** A frame may load what a script may not fetch; there is no answer to read. */
  private sendToDesktopIgv(locus: string): void {
    const src = `${DESKTOP_IGV}/goto?locus=${encodeURIComponent(locus)}`;
    const frame = Object.assign(this.document.createElement('iframe'), { src, hidden: true });
    this.document.body.append(frame);
    setTimeout(() => frame.remove(), 1000);
  }
}
