/*
 * Draws the side list of the documentation pages from one constant table. Each group becomes a
 * block that starts open and can be folded, and each entry in it a link under `/about`. The
 * overview page stands above the groups as a link of its own. The router marks the link of the
 * current page, both by its classes and for screen readers, so no state is kept here.
 */
import { Component } from '@angular/core';
import { RouterLink, RouterLinkActive } from '@angular/router';

/**
 * The slug is the last part of the address, and the document page asks for the file of that name:
 * 'api' leads to `/about/api` and to `api.md`. Slugs must be unique within a group and headings
 * across groups, since the template tracks by them.
 */
const GROUPS: { heading: string; entries: [title: string, slug: string][] }[] = [
  {
    heading: 'ACMG Criteria',
    entries: [
      ['Implementation Details', 'pathogenicity-calculator'],
      ['Data Sources', 'datasources'],
    ],
  },
  {
    heading: 'API',
    entries: [
      ['Overview of the API', 'api'],
      ['Endpoints', 'api-endpoints'],
      ['Account and Rate Limits', 'api-account'],
      ['Using the API with Pandas', 'api-pandas'],
      ['Variant Annotation Guide', 'api-variant-annotation'],
      ['CNV Annotation', 'api-cnv-annotation'],
      ['VCF File Annotation', 'vcf-file-annotation'],
      ['Liftover & HGVS Converter', 'api-variant-tools'],
      ['Common Issues & Troubleshooting', 'api-troubleshooting'],
    ],
  },
  {
    heading: 'Mirevo Hub',
    entries: [
      ['Introduction', 'hub-introduction'],
      ['Getting started', 'hub-getting-started'],
      ['Create own database', 'hub-create'],
      ['Database operations', 'hub-database-operations'],
      ['Database format', 'hub-format'],
    ],
  },
];

/** Lists the documents, not the headings of one. */
@Component({
  selector: 'app-about-pages-toc',
  imports: [RouterLink, RouterLinkActive],
  host: { class: 'panel block p-2' },
  template: `
    <nav aria-label="Documentation ToC">
      <h2 class="px-2 py-1 text-section">Documentation ToC</h2>
      <a routerLink="/about/overview" class="popup-item" ariaCurrentWhenActive="page" [routerLinkActive]="current"
        >About Mirevo</a
      >
      @for (group of groups; track group.heading) {
        <details open class="mt-1">
          <summary class="px-2 py-1 eyebrow">{{ group.heading }}</summary>
          @for (entry of group.entries; track entry[1]) {
            <a
              class="popup-item"
              ariaCurrentWhenActive="page"
              [routerLink]="['/about', entry[1]]"
              [routerLinkActive]="current"
              >{{ entry[0] }}</a
            >
          }
        </details>
      }
    </nav>
  `,
})
export class AboutPagesToc {
  protected readonly groups = GROUPS;
  protected readonly current = 'bg-selected font-semibold text-primary';
}
