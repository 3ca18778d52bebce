/*
 * Shows a ready-made request to the public API in the language of the chosen tab. The parent
 * supplies the path and one writer for each language; the component loads the base address, joins
 * the two and hands the result to the active writer. Until the address is there, its loading or
 * failed state stands where the example will be.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideX } from '@ng-icons/lucide';
import { publicApiAddress } from '../frame/api/public-api-address';
import { environment } from '../frame/boot/environment';
import { LoadState } from '../frame/loading/load-state';
import { CodeHighlightComponent } from '../frame/widgets/code-highlight';
import { ExternalLinkComponent } from '../frame/widgets/external-link';
import { RovingFocus } from '../frame/widgets/roving-focus';

/**
 * The constant assertion keeps the languages as literal types, so a tab's language can be put into
 * `activeTab` without a cast.
 */
const TABS = [
  { language: 'bash', label: 'Bash / cURL' },
  { language: 'python', label: 'Python' },
] as const;

/** The content of a dialog that shows one request to the public API, for the shell and for Python. */
@Component({
  selector: 'app-api-query-frame',
  imports: [CodeHighlightComponent, ExternalLinkComponent, LoadState, NgIcon, RovingFocus],
  viewProviders: [provideIcons({ lucideX })],
  host: { class: 'dialog-body flex w-3xl max-w-full flex-col gap-3 pt-3.5' },
  template: `
    <header class="flex items-start justify-between gap-2">
      <h2 class="dialog-title">{{ heading() }}</h2>
      <button type="button" class="icon-button" aria-label="Close" (click)="closed.emit()">
        <ng-icon name="lucideX" size="16" />
      </button>
    </header>
    <p class="text-muted">
      <ng-content /> Full documentation:
      <app-external-link [href]="docsUrl">API overview</app-external-link>
    </p>
    <div appRovingFocus class="tab-row shrink-0">
      @for (tab of tabs; track tab.language) {
        <button
          type="button"
          role="tab"
          [attr.aria-selected]="activeTab() === tab.language"
          (click)="activeTab.set(tab.language)"
        >
          {{ tab.label }}
        </button>
      }
    </div>
    @if (example(); as example) {
      <app-code-highlight [language]="activeTab()" [content]="example" />
    } @else {
      <app-load-state failed="The address of the API could not be loaded." [of]="apiAddress" />
    }
  `,
})
export class ApiQueryFrame {
  readonly heading = input.required<string>();
  /** Below the address of the API. */
  readonly path = input.required<string>();
  /**
   * Both writers receive the complete address, path included, and return the text to highlight.
   */
  readonly bash = input.required<(address: string) => string>();
  readonly python = input.required<(address: string) => string>();
  /**
   * The component does not close itself; the parent has to act on this event.
   */
  readonly closed = output();

  protected readonly tabs = TABS;
  protected readonly activeTab = signal<'bash' | 'python'>('bash');
  protected readonly docsUrl = environment.publicApiDocsUrl;
  protected readonly apiAddress = publicApiAddress();
  /**
   * Yields false while the address is absent, which sends the template to its load state, and is
   * computed anew when the address arrives or the tab changes.
   */
  protected readonly example = computed(() => {
    const write = this.activeTab() === 'bash' ? this.bash() : this.python();
    // The value is read after the check, since reading a failed resource can throw. Base and path
    // are joined as they stand, so the slash between them must come from one of the two.
    return this.apiAddress.hasValue() && write(this.apiAddress.value() + this.path());
  });
}
