import { Component, computed, input, output } from '@angular/core';
import type { TermGeneMapping } from '#shared/phenotype-terms';
import { Mark } from '../../frame/genetics/mark';
import { Section } from '../../frame/widgets/section';
import type { PanelGenes } from './panel-genes';

const EVIDENCE: Partial<Record<TermGeneMapping['confidence'], { title: string; color: string }>> = {
  green: { title: 'Green Evidence (Approved)', color: 'bg-success' },
  amber: { title: 'Amber/Orange Evidence (Moderate)', color: 'bg-amber' },
  red: { title: 'Red Evidence (Low)', color: 'bg-error' },
};

/** The genes that a panel's terms bring, to be selected and saved. */
@Component({
  selector: 'app-gene-choice-card',
  imports: [Mark, Section],
  host: { class: 'block' },
  templateUrl: './gene-choice-card.component.html',
})
export class GeneChoiceCard {
  readonly panel = input.required<PanelGenes>();
  readonly saveLabel = input.required<string>();
  readonly canSave = input(true);
  /** False while genes are missing, so that no list does not read as no genes. */
  readonly isComplete = input(true);
  readonly saveRequested = output();

  protected readonly evidence = EVIDENCE;
  protected readonly selected = computed(() => this.panel().selectedGeneSymbols());
  protected readonly genes = computed(() => this.panel().connectedGenes());
}
