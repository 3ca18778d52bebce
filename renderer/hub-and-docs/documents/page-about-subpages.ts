import { HttpHeaders } from '@angular/common/http';
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { catchError, distinctUntilChanged, EMPTY, map, switchMap } from 'rxjs';
import { getDocument } from '#shared/api/documents';
import { HttpClientWrapperService } from '../../frame/api/http-client-wrapper-service';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { AboutPagesToc } from './about-pages-toc';
import { parseFrontmatter } from './frontmatter';
import { MarkdownPage } from './markdown-page';

const AS_TEXT = new HttpHeaders({ 'Content-Type': 'text/plain; charset=utf-8' });

/** One document, beside the list of all. The last one stays until the next has come. */
@Component({
  selector: 'app-page-about-subpages',
  imports: [AboutPagesToc, MarkdownPage],
  host: { class: 'mx-auto flex w-full max-w-6xl flex-col gap-6 p-4 sm:p-6 md:flex-row' },
  template: `
    <div class="min-w-0 grow">
      @if (article(); as article) {
        <app-markdown-page
          class="panel p-4 sm:p-6"
          [title]="article.title"
          [description]="article.description"
          [text]="article.text"
        />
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

  protected readonly article = signal<{ title: string; description: string; text: string } | undefined>(undefined);

  constructor() {
    inject(ActivatedRoute)
      .paramMap.pipe(
        map((params) => params.get('title') ?? ''),
        distinctUntilChanged(),
        switchMap((slug) =>
          this.http.call(getDocument, { params: { file: `${slug}.md` }, headers: AS_TEXT }).pipe(
            catchError(() => {
              if (this.isBrowser) void this.router.navigateByUrl('/not-found');
              else this.seoTags.status(404);
              return EMPTY;
            }),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe((document) => {
        const { metadata, text } = parseFrontmatter(document);
        this.article.set({ title: metadata['title'] ?? '', description: metadata['description'] ?? '', text });
      });
  }
}
