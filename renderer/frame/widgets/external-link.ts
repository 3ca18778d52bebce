import { booleanAttribute, Component, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideExternalLink } from '@ng-icons/lucide';

@Component({
  selector: 'app-external-link',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideExternalLink })],
  template: `
    <a
      rel="nofollow"
      target="_blank"
      [href]="href()"
      [title]="title()"
      [class]="'wrap-break-word link-hover link link-primary ' + classes()"
    >
      @if (!nocontent()) {
        <ng-content />
      }
      <ng-icon name="lucideExternalLink" size="16" strokeWidth="1.5" class="ml-0.5 align-text-bottom! text-muted!" />
    </a>
  `,
})
export class ExternalLinkComponent {
  readonly href = input.required<string>();
  readonly title = input('');
  readonly classes = input('');
  readonly nocontent = input(false, { transform: booleanAttribute });
}
