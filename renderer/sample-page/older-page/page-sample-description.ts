/*
 * Draws the frame around the older sample page: breadcrumb, title, tab links and the outlet in
 * which the chosen tab appears. It has the details fetched for the route's sample and derives the
 * rest from their summary, namely the heading, the page name and the link to the variants browser.
 * Until the summary is there, that link is inactive and the workspace button does nothing.
 */
import { Component, computed, inject, input } from '@angular/core';
import { RouterLink, RouterLinkActive, RouterOutlet } from '@angular/router';
import { resultFileName } from '#shared/api/variant-browser';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { namePage } from '../../frame/browser/name-page';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { openWorkspaceManager } from '../../notebook/manager/open-workspace-manager';
import { PageSampleState } from '../../samples/page-sample-state';
import { followSampleId } from '../../samples/follow-sample-id';

/**
 * One place for the name, since the browser link and the workspace dialog must point to the same
 * file: 'S1' gives 'S1.hg38.cram'.
 */
const readFileName = (sampleName: string) => `${sampleName}.hg38.cram`;

/** The frame of the older sample page. */
@Component({
  selector: 'app-page-sample-description',
  imports: [RouterLink, RouterLinkActive, RouterOutlet],
  host: { class: 'mx-auto flex w-full max-w-5xl flex-col gap-4 p-4 sm:p-6' },
  template: `
    @let sample = summary();
    <header class="min-h-12">
      <nav aria-label="Breadcrumbs" class="flex gap-1.5 text-muted">
        <a class="link link-hover" routerLink="/home">Samples</a>
        <span aria-hidden="true">›</span>
        <span class="truncate">{{ sample?.name }}</span>
      </nav>
      @if (sample) {
        <h1 class="text-title wrap-anywhere">{{ sample.name }}</h1>
      }
    </header>
    <nav class="tab-row" aria-label="Sample">
      @for (tab of tabs; track tab.path) {
        <a routerLinkActive="tab-active" ariaCurrentWhenActive="page" [routerLink]="tab.path">{{ tab.label }}</a>
      }
      <a [routerLink]="browsed() && '/vbrowser'" [queryParams]="browsed()" [attr.aria-disabled]="!browsed()">
        Variants browser
      </a>
      <button type="button" (click)="openWorkspaceManager()"><s>Workspace</s></button>
    </nav>
    <router-outlet />
  `,
})
export class PageSampleDescriptionComponent {
  private readonly state = inject(PageSampleState);
  private readonly dialogs = inject(DialogService);

  readonly sampleId = input<string>();

  /**
   * The paths are relative to this page's own route, so each needs a child route of the same name.
   */
  protected readonly tabs = [
    { label: 'Details', path: './details' },
    { label: 'Files', path: './files' },
    { label: 'Documents', path: './documents' },
    { label: 'Quality control', path: './qc' },
  ];
  protected readonly summary = computed(() => this.state.details()?.summary);
  /**
   * Undefined without a summary, which the template uses to take the link's target away. For id 5
   * and name 'S1' the query holds sampleId 5 and bam 'S1.hg38.cram'; without an id the public id
   * takes its place.
   */
  protected readonly browsed = computed(() => {
    const summary = this.summary();
    if (!summary) return undefined;
    const { id, publicId, name } = summary;
    return { sampleId: id ?? publicId, filename: resultFileName(name), bam: readFileName(name) };
  });

  constructor() {
    followSampleId(this.sampleId, (id) => this.state.fetchDetails(id));
    // The || also replaces an empty name, not just a missing one.
    namePage(() => this.summary()?.name || 'Sample');
    // The service is injected only in the browser, and inject works here because the constructor
    // is an injection context.
    if (injectIsBrowser()) inject(SeoTagsService).noindexNofollow();
  }

  /**
   * Inside the method the bare name means the imported function, not this method, so the call does
   * not recurse.
   */
  protected async openWorkspaceManager(): Promise<void> {
    const summary = this.summary();
    if (!summary) return;
    const { publicId, name } = summary;
    await openWorkspaceManager(this.dialogs, { samplePublicId: publicId, sampleName: name, bam: readFileName(name) });
  }
}
