/*
 * Draws a card for each animal model of a gene, with its findings as lines of text and its
 * phenotypes as tags. The data comes in ready through one required input. Nothing is fetched or
 * sorted here, so the cards stand in the order of the list.
 */
import { Component, input } from '@angular/core';
import { Section } from '../../frame/widgets/section';

/**
 * The template tracks cards by name, so names must be unique within a list. Findings and
 * phenotypes are tracked by index and may repeat.
 */
export interface ModelOrganism {
  name: string;
  geneId: string;
  /**
   * A finding with no label, or an empty one, shows its text alone.
   */
  findings: readonly { label?: string; text: string }[];
  phenotypes: readonly string[];
}

/** What happens to animals that lack the gene. */
@Component({
  selector: 'app-model-organisms',
  imports: [Section],
  host: { class: 'block min-w-0' },
  template: `
    <app-section heading="Model Organisms">
      <div class="grid grid-cols-[repeat(auto-fit,minmax(15rem,1fr))] gap-3">
        @for (organism of organisms(); track organism.name) {
          <section class="space-y-2 rounded-field border p-3">
            <div data-title class="flex items-center gap-2">
              <h3 class="font-semibold">{{ organism.name }}</h3>
              <span class="tag font-mono">{{ organism.geneId }}</span>
            </div>
            @for (finding of organism.findings; track $index) {
              <p>
                @if (finding.label) {
                  <span class="text-muted">{{ finding.label }}</span>
                }
                {{ finding.text }}
              </p>
            }
            <ul class="flex flex-wrap gap-1">
              @for (phenotype of organism.phenotypes; track $index) {
                <li class="tag whitespace-normal text-muted">{{ phenotype }}</li>
              }
            </ul>
          </section>
        }
      </div>
    </app-section>
  `,
})
export class ModelOrganisms {
  readonly organisms = input.required<readonly ModelOrganism[]>();
}
