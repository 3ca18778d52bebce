/*
 * Answers the gene panel picker token with a function that opens the panel builder in a dialog and
 * returns what the dialog service gives back.
 */
import { inject, type Provider } from '@angular/core';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { GENE_PANEL_PICKER, type GenePanelPicker } from '../../query/bar/gene-panel-picker';

export function provideGenePanelDialog(): Provider {
  return {
    provide: GENE_PANEL_PICKER,
    useFactory: (): GenePanelPicker => {
      // Injected here, since no injection context exists when the picker is called later.
      const dialogs = inject(DialogService);
      return async (data) => {
        // The builder's code loads on the first pick.
        const { GenesPanelBuilder } = await import('../../genes-and-lists/panel/genes-panel-builder');
        return dialogs.open(
          GenesPanelBuilder,
          data,
          {},
          { closeOnBackdrop: false, showCloseButton: true, closeOnEsc: true },
        );
      };
    },
  };
}
