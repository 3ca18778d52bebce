import { InjectionToken } from '@angular/core';
import type { OtherGeneName } from '#shared/api/terms';

export interface GenePanelSelection {
  geneSymbols: string[];
  /** Of those chosen genes that have one. */
  hgncIds: (string | number)[];
  otherNames?: OtherGeneName[];
}

export interface GenesPanelBuilderData {
  samplePhenotypeHO?: readonly { id: string; name: string }[];
  sampleOrganizations?: readonly { publicId?: string; name: string }[];
}

/** Resolves with no value when the user gives up. */
export type GenePanelPicker = (data: GenesPanelBuilderData) => Promise<GenePanelSelection | undefined>;

/** The panel builder is a screen above the filter bar, so the application binds it. */
export const GENE_PANEL_PICKER = new InjectionToken<GenePanelPicker>('GENE_PANEL_PICKER', {
  factory: () => () => Promise.reject(new Error('There is no gene panel builder here.')),
});
