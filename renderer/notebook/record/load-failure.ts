import { Component, inject } from '@angular/core';
import { ScreenState } from '../../frame/widgets/screen-state';
import { WorkspaceStore } from './workspace-store';

/** Stands in for an editor of the record, which without it would look like an empty notebook. */
@Component({
  selector: 'app-workspace-load-failure',
  imports: [ScreenState],
  host: { class: 'block h-full' },
  template: `
    <app-screen-state state="failed" heading="The workspace could not be loaded.">
      <button type="button" class="btn btn-sm" (click)="store.startLoad()">Try again</button>
    </app-screen-state>
  `,
})
export class WorkspaceLoadFailure {
  protected readonly store = inject(WorkspaceStore);
}
