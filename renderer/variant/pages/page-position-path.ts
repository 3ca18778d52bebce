/*
 * Shows a fixed empty state that asks for a position, with a heading for screen readers; it takes
 * no input.
 */
import { Component } from '@angular/core';
import { ScreenState } from '../../frame/widgets/screen-state';

@Component({
  selector: 'app-page-position-path',
  imports: [ScreenState],
  template: `
    <app-screen-state state="empty" heading="You have to choose the position">
      <h1 class="sr-only">Region</h1>
    </app-screen-state>
  `,
})
export class PagePositionPathComponent {}
