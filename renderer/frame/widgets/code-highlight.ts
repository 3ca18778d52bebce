/*
 * Shows code under a bar with its language and a copy button. It renders in two passes: first with
 * an empty language and no button, then, once `shown` is set, with the real language and the
 * button.
 */
import { afterNextRender, Component, computed, inject, input, signal } from '@angular/core';
import { CopyService } from '../browser/copy-service';
import { highlightCode } from '../format/highlight-code';

@Component({
  selector: 'app-code-highlight',
  host: { class: 'block overflow-hidden rounded-box border bg-base-200 text-base-content scheme-dark' },
  template: `
    <div class="flex h-8 items-center justify-between border-b px-3">
      <span class="eyebrow">{{ language() }}</span>
      @if (shown()) {
        <button type="button" class="icon-button" [title]="copied() ? 'Copied!' : 'Copy code'" (click)="copy()">
          {{ copied() ? '✓' : '📋' }}
        </button>
      }
    </div>
    <pre
      tabindex="0"
      [class]="'overflow-auto p-3 text-xs language-' + language()"
      [style.max-height]="maxHeight()"
    ><code [class]="'language-' + language()" [innerHTML]="html()"></code></pre>
  `,
})
export class CodeHighlightComponent {
  private readonly copyService = inject(CopyService);

  readonly language = input('');
  readonly content = input.required<string>();
  readonly maxHeight = input('24rem');

  /**
   * `afterNextRender` does not run on the server, so the server's HTML and the browser's first
   * render both come from the false state and agree.
   */
  protected readonly shown = signal(false);
  protected readonly copied = signal(false);
  protected readonly html = computed(() => highlightCode(this.content(), this.shown() ? this.language() : ''));

  constructor() {
    afterNextRender(() => this.shown.set(true));
  }

  protected async copy(): Promise<void> {
    // The tick appears only after the copy has succeeded, and goes after two seconds.
    if (!(await this.copyService.copyToClipboard(this.content()))) return;
    this.copied.set(true);
    setTimeout(() => this.copied.set(false), 2000);
  }
}
