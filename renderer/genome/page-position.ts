/*
 * Reads a region from the query and shows it in a genome browser, with links that carry the typed
 * range on as a deletion or a duplication. The parsed position feeds the title, the error and a
 * list of one region. If the query cannot be read, the list is empty and the page has just its
 * heading and the error.
 */
import { Component, computed, effect, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { SeoTagsService } from '../frame/browser/seo-tags-service';
import { Notice } from '../frame/widgets/notice';
import { Page } from '../frame/widgets/page';
import { Section } from '../frame/widgets/section';
import { readPositionQuery, regionTitle, windowAround } from './position-query';
import { GenomicViewerComponent } from './region-browser/genomic-viewer';

@Component({
  selector: 'app-page-position',
  imports: [GenomicViewerComponent, Notice, Page, RouterLink, Section],
  template: `
    <app-page width="table" [heading]="title()">
      @if (error()) {
        <app-notice tone="error" icon>{{ error() }}</app-notice>
      }
      <!-- A new browser for each query: one that stayed would keep the window that the user had panned to. -->
      @for (region of regions(); track region.key) {
        @let range = region.chr + '-' + region.start + '-' + region.end;
        <p>
          You may wish to annotate this region as a
          <a class="link link-primary" [routerLink]="['/cnv', genome(), 'DEL ' + range]">DELetion</a> or
          <a class="link link-primary" [routerLink]="['/cnv', genome(), 'DUP ' + range]">DUPlication</a>.
        </p>
        @defer (on immediate) {
          <app-section
            ><app-genomic-viewer
              [chr]="region.chr"
              [start]="region.shown.start"
              [end]="region.shown.end"
              [roiStart]="region.start"
              [roiEnd]="region.end + 1"
              [showConservation]="false"
              [showFeatures]="false"
          /></app-section>
        }
      }
    </app-page>
  `,
})
export class PagePositionComponent {
  readonly genome = input('hg38');
  readonly query = input('');

  private readonly position = computed(() => readPositionQuery(this.query()));

  protected readonly regions = computed(() => {
    const position = this.position();
    return position ? [{ ...position, shown: windowAround(position), key: `${this.genome()}/${this.query()}` }] : [];
  });
  protected readonly title = computed(() => {
    const position = this.position();
    return position ? regionTitle(position) : 'Region';
  });
  protected readonly error = computed(() => {
    if (!this.position()) {
      return `"${this.query()}" is not a region. Give a chromosome, a start and an end not below it, such as 17:7668421-7687490.`;
    }
    // Reached once the query can be read. Another genome adds this message and leaves `regions` as
    // it is.
    return this.genome() === 'hg38' ? '' : 'Only hg38 supported right now.';
  });

  constructor() {
    const seo = inject(SeoTagsService);
    seo.noindexFollow();
    // An effect, because the inputs have no values yet in the constructor and the query can change
    // later.
    effect(() => seo.setTitle(this.title()));
  }
}
