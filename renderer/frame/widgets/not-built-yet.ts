import { Component, input } from '@angular/core';
import { ScreenState } from './screen-state';

/** Stands in for a screen, or a part of one, that this version does not have. */
@Component({
  selector: 'app-not-built-yet',
  imports: [ScreenState],
  host: { class: 'flex h-full flex-1 flex-col' },
  template: `<app-screen-state state="empty" [heading]="screenName()" detail="This screen is not built yet." />`,
})
export class NotBuiltYet {
  readonly screenName = input.required<string>();
}
