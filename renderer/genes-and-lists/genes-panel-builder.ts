import { Component } from '@angular/core';
import { NotBuiltYet } from '../frame/widgets/not-built-yet';

export interface GenesPanelBuilderData {
  samplePhenotypeHO?: readonly { id: string; name: string }[];
  sampleOrganizations?: readonly { publicId?: string; name: string }[];
}

export interface GenePanelSelection {
  geneSymbols: string[];
  /** Of those chosen genes that have one. */
  hgncIds: (string | number)[];
}

@Component({
  selector: 'app-genes-panel-builder',
  imports: [NotBuiltYet],
  host: { class: 'block h-56 w-md max-w-full' },
  template: `<app-not-built-yet screenName="Gene panel builder" />`,
})
export class GenesPanelBuilder {}
