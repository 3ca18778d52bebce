import { inject, Injectable } from '@angular/core';
import { WorkspaceViewStore } from './workspace-view-store';

/** What the right panel may read of the view store: the variant chosen for details. */
@Injectable()
export class RightPanelService {
  private readonly viewStore = inject(WorkspaceViewStore);

  readonly variantDetailsId = this.viewStore.selectedDetailsVariantId;
  readonly variantDetailsProperties = this.viewStore.selectedDetailsProperties;
  readonly variantDetailsType = this.viewStore.selectedDetailsVariantType;
  readonly variantDetailsGenome = this.viewStore.selectedDetailsGenome;
  readonly isGenomeAssumed = this.viewStore.isDetailsGenomeAssumed;
}
