/*
 * Loads the markdown document that the route names and shows it beside the table of contents. A
 * change of the route's title starts a new request; its answer is split into metadata and text,
 * which the markdown page then renders and uses for the page's tags. A failure goes two ways: to
 * the load state in the template, and to a side effect that depends on whether the code runs in a
 * browser.
 */
import { HttpHeaders } from '@angular/common/http';
import { Component, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { map, tap } from 'rxjs';
import { getDocument } from '#shared/api/documents';
import { isAbsent } from '../../frame/api/failure-text';
import { HttpClientWrapperService } from '../../frame/api/http-client-wrapper-service';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { keepingLast } from '../../frame/loading/keeping-last';
import { LoadState } from '../../frame/loading/load-state';
import { AboutPagesToc } from './about-pages-toc';
import { parseFrontmatter } from './frontmatter';
import { MarkdownPage } from './markdown-page';

const AS_TEXT = new HttpHeaders({ 'Content-Type': 'text/plain; charset=utf-8' });

/** One document, beside the list of all. The last one stays until the next has come. */
@Component({
  selector: 'app-page-about-subpages',
  imports: [AboutPagesToc, LoadState, MarkdownPage],
  host: { class: 'mx-auto flex w-full max-w-6xl flex-col gap-6 p-4 sm:p-6 md:flex-row' },
  template: `
    <div class="min-w-0 grow">
      @if (article.hasValue()) {
        @let shown = article.value();
        <app-markdown-page
          class="panel p-4 sm:p-6"
          [title]="shown.title"
          [description]="shown.description"
          [text]="shown.text"
        />
      } @else {
        <app-load-state [of]="article" failed="The page could not be loaded." />
      }
    </div>
    <app-about-pages-toc class="shrink-0 self-start md:sticky md:top-4 md:w-64" />
  `,
})
export class PageAboutSubpagesComponent {
  private readonly http = inject(HttpClientWrapperService);
  private readonly router = inject(Router);
  private readonly seoTags = inject(SeoTagsService);
  private readonly isBrowser = injectIsBrowser();

  /** Of the route: the last part of the document's address. */
  readonly title = input.required<string>();

  protected readonly article = keepingLast(
    rxResource({
      // This is the slug from the address, not the heading of the document. Slug 'api' asks for
      // `api.md`; the heading comes from the metadata below.
      params: () => this.title(),
      stream: ({ params: slug }) =>
        this.http.call(getDocument, { params: { file: `${slug}.md` }, headers: AS_TEXT }).pipe(
          map((document) => {
            const { metadata, text } = parseFrontmatter(document);
            return { title: metadata['title'] ?? '', description: metadata['description'] ?? '', text };
          }),
          tap({
            // `tap` only looks on: the error still reaches the resource, so the template can show
            // it.
            error: (failure: unknown) => {
              // On the server any failure sets the status to 404, as there is no navigation here
              // to tell of it. In the browser only an absent document leads to the not-found page;
              // after other failures the reader stays at the address.
              if (!this.isBrowser) this.seoTags.status(404);
              else if (isAbsent(failure)) void this.router.navigateByUrl('/not-found');
            },
          }),
        ),
    }),
  );
}
