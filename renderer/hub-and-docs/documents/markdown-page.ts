/*
 * Renders a markdown text without its HTML comments and hands its title and description to the
 * page's tags. Nothing is drawn while the text is missing or empty once the comments are gone.
 */
import { Component, computed, effect, inject, input } from '@angular/core';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { MarkdownBlock } from '../../frame/widgets/markdown-block';
import { removeComments } from './frontmatter';

/** A document, whose title and description become those of the page. */
@Component({
  selector: 'app-markdown-page',
  imports: [MarkdownBlock],
  host: { class: 'block' },
  template: `
    @if (body(); as body) {
      <app-markdown class="document" [data]="body" />
    }
  `,
})
export class MarkdownPage {
  private readonly seoTags = inject(SeoTagsService);

  readonly title = input<string>();
  readonly description = input<string>();
  readonly text = input<string>();

  protected readonly body = computed(() => removeComments(this.text() ?? ''));

  constructor() {
    // Two effects, so that a change of the title alone does not set the description again. A
    // missing title becomes 'Mirevo'.
    effect(() => this.seoTags.setTitle(this.title() ?? 'Mirevo'));
    effect(() => this.seoTags.setDescription(this.description() ?? ''));
  }
}
