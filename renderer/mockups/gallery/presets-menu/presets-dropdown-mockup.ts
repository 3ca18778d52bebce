/*
 * Shows the presets dropdown above a line that reports its last event. The dropdown's three
 * outputs each write a sentence to `lastAction`; nothing is loaded, saved or navigated to here.
 */
import { Component, signal } from '@angular/core';
import { PresetsDropdownComponent } from '../../../query/presets/presets-dropdown';

/** The menu of views, which only tells what was chosen. */
@Component({
  selector: 'app-presets-dropdown-mockup',
  imports: [PresetsDropdownComponent],
  host: { class: 'mx-auto flex max-w-md flex-col items-center gap-4 p-6 text-center' },
  template: `
    <h2 class="text-title">View Presets</h2>
    <p class="text-muted">
      Click the button below to open the accessible preset menu. It is built on the application's menu component,
      supporting full keyboard navigation (arrows, Enter, Esc). Supports dark mode!
    </p>
    <app-presets-dropdown
      saveText="Save current view"
      (presetSelected)="lastAction.set('Loaded preset: &quot;' + $event.name + '&quot;')"
      (saveSelected)="lastAction.set('Action: Save Current View triggered')"
      (manageSelected)="lastAction.set('Navigating to: Manage Presets...')"
    />
    <div role="status" class="min-h-8">
      @if (lastAction()) {
        <p
          class="panel px-3 py-1.5 transition-[opacity,translate] duration-200 starting:-translate-y-1 starting:opacity-0"
        >
          {{ lastAction() }}
        </p>
      }
    </div>
  `,
})
export class PresetsDropdownMockupComponent {
  /**
   * The paragraph is drawn only while this holds text, but the status element around it stays in
   * the page, since screen readers announce changes within such a region. Choosing the same preset
   * twice sets an equal string, so nothing is redrawn.
   */
  protected readonly lastAction = signal('');
}
