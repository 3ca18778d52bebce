import { Component, computed, inject, input, output, resource } from '@angular/core';
import { termText } from '#shared/phenotype-terms';
import { Notice } from '../../frame/widgets/notice';
import { GenePanelBuilderService } from '../../submission/terms/gene-panel-builder-service';
import { GeneChoiceCard } from './gene-choice-card';
import type { PanelDraft } from './panel-draft';

/** The genes of a panel, under a word on every term that brought none. */
@Component({
  selector: 'app-connected-genes-card',
  imports: [GeneChoiceCard, Notice],
  host: { class: 'block' },
  templateUrl: './connected-genes-card.component.html',
})
export class ConnectedGenesCard {
  protected readonly termText = termText;
  private readonly terms = inject(GenePanelBuilderService);

  readonly draft = input.required<PanelDraft>();
  readonly missingSampleTerms = input.required<{ id: string; name: string; reason: string }[]>();
  readonly isAddingTerms = input.required<boolean>();
  readonly saveRequested = output();

  private readonly types = computed(
    () =>
      new Set(
        this.draft()
          .selectedTerms()
          .map(({ type }) => type),
      ),
  );
  /** GJB2 is known for a sensorineural hearing impairment, but not for a bilateral one. */
  protected readonly hasPhenotype = computed(() => this.types().has('HPO'));
  private readonly hasDisease = computed(() => this.types().has('MONDO'));
  /** A disease has more genes than are known here. */
  protected readonly diseaseScope = resource({
    params: () => this.hasDisease() || undefined,
    loader: async () => (await this.terms.sources()).find(({ type }) => type === 'MONDO')?.note,
  });
}
