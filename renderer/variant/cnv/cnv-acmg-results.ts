/*
 * Shows the ACMG classification of a copy-number variant: level and score first, then each
 * evaluated criterion with its points, rule and details. The classification arrives finished and
 * nothing is calculated here; the wording of the rules is looked up by code in the criterion
 * catalog.
 */
import { Component, input } from '@angular/core';
import type { CnvClassification } from '#shared/cnv-record';
import { HelpIconComponent } from '../../frame/widgets/help-icon';
import { ClickableLinksPipe } from '../literature/clickable-links';
import { cirteriumDescription } from './cnv-criterion';

/**
 * A criterion that was not met stays in the list, but with a warning in place of its points. Rows
 * are tracked by position, so a code may occur twice.
 */
@Component({
  selector: 'app-cnv-acmg-results',
  imports: [ClickableLinksPipe, HelpIconComponent],
  template: `
    <h3>
      ACMG Results
      <app-help-icon>
        Implementation of the ACMG guidelines for CNVs. For more information see: "Technical standards for the
        interpretation and reporting of constitutional copy-number variants: a joint consensus recommendation of the
        American College of Medical Genetics and Genomics (ACMG) and the Clinical Genome Resource (ClinGen)." Genetics
        in Medicine, volume 22, issue 2 (2020), pages 245 to 257. DOI 10.1038/s41436-019-0686-8
      </app-help-icon>
    </h3>
    <p><b>Pathogenicity Level:</b> {{ acmg().pathogenicityLevel ?? 'No verdict' }}</p>
    <p><b>Score:</b> {{ acmg().score ?? 'No score' }}</p>
    <h4 class="mt-2">Criteria:</h4>
    <ul class="space-y-2">
      @for (entry of acmg().criteriaData; track $index) {
        <li class="border-l-2 pl-3">
          <p>
            <span class="font-mono font-semibold">{{ entry.criterium }}</span>
            @if (entry.met) {
              : {{ entry.points }} points
            } @else {
              <span class="text-error"> Beware, not met</span>
            }
          </p>
          <p>
            <b>Rule</b>
            @if (!entry.met) {
              <span class="text-error"> (not met)</span>
            }
            : {{ cirteriumDescription(entry.criterium) }}
          </p>
          <p><b>Details</b>: <span [innerHTML]="entry.report | clickableLinks"></span></p>
        </li>
      } @empty {
        <li class="text-faint">None evaluated</li>
      }
    </ul>
  `,
})
export class CnvAcmgResults {
  /**
   * Level and score may be absent. Only null and undefined bring up the substitute texts, so a
   * score of 0 is shown as 0.
   */
  readonly acmg = input.required<CnvClassification>();

  /**
   * Handed on for the template. A code that the catalog lacks leaves the rule's text empty, and
   * the row still shows its details.
   */
  protected readonly cirteriumDescription = cirteriumDescription;
}
