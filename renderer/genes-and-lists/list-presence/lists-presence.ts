/*
 * Renders the presence row from the signals of an `ItemLists` that the parent owns, and opens the
 * two dialogs that change it. Both dialogs receive that same object, so a list added in one shows
 * up in the row without an event. A save of the monitored lists is reported upwards instead,
 * because the presence itself comes from the parent.
 */
import { Component, DestroyRef, inject, input, output, ViewContainerRef } from '@angular/core';
import { DialogOpenerService } from '../../frame/dialogs/dialog-opener-service';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { HelpIconComponent } from '../../frame/widgets/help-icon';
import { AddToListDialog } from './add-to-list-dialog';
import type { ItemLists } from './item-lists';
import { ManageMonitoredDialog } from './manage-monitored-dialog';

/** One row that says on which monitored lists a variant or a gene stands. */
@Component({
  selector: 'app-lists-presence',
  imports: [HelpIconComponent],
  host: { class: 'flex flex-wrap items-center gap-x-4 gap-y-2' },
  template: `
    @let texts = lists().texts;
    @let present = lists().allPresentLists();
    @let absent = lists().absentEntries().length;
    <div class="flex min-w-28 items-center gap-1.5">
      <h3 class="m-0! text-section">{{ texts.heading }}</h3>
      <app-help-icon>{{ texts.help }}</app-help-icon>
    </div>
    <div class="flex min-w-0 grow basis-56 flex-wrap items-center gap-1.5 text-muted">
      @for (list of present; track list.id) {
        <p
          class="max-w-64 min-w-0 rounded-field bg-current/10 px-2 py-0.5 text-success *:block *:truncate"
          [title]="list.title || list.identifier"
        >
          <span class="font-medium">{{ list.title || list.identifier }}</span>
          <span class="font-mono text-2xs">{{ list.identifier }}</span>
        </p>
      }
      @if (present.length > 0 && absent > 0) {
        <p>· not on {{ absent }} {{ absent === 1 ? 'other' : 'others' }}</p>
      } @else if (absent > 0) {
        <p>{{ texts.notFound }} on any of the {{ absent }} monitored {{ absent === 1 ? 'list' : 'lists' }}.</p>
      } @else if (present.length === 0) {
        <p>No {{ texts.lists }} monitored yet.</p>
      }
    </div>
    @if (user()) {
      <div class="flex gap-2">
        <button type="button" class="btn btn-sm" (click)="openManageModal()">Manage</button>
        <button type="button" class="btn btn-sm" (click)="openAddModal()">Add to List</button>
      </div>
    }
  `,
})
export class ListsPresence {
  readonly lists = input.required<ItemLists>();
  /**
   * Carries the complete set of monitored ids after a save, not just those that changed.
   */
  readonly monitoredListIdsChange = output<number[]>();

  private readonly dialogs = inject(DialogOpenerService);
  private readonly container = inject(ViewContainerRef);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Without a user the row still tells the presence, but the buttons are left out.
   */
  protected readonly user = inject(AppSignalStateService).user;

  protected openManageModal(): void {
    const saved = (ids: number[]) => {
      // The callback can run after this row is gone, and Angular throws when a destroyed output
      // emits. The save itself has been carried out by then.
      if (!this.destroyRef.destroyed) this.monitoredListIdsChange.emit(ids);
    };
    // The lists stay idle until they are asked for, and the manage dialog only reads them. Calling
    // this at each opening is cheap: it loads again only after a failure or an empty answer.
    this.lists().loadLists();
    void this.dialogs.openDialog(ManageMonitoredDialog, this.container, { lists: this.lists(), saved });
  }

  protected openAddModal(): void {
    this.lists().loadLists();
    void this.dialogs.openDialog(AddToListDialog, this.container, { lists: this.lists() });
  }
}
