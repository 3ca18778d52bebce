/*
 * Shows how a variant was classified, and lets the user choose the transcript that the
 * classification rests on. Everything is computed from the variant passed in; the section itself
 * changes nothing. A chosen transcript is only emitted, and the choice shows as selected once the
 * parent passes in a variant judged for it. Links lead on to refining the classification and to
 * those already saved.
 */
import { Component, computed, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { VariantSearchResult } from '#shared/variant-record';
import { AcmgClassifierComponent } from '../acmg/widgets/acmg-classifier';
import { environment } from '../frame/boot/environment';
import { ExternalLinkComponent } from '../frame/widgets/external-link';
import { Notice } from '../frame/widgets/notice';
import { outside } from './links/outside-address';
import { missingData } from './missing-data';
import { judgedTranscript, matchingTranscript } from './record-facts';

@Component({
  selector: 'app-classification-section',
  imports: [AcmgClassifierComponent, ExternalLinkComponent, Notice, RouterLink],
  host: { class: 'block space-y-2' },
  template: `
    <h3>{{ classificationHeading() }}</h3>
    @if (variant().model?.geneSymbolWithCriteriaSpecificationRegistry; as genes) {
      <app-notice tone="info" icon>
        Specifications for {{ genes.join(', ') }} are available in the
        <app-external-link [href]="registryAddress">ClinGen Criteria Specification Registry</app-external-link>
        and recommended for reference when assigning criteria.
      </app-notice>
    }
    @if (options(); as options) {
      <label class="flex flex-wrap items-center gap-x-2 gap-y-1">
        <span class="text-muted">Classification was made for transcript</span>
        <select
          #chooser
          class="select block appearance-none w-auto max-w-full min-w-0 truncate select-sm"
          (change)="transcriptChange.emit(chooser.value)"
        >
          @for (option of options; track $index) {
            <option [value]="option.transcript" [selected]="option.isSelected">{{ option.text }}</option>
          }
        </select>
      </label>
    }
    <app-acmg-classifier
      [classification]="variant().details?.classification"
      [tree]="tree()"
      [version]="version()"
      [incomplete]="isIncomplete()"
    />
    @if (kwt && variant().canonicalChange; as query) {
      <a class="btn btn-sm" rel="nofollow" routerLink="/acmg/edit" [queryParams]="{ query }"
        >Refine and save classification</a
      >
    }
    @if (variant().userClassifications?.length) {
      <h4>Saved classifications</h4>
      <p class="flex flex-wrap gap-x-4">
        @for (saved of variant().userClassifications; track saved.id) {
          <a
            class="link link-primary link-hover"
            rel="nofollow"
            routerLink="/acmg/show"
            [queryParams]="{ id: saved.id }"
          >
            {{ saved.classificationResultSummaryCarrier.verdict }} by {{ saved.user.name }}
          </a>
        }
      </p>
    }
  `,
})
export class ClassificationSectionComponent {
  readonly variant = input.required<VariantSearchResult>();
  /**
   * The tree and the version are only passed on to the classifier.
   */
  readonly tree = input<string>();
  readonly version = input<string>();
  /** The page knows whether this means another address or, in a workspace, a search in place. */
  readonly transcriptChange = output<string>();

  /**
   * The link for refining needs both this setting and a canonicalChange, which becomes the query
   * of the editor.
   */
  protected readonly kwt = environment.kwt;
  protected readonly registryAddress = outside('clinGenSpecifications')`/cspec/ui/svi/`;
  /**
   * Whatever missingData returns is reduced to a flag; the classifier decides how to show it.
   */
  protected readonly isIncomplete = computed(() => !!missingData(this.variant(), 'classification'));
  /**
   * An absent or empty label falls back to the general heading.
   */
  protected readonly classificationHeading = computed(() => {
    const label = this.variant().details?.classification?.classificationLabel;
    return label ? `Classification according to ${label}` : 'ACMG classification';
  });

  /**
   * Builds the entries of the chooser; undefined hides it altogether.
   */
  protected readonly options = computed(() => {
    const { details, dataSets } = this.variant();
    // Effects without a transcript can't be chosen, so they get no entry.
    const effects = details?.effects?.filter(({ transcript }) => transcript);
    // No effects at all means no chooser. An empty list hides it only if the variant has dataSets;
    // otherwise the chooser appears with the single unlisted entry, which names the judged
    // transcript or says none.
    if (!effects || (dataSets && effects.length === 0)) return undefined;
    const judged = judgedTranscript(this.variant());
    // Looks for the judged transcript among the listed ones. The result is compared with the
    // entries below, so it has to be one of their own spellings.
    const classified = matchingTranscript(
      effects.flatMap(({ transcript }) => transcript ?? []),
      judged,
    );
    // A gene may have no transcript here. Its neighbour's would then pass for the one that was judged.
    const unlisted = classified ? [] : [{ transcript: '', text: judged ?? 'none', isSelected: true }];
    // Joins gene, transcript and effects, leaving out empty parts. Gene G with transcript T, a
    // MANE mark and the effects a and b reads "G - T MANE - a,b"; without gene and effects it is
    // just "T MANE".
    const listed = effects.map(({ geneSymbol = '', transcript, maneSelect, manePlusClinical, effectTypes = [] }) => ({
      transcript,
      text: [geneSymbol, `${transcript}${maneSelect || manePlusClinical ? ' MANE' : ''}`, effectTypes.join()]
        .filter(Boolean)
        .join(' - '),
      isSelected: transcript === classified,
    }));
    // The unlisted entry goes first and is selected, so the browser doesn't preselect the first
    // listed transcript as if it had been judged.
    return [...unlisted, ...listed];
  });
}
