import { Component, computed, inject, input, output, resource } from '@angular/core';
import type { TermGeneMapping } from '#shared/phenotype-terms';
import { Mark } from '../../frame/genetics/mark';
import { Notice } from '../../frame/widgets/notice';
import { Section } from '../../frame/widgets/section';
import { GenePanelBuilderService } from '../../submission/terms/gene-panel-builder-service';
import type { PanelDraft } from './panel-draft';

const EVIDENCE: Partial<Record<TermGeneMapping['confidence'], { title: string; color: string }>> = {
  green: { title: 'Green Evidence (Approved)', color: 'bg-success' },
  amber: { title: 'Amber/Orange Evidence (Moderate)', color: 'bg-amber' },
  red: { title: 'Red Evidence (Low)', color: 'bg-error' },
};

/** The genes of a panel, under a word on every term that brought none. */
@Component({
  selector: 'app-connected-genes-card',
  imports: [Mark, Notice, Section],
  host: { class: 'block' },
  templateUrl: './connected-genes-card.component.html',
})
export class ConnectedGenesCard {
  private readonly terms = inject(GenePanelBuilderService);

  readonly draft = input.required<PanelDraft>();
  readonly missingSampleTerms = input.required<{ id: string; name: string; reason: string }[]>();
  readonly isAddingTerms = input.required<boolean>();
  readonly saveRequested = output();

  protected readonly evidence = EVIDENCE;
  protected readonly selected = computed(() => this.draft().selectedGeneSymbols());
  protected readonly genes = computed(() => this.draft().connectedGenes());

  private readonly hasDisease = computed(() =>
    this.draft()
      .selectedTerms()
      .some(({ type }) => type === 'MONDO'),
  );
  /** A disease has more genes than are known here. */
  protected readonly diseaseScope = resource({
    params: () => this.hasDisease() || undefined,
    loader: async () => (await this.terms.sources()).find(({ type }) => type === 'MONDO')?.note,
  });
}
