import { Component, input } from '@angular/core';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import type { OutsideLink } from './outside-address';

/** Outside links in a line, after a label and whatever is projected. */
@Component({
  selector: 'app-link-list',
  imports: [ExternalLinkComponent],
  // A dozen icons in a row would say twelve times what the label says once.
  host: { class: 'dotted-line leading-6 [&_ng-icon]:hidden!' },
  template: `
    <span class="text-muted after:hidden">{{ label() }}</span>
    <ng-content />
    @for (link of links(); track link.label) {
      <app-external-link [href]="link.href">{{ link.label }}</app-external-link>
    }
  `,
})
export class LinkList {
  readonly label = input.required<string>();
  readonly links = input.required<readonly OutsideLink[]>();
}
