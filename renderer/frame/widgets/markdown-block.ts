import { Component, input } from '@angular/core';
import { MARKED_OPTIONS, MarkdownComponent, provideMarkdown } from 'ngx-markdown';
import { injectOwnLinks } from '../browser/follow-own-link';
import { safeMarkdownRenderer } from '../format/safe-markdown-renderer';

const OPTIONS = { renderer: safeMarkdownRenderer, gfm: true, breaks: false, pedantic: false };

/** Markdown given as text or by address. The parser is provided here, so that it loads only with a screen that has some. */
@Component({
  selector: 'app-markdown',
  imports: [MarkdownComponent],
  providers: [provideMarkdown({ markedOptions: { provide: MARKED_OPTIONS, useValue: OPTIONS } })],
  host: { class: 'rich-text block', '(click)': 'followOwnLink($event)' },
  template: `<markdown [data]="data()" [src]="src()" />`,
})
export class MarkdownBlock {
  readonly data = input<string | null>();
  readonly src = input<string | null>();

  protected readonly followOwnLink = injectOwnLinks();
}
