/*
 * Shows either grouped facts about a variant or an embedded genome viewer, switched by one signal.
 * Both views derive from the same row: its locus text names the variant page, and its chromosome
 * and position place the embedded and the external viewer. The toggle is offered only when a read
 * file is given, and that file becomes the viewer's single track. A track that cannot be built is
 * reported as text in place of the viewer.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { errorMessage } from '#shared/error-message';
import { API_BASE_URL, APP_RUNTIME_PLATFORM } from '../../frame/boot/runtime-tokens';
import { Mark } from '../../frame/genetics/mark';
import { InlineError } from '../../frame/loading/inline-error';
import { IgvComponent } from '../../genome/genome-browser/igv';
import { buildTrack } from '../../genome/genome-browser/linked-tracks';
import { ExternalIgvService } from '../../notebook/tracks/external-igv-service';
import { cellText } from '../../table/dataframe/dataframe-cells';
import type { LooseRow } from '../../table/in-memory/row-matching';
import { LOCALIZATION } from './browser-columns';
import { FACT_SECTIONS, factText } from './row-facts';

/** Opens under a row of the variant browser, and stays in view however wide the table is. */
@Component({
  selector: 'app-vbrowser-variant-details',
  imports: [IgvComponent, InlineError, Mark, RouterLink],
  host: { class: 'sticky left-10 flex w-[calc(100cqw-6rem)] flex-col gap-3 pb-2 font-sans' },
  template: `
    @if (bam()) {
      <button type="button" class="btn self-start btn-xs" (click)="toggleIgv()">
        {{ showIgv() ? 'Hide IGV Viewer' : 'Embedded IGV Viewer' }}
      </button>
    }
    @if (!showIgv()) {
      <p class="flex flex-wrap gap-x-4 wrap-anywhere">
        <a class="link link-primary" [routerLink]="['/variant', 'hg38', key()]" [target]="linkTarget">
          Show {{ key() }} details
        </a>
        <button type="button" class="link link-primary" (click)="showInExternalIgv()">Show in external IGV</button>
        <span class="text-muted">And more details to come...</span>
      </p>
      <div class="grid grid-cols-[repeat(auto-fit,minmax(14rem,1fr))] gap-x-6 gap-y-3">
        @for (section of sections; track section.heading) {
          <section>
            <h3 class="eyebrow mb-1">{{ section.heading }}</h3>
            <dl class="grid grid-cols-[auto_1fr] gap-x-3 text-xs leading-5">
              @for (fact of section.facts; track fact.column) {
                <dt class="text-muted">{{ fact.label }}</dt>
                <dd class="wrap-anywhere"><app-mark absent="N/A" [value]="valueOf(fact.column)" /></dd>
              }
            </dl>
          </section>
        }
      </div>
    } @else if (igvTracks().failure; as failure) {
      <app-inline-error [text]="failure" />
    } @else {
      @defer (on immediate) {
        <app-igv class="panel min-h-72 overflow-hidden" [tracks]="igvTracks().tracks" [position]="variantPosition()" />
      }
    }
  `,
})
export class VbrowserVariantDetails {
  private readonly baseUrl = inject(API_BASE_URL);
  private readonly externalIgv = inject(ExternalIgvService);

  readonly data = input.required<LooseRow>();
  /** The sample's id, "/file/" and the read file's name, percent-encoded. */
  readonly bam = input<string>();
  /** The table gives it to every details panel. */
  readonly sampleId = input<string>();

  /** The host opens no second window for the application's own pages. */
  protected readonly linkTarget = inject(APP_RUNTIME_PLATFORM) === 'desktop' ? undefined : '_blank';
  protected readonly sections = FACT_SECTIONS;
  /**
   * Starts with the facts, so the viewer is not created until the user asks for it.
   */
  protected readonly showIgv = signal(false);
  /**
   * Doubles as the visible name of the link and the last segment of its route, so a change of
   * format here also changes the address that is opened.
   */
  protected readonly key = computed(() => cellText(this.data(), LOCALIZATION));
  /**
   * The position is converted to a number from the raw cell, while the chromosome goes through the
   * text helper. The embedded viewer takes the pair as an object.
   */
  protected readonly variantPosition = computed(() => ({
    chr: factText(this.data(), 'chr'),
    pos: Number(this.data()['pos']),
  }));
  /**
   * Catches a failure of buildTrack so that it becomes data. Thrown out of the computed, it would
   * break the rendering of the panel; as `failure` it selects the template's error branch, which
   * is tested before the viewer.
   */
  protected readonly igvTracks = computed(() => {
    const bam = this.bam();
    try {
      // Without a read file the list is empty and there is no failure.
      return { tracks: bam ? [buildTrack(bam, this.baseUrl)] : [] };
    } catch (error) {
      return { tracks: [], failure: errorMessage(error) };
    }
  });

  /**
   * Hiding the viewer removes it from the page, since it stands in a conditional block; showing it
   * again creates a new one.
   */
  protected toggleIgv(): void {
    this.showIgv.update((isShown) => !isShown);
  }

  /**
   * Joins the position into the locus form: chromosome "7" and position 5000 give "7:5000". The
   * result of goto is not awaited.
   */
  protected showInExternalIgv(): void {
    const { chr, pos } = this.variantPosition();
    void this.externalIgv.goto(`${chr}:${pos}`);
  }

  /**
   * A falsy cell, be it null, missing or the number 0, yields an empty string without reaching
   * factText. The text "0" is truthy and is worded as usual.
   */
  protected valueOf(column: string): string {
    return this.data()[column] ? factText(this.data(), column) : '';
  }
}
