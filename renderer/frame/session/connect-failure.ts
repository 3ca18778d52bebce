/*
 * Reads the error and its links straight from the shared `ConnectService`, so it needs no inputs
 * from the dialog around it. Without an error the template renders nothing, and `empty:hidden`
 * then takes the host out of the layout, so that it leaves no gap.
 */
import { Component, inject } from '@angular/core';
import { InlineError } from '../loading/inline-error';
import { ExternalLinkComponent } from '../widgets/external-link';
import { ConnectService } from './connect-service';

/** Why the last connection failed, and where to mend it. */
@Component({
  selector: 'app-connect-failure',
  imports: [ExternalLinkComponent, InlineError],
  host: { class: 'flex flex-wrap gap-x-4 gap-y-2 empty:hidden' },
  template: `
    @if (connect.error(); as error) {
      <app-inline-error class="w-full" [text]="error" />
      @for (link of connect.errorLinks(); track link.href) {
        <app-external-link [href]="link.href">{{ link.label }}</app-external-link>
      }
    }
  `,
})
export class ConnectFailureComponent {
  protected readonly connect = inject(ConnectService);
}
