import { Component, input, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideX } from '@ng-icons/lucide';
import { environment } from '../frame/boot/environment';
import { CodeHighlightComponent } from '../frame/widgets/code-highlight';
import { ExternalLinkComponent } from '../frame/widgets/external-link';
import { RovingFocus } from '../frame/widgets/roving-focus';

const TABS = [
  { language: 'bash', label: 'Bash / cURL' },
  { language: 'python', label: 'Python' },
] as const;

/** The content of a dialog that shows one request to the public API, for the shell and for Python. */
@Component({
  selector: 'app-api-query-frame',
  imports: [CodeHighlightComponent, ExternalLinkComponent, NgIcon, RovingFocus],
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
    <app-code-highlight [language]="activeTab()" [content]="activeTab() === 'bash' ? bash() : python()" />
  `,
})
export class ApiQueryFrame {
  readonly heading = input.required<string>();
  readonly bash = input.required<string>();
  readonly python = input.required<string>();
  readonly closed = output();

  protected readonly tabs = TABS;
  protected readonly activeTab = signal<'bash' | 'python'>('bash');
  protected readonly docsUrl = environment.publicApiDocsUrl;
}
