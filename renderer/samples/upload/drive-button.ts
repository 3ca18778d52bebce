import { booleanAttribute, Component, input } from '@angular/core';

/** Starts the choice of files from Google Drive. It says so while Google is being asked, and cannot be pressed twice. */
@Component({
  selector: 'button[appDriveButton]',
  host: { type: 'button', class: 'btn', '[disabled]': 'disabled() || isConnecting()' },
  template: `
    @if (isConnecting()) {
      <span class="loading loading-xs loading-spinner"></span>Connecting to Google…
    } @else {
      <svg viewBox="0 0 87 78" width="16" height="15" aria-hidden="true">
        <path fill="#00ac47" d="M29 0h29L29 51H0z" />
        <path fill="#ffba00" d="M29 0h29l29 51H58z" />
        <path fill="#2684fc" d="M0 51h87L73 78H15z" />
      </svg>
      <ng-content />
    }
  `,
})
export class DriveButton {
  readonly isConnecting = input.required<boolean>();
  readonly disabled = input(false, { transform: booleanAttribute });
}
