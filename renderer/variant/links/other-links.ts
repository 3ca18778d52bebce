/*
 * Gathers the remaining identifiers of a variant and the links to the application's own tools. The
 * dbSNP and COSMIC ids come from the record's annotations, the hg19 place from the record itself.
 * The tool links are built from the position and carry the variant in their query.
 */
import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { StandardAnnotationField as Field } from '#shared/standard-annotation-field';
import type { VariantSearchResult } from '#shared/variant-record';
import { variantText } from '#shared/variant-text';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { annotatedText } from '../record-facts';
import { dbSnpAddress } from './outside-address';

/**
 * The label is for display; `tree` and `version` go into the query of the debug page as they are,
 * so their names are part of that address.
 */
const DEBUG_TREES = [
  { label: 'ACMG debug oncogenicity', tree: 'oncogenicity', version: '2022' },
  { label: 'ACGS debug oncogenicity', tree: 'acgs-uk-onco', version: '2025' },
  { label: 'ACMG debug germline', tree: 'germline', version: '2019' },
];

@Component({
  selector: 'app-other-links',
  imports: [ExternalLinkComponent, RouterLink],
  template: `
    <h3>Other links and lift over</h3>
    <p class="flex flex-wrap gap-x-3 gap-y-0.5">
      @if (rs(); as rs) {
        <span>dbSNP: <app-external-link [href]="dbSnpAddress(rs)">rs{{ rs }}</app-external-link>;</span>
      }
      @if (variant().positionHg19; as hg19) {
        <span>hg19: {{ hg19.chr }}-{{ hg19.pos }};</span>
      }
      @for (id of cosmicIds(); track $index) {
        <span>COSMIC: {{ id }};</span>
      }
      @for (tool of tools(); track tool.label) {
        <a class="link link-primary link-hover" rel="nofollow" [routerLink]="tool.path" [queryParams]="tool.query">
          {{ tool.label }}
        </a>
      }
    </p>
  `,
})
export class OtherLinks {
  readonly variant = input.required<VariantSearchResult>();

  protected readonly dbSnpAddress = dbSnpAddress;
  protected readonly rs = computed(() => annotatedText(this.variant(), Field.RsDbsnp));
  /**
   * Absent ids are filtered out. Both fields may hold the same id, which tracking by index in the
   * template allows.
   */
  protected readonly cosmicIds = computed(() =>
    [Field.IdCosmicGenomescreensmutant, Field.IdCosmicNoncodingvariants]
      .map((key) => annotatedText(this.variant(), key))
      .filter(Boolean),
  );
  protected readonly tools = computed(() => {
    const { position, details } = this.variant();
    // Each tool needs a place to work on, so without a position none is offered.
    if (!position) return [];
    // The genome is split off because only the API page takes it, next to the variant as one text.
    // The others get the parts: for 7, 100, A, G the germline link asks with chr=7, pos=100,
    // ref=A, alt=G, tree=germline and version=2019. A gene that is undefined is left out of the
    // query by the router.
    const { genome, ...place } = position;
    const gene = details?.classification?.transcriptDetails?.geneName;
    return [
      { label: 'API', path: '/api-showcase', query: { variant: variantText(place), genome } },
      ...DEBUG_TREES.map(({ label, ...tree }) => ({ label, path: '/acmg/debug', query: { ...place, ...tree } })),
      { label: 'Submit to ClinVar', path: '/clinvar-submission', query: { ...place, gene } },
    ];
  });
}
