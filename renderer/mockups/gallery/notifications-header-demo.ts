import { Component } from '@angular/core';
import { NotificationsDropdownComponent } from '../../accounts/notifications/notifications-dropdown';

/** The bell where it belongs, at the end of a page's header. */
@Component({
  selector: 'app-notifications-header-demo',
  imports: [NotificationsDropdownComponent],
  host: { class: 'panel block' },
  template: `
    <header class="flex items-center justify-between gap-4 border-b px-4 py-2">
      <h2 class="text-section">Header Component Demo</h2>
      <app-notifications-dropdown />
    </header>
    <p class="p-4 text-muted">Click the bell icon above to see the notifications dropdown.</p>
  `,
})
export class NotificationsHeaderDemo {}
