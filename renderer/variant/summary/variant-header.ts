/*
 * Heads the variant page with the query as typed, any error or warning, the names of the change,
 * the data sources and notes on how the query was read. An error message takes the place of a
 * query warning if both are present. The SPDI hint and the other names need possible mappings and
 * a query that was not lifted; a lifted one gets a link to its hg38 position instead. The notice
 * of an ambiguous query depends only on there being more than one mapping, so it can appear in
 * either case.
 */
import { Component, computed, input } from '@angular/core';
import type { Params } from '@angular/router';
import type { VariantSearchResult } from '#shared/variant-record';
import { variantText } from '#shared/variant-text';
import { Mark } from '../../frame/genetics/mark';
import { Notice } from '../../frame/widgets/notice';
import { InternalLink } from '../../notebook/layout/internal-link';

/** Which variant this is, how the query was understood, and what answered. */
@Component({
  selector: 'app-variant-header',
  imports: [InternalLink, Mark, Notice],
  host: { class: 'flex flex-col gap-1' },
  template: `
    @let record = variant();
    @let mappings = record.possibleMappings?.variants;
    @if (record.errorMessage || record.userQueryWarning?.message; as message) {
      <app-notice tone="danger" icon class="mb-1">{{ message }}</app-notice>
    }
    <h1 class="line-clamp-3 text-title @max-md:text-base @max-md:font-semibold" [title]="record.userQuery ?? ''">
      {{ record.userQuery }}
      @if (record.lifted) {
        <span class="font-normal text-muted">({{ record.lifted }})</span>
      }
    </h1>
    @if (record.details?.classification?.transcriptDetails; as change) {
      <p class="flex flex-wrap items-baseline gap-x-2 empty:hidden">
        @if (change.geneName) {
          <app-mark kind="gene" class="text-base" [value]="change.geneName" />
        }
        @for (name of [change.hgvsCoding, change.hgvsProtein]; track $index) {
          @if (name) {
            <app-mark kind="hgvs" class="line-clamp-3 text-data" [value]="name" />
          }
        }
      </p>
    }
    @if (sources().length > 0) {
      <p class="dotted-line text-xs text-faint">
        @for (source of sources(); track source.text) {
          <span [title]="source.note">{{ $first ? 'From ' : '' }}{{ source.text }}</span>
        }
      </p>
    }

    @if (mappings && !record.lifted) {
      @if (record.userQueryType === 'GENOME_SPDI') {
        <app-notice tone="warning" icon class="border border-warning bg-transparent!">
          You've typed an SPDI variant (sequence:position:deletion:insertion), where the position is zero-based, unlike
          in chromosome-position-reference-alternate.
        </app-notice>
      }
      @if (record.otherNames?.length) {
        <p class="dotted-line text-xs">
          <span class="text-muted after:hidden">Variant names:</span>
          @for (name of record.otherNames; track $index) {
            <span
              ><a
                class="link link-primary link-hover"
                [appInternalLink]="['/variant/hg38', name]"
                [appInternalLinkQueryParams]="treeQueryParams()"
                >{{ name }}</a
              ></span
            >
          }
        </p>
      }
    }
    @if (mappings && mappings.length > 1) {
      <app-notice tone="warning" icon>
        Your query was ambiguous. Multiple possible variants found:
        <p class="dotted-line">
          @for (mapping of mappings; track $index) {
            <span
              ><a class="link link-primary" [appInternalLink]="['/variant/hg38', mapping]">chr{{ mapping }}</a></span
            >
          }
        </p>
      </app-notice>
    }
    @if (record.lifted && record.position; as position) {
      <p class="text-xs text-muted">
        Lifted to
        <a class="link link-primary link-hover" [appInternalLink]="['/variant/hg38', variantText(position)]"
          >hg38:{{ variantText(position) }}</a
        >
      </p>
    }
  `,
})
export class VariantHeader {
  /**
   * Most fields may be absent, and each block tests for its own. A record with nothing but a user
   * query gives just the heading.
   */
  readonly variant = input.required<VariantSearchResult>();
  /**
   * Passed on only by the links to the other names. The links to ambiguous mappings and to the
   * lifted position go without these parameters.
   */
  readonly treeQueryParams = input<Params>();

  /**
   * Held as a field for the template, which uses it for both the address and the text of the
   * lifted link, so the two agree.
   */
  protected readonly variantText = variantText;
  /**
   * The ids set the order on the page, whatever the order in the record. A set that is absent or
   * has the state none yields an empty array, which flatMap drops. Only clinvar tells of a partial
   * set: a name of ClinVar with the state part becomes "ClinVar, part", while a partial genes set
   * shows its bare name. The template tracks by the text, so the texts should differ from each
   * other.
   */
  protected readonly sources = computed(() =>
    (['file', 'genes', 'clinvar'] as const)
      .flatMap((id) => this.variant().dataSets?.find((set) => set.id === id && set.state !== 'none') ?? [])
      .map(({ id, name, state, note }) => ({
        text: id === 'clinvar' && state === 'part' ? `${name}, part` : name,
        note,
      })),
  );
}
