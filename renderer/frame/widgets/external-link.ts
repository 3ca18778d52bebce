import { booleanAttribute, Component, computed, input } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideExternalLink } from '@ng-icons/lucide';
import { injectOwnLinks } from '../browser/follow-own-link';
import { injectHelpTarget } from '../browser/help-target';

/** To an address that the settings name. It opens beside this page, which may hold a form that was begun. */
@Component({
  selector: 'app-external-link',
  imports: [NgIcon],
  viewProviders: [provideIcons({ lucideExternalLink })],
  template: `
    <a
      rel="nofollow"
      [attr.target]="target()"
      [href]="href()"
      [title]="title()"
      [class]="'wrap-break-word link-hover link link-primary ' + classes()"
      (click)="followOwnLink($event)"
    >
      @if (!nocontent()) {
        <ng-content />
      }
      @if (target()) {
        <ng-icon name="lucideExternalLink" size="16" strokeWidth="1.5" class="ml-0.5 align-text-bottom! text-muted!" />
      }
    </a>
  `,
})
export class ExternalLinkComponent {
  readonly href = input.required<string>();
  readonly title = input('');
  readonly classes = input('');
  readonly nocontent = input(false, { transform: booleanAttribute });

  private readonly helpTarget = injectHelpTarget();
  /** One that begins with "/" is a page of our own. */
  protected readonly target = computed(() => (/^\/(?!\/)/.test(this.href()) ? this.helpTarget : '_blank'));
  protected readonly followOwnLink = injectOwnLinks();
}
