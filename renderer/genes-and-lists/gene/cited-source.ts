/*
 * Renders a small, muted "Source:" line that cites a name as an external link; a template must
 * bind both the name and the address.
 */
import { Component, input } from '@angular/core';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';

@Component({
  selector: 'app-cited-source',
  imports: [ExternalLinkComponent],
  host: { class: 'block text-xs text-muted' },
  template: `Source:
    <cite class="not-italic"><app-external-link [href]="href()">{{ name() }}</app-external-link></cite>`,
})
export class CitedSource {
  readonly name = input.required<string>();
  readonly href = input.required<string>();
}
