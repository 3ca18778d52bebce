import { Component } from '@angular/core';

/** Whoever is told to look into their inbox must not wait there in vain. */
@Component({
  selector: 'app-outbox-hint',
  host: { class: 'block text-xs text-muted' },
  template: `This installation has no mail server: its mails lie in the folder <code>outbox</code> of its data
    directory.`,
})
export class OutboxHint {}
