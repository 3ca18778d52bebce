/*
 * Shows a `NotBuiltYet` notice in a block of fixed height, and types the dialog's data and result
 * with what the gene panel picker exports.
 */
import { Component } from '@angular/core';
import { injectDialogRef } from '../frame/dialogs/dialog-ref';
import { NotBuiltYet } from '../frame/widgets/not-built-yet';
import type { GenePanelSelection, GenesPanelBuilderData } from '../query/bar/gene-panel-picker';

@Component({
  selector: 'app-genes-panel-builder',
  imports: [NotBuiltYet],
  host: { class: 'block h-56 w-md max-w-full' },
  template: `<app-not-built-yet screenName="Gene panel builder" />`,
})
export class GenesPanelBuilder {
  readonly dialog = injectDialogRef<GenesPanelBuilderData, GenePanelSelection>();
}
