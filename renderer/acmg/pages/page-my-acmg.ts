/*
 * Lists saved classifications that match a search text, with or without the deleted ones. The form
 * writes into the search signal, a debounced copy of it feeds the resource, and each settled value
 * asks the service for a new list. A failure takes two ways: its status may go to the SEO service,
 * and errorJson turns it into text for the page.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, debounced, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { form, FormField } from '@angular/forms/signals';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideSearch } from '@ng-icons/lucide';
import { tap } from 'rxjs';
import { variantText } from '#shared/variant-text';
import { environment } from '../../frame/boot/environment';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { safeJson } from '../../frame/format/safe-json-pipe';
import { Mark } from '../../frame/genetics/mark';
import { Notice } from '../../frame/widgets/notice';
import { Page } from '../../frame/widgets/page';
import { ScreenState } from '../../frame/widgets/screen-state';
import { Section } from '../../frame/widgets/section';
import { VERDICT_COLORS } from '../widgets/verdict-colors';
import { PageMyAcmgService } from './page-my-acmg-service';

/**
 * Two letters typed 200 ms apart cause one request, 500 ms after the second.
 */
const TYPING_PAUSE_MS = 500;

@Component({
  selector: 'app-page-my-acmg',
  imports: [AppDatePipe, FormField, Mark, NgIcon, Notice, Page, RouterLink, ScreenState, Section],
  viewProviders: [provideIcons({ lucideSearch })],
  templateUrl: './page-my-acmg.component.html',
})
export class PageMyAcmgComponent {
  private readonly pageMyAcmgService = inject(PageMyAcmgService);
  private readonly seoTags = inject(SeoTagsService);

  protected readonly kwt = environment.kwt;
  protected readonly variantText = variantText;
  protected readonly verdictColors = VERDICT_COLORS;

  /**
   * Both fields share one signal, so a change of includeDeleted waits out the same pause as
   * typing.
   */
  private readonly search = signal({ text: '', includeDeleted: false });
  protected readonly form = form(this.search);

  protected readonly records = rxResource({
    params: debounced(this.search, TYPING_PAUSE_MS).value,
    stream: ({ params: { text, includeDeleted } }) =>
      this.pageMyAcmgService.fetchAll(text, includeDeleted).pipe(
        tap({
          // tap only looks on: the failure still reaches the resource, where errorJson reads it.
          error: (failure: unknown) => {
            if (failure instanceof HttpErrorResponse && [404, 500].includes(failure.status))
              this.seoTags.status(failure.status);
          },
        }),
      ),
  });

  protected readonly errorJson = computed(() => {
    const failure = this.records.error();
    // This branch also covers having no failure at all, so the text means something only while
    // records is in error. An HTTP failure shows its body, or its message if the body is empty.
    if (!(failure instanceof HttpErrorResponse)) return safeJson('Variant not recognized.');
    // Without an answer, the place of the body holds the browser's own error.
    return safeJson((failure.status && failure.error) || failure.message);
  });

  constructor() {
    this.seoTags.noindexNofollow();
  }
}
