/*
 * Turns clicks, drags and dialog results into calls on a TaskBoard, which owns the tasks, columns,
 * filters and selection. The component itself keeps only what belongs to the screen: the open
 * menu, the note being edited, the column under a drag and the state of the dialogs. A click that
 * reaches the document closes the open menu, so handlers that must leave it alone stop their event
 * first. A drag passes through onDragStart, onDragOver and onDrop, with the task's id carried in
 * the drag data.
 */
import { CdkConnectedOverlay, CdkOverlayOrigin, CdkScrollable, type ConnectedPosition } from '@angular/cdk/overlay';
import { DatePipe } from '@angular/common';
import {
  afterNextRender,
  Component,
  type ElementRef,
  inject,
  Injector,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideActivity,
  lucideCheck,
  lucideChevronDown,
  lucideColumns3,
  lucideDna,
  lucideEllipsisVertical,
  lucideFlaskConical,
  lucideInfo,
  lucideListTodo,
  lucidePencil,
  lucidePlus,
  lucideSearch,
  lucideTrash2,
  lucideX,
} from '@ng-icons/lucide';
import { DialogHostComponent } from '../../../frame/dialogs/dialog-host';
import { ANCHORED_BELOW } from '../../../frame/widgets/anchored-below';
import { initials } from '../../parts/initials';
import { OwnPalette } from '../../parts/own-palette';
import { ownTheme, ThemeSwitch } from '../../parts/own-theme';
import { ColumnDot } from './column-dot';
import { ColumnManager } from './column-manager';
import { NewTaskDialog } from './new-task-dialog';
import { TaskBoard, type TaskChanges } from './task-board';
import { type Column, type NewTaskForm, type Task, taskHeading, USERS } from './tasks';

/** How a sequencing laboratory could follow its work. */
@Component({
  selector: 'app-kanban',
  imports: [
    CdkConnectedOverlay,
    CdkOverlayOrigin,
    CdkScrollable,
    ColumnDot,
    ColumnManager,
    DatePipe,
    DialogHostComponent,
    NewTaskDialog,
    NgIcon,
    OwnPalette,
    ThemeSwitch,
  ],
  viewProviders: [
    provideIcons({
      lucideActivity,
      lucideCheck,
      lucideChevronDown,
      lucideColumns3,
      lucideDna,
      lucideEllipsisVertical,
      lucideFlaskConical,
      lucideInfo,
      lucideListTodo,
      lucidePencil,
      lucidePlus,
      lucideSearch,
      lucideTrash2,
      lucideX,
    }),
  ],
  host: {
    class: 'block',
    '(document:click)': 'openMenu.set(undefined)',
    '(document:dragend)': 'dragOverColumn.set(undefined)',
  },
  templateUrl: './kanban.component.html',
})
export class KanbanComponent {
  private readonly injector = inject(Injector);
  /**
   * Undefined while no note is being edited on screen, hence the optional access in
   * startEditingNote.
   */
  private readonly noteBox = viewChild<ElementRef<HTMLTextAreaElement>>('note');

  protected readonly theme = ownTheme();
  protected readonly board = new TaskBoard();

  /**
   * "bulk", or a task's "actions" or "assignees" with its id. One signal, so that only one can be open.
   * It closes when nothing is selected any more, or the next selection would find its menu open.
   */
  protected readonly openMenu = linkedSignal<boolean, string | undefined>({
    // A boolean, not the count: going from one selected task to two is no change, so the open menu
    // is left as it is.
    source: () => this.board.selectedTaskIds().size > 0,
    // On the first run there is no previous value, so the board starts with no menu open. A card's
    // own menu survives the end of a selection, because only "bulk" is dropped.
    computation: (hasSelection, previous) =>
      !hasSelection && previous?.value === 'bulk' ? undefined : previous?.value,
  });
  /**
   * Holds a single id, so starting on another note ends the edit of the first one and its draft is
   * replaced.
   */
  protected readonly editingNoteId = signal<string | undefined>(undefined);
  /**
   * The draft is kept apart from the task, which stays unchanged until saveNote copies it over.
   */
  protected readonly tempNote = signal('');
  protected readonly dragOverColumn = signal<string | undefined>(undefined);
  protected readonly editsColumns = signal(false);
  /** The column that the dialog makes a task for. */
  protected readonly newTaskStatus = signal<string | undefined>(undefined);

  protected readonly users = USERS;
  protected readonly heading = taskHeading;
  protected readonly initials = initials;
  protected readonly menuPositions = ANCHORED_BELOW;
  /**
   * The overlay tries these in order: first 4 pixels above its origin with the end edges aligned,
   * then 4 pixels below it if there is no room above.
   */
  protected readonly aboveFirst: ConnectedPosition[] = [
    { originX: 'end', originY: 'top', overlayX: 'end', overlayY: 'bottom', offsetY: -4 },
    { originX: 'end', originY: 'bottom', overlayX: 'end', overlayY: 'top', offsetY: 4 },
  ];
  /**
   * Keyed by a task's taskCategory. Each icon named here must also be in provideIcons above, or
   * ng-icon cannot find it.
   */
  protected readonly categories = {
    Sample: { icon: 'lucideFlaskConical', color: 'text-accent' },
    Variant: { icon: 'lucideDna', color: 'text-success' },
    General: { icon: 'lucideListTodo', color: 'text-muted' },
  };

  /** For the controls whose click leaves the open menu alone. */
  protected toggleMenu(event: Event, menu: string): void {
    // Otherwise the click would go on to the document listener, which would close the menu that
    // this call has just opened.
    event.stopPropagation();
    this.openMenu.update((open) => (open === menu ? undefined : menu));
  }

  /** It may be closing because another one has opened. */
  protected closeMenu(menu: string): void {
    // With one card's menu just replaced by another's, the late close of the first finds a
    // different name here and changes nothing.
    this.openMenu.update((open) => (open === menu ? undefined : open));
  }

  protected toggleWholeCard({ target }: Event, task: Task): void {
    // closest also catches a click on an icon inside a button, whose target is the icon and not
    // the button.
    if (target instanceof Element && !target.closest('button, input, textarea'))
      this.board.toggleTaskSelection(task.id);
  }

  protected changeTask({ id }: Task, changes: TaskChanges): void {
    this.board.change([id], changes);
  }

  protected changeSelected(changes: TaskChanges): void {
    // Must come before clearSelection, which would leave no ids to change. Clearing then also
    // closes the "bulk" menu through openMenu.
    this.board.change(this.board.selectedTaskIds(), changes);
    this.board.clearSelection();
  }

  protected startEditingNote(event: Event, { id, notes }: Task): void {
    event.stopPropagation();
    this.tempNote.set(notes ?? '');
    this.editingNoteId.set(id);
    // The textarea is drawn only after editingNoteId has changed, so the focus waits for that
    // render. An event handler runs outside an injection context, so the injector is passed along.
    afterNextRender(() => this.noteBox()?.nativeElement.focus(), { injector: this.injector });
  }

  protected saveNote(event: Event, task: Task): void {
    event.stopPropagation();
    // An emptied draft is stored as an empty text; the notes member is not removed.
    this.changeTask(task, { notes: this.tempNote() });
    this.editingNoteId.set(undefined);
  }

  protected onDragStart(event: DragEvent, { id }: Task): void {
    // Selected text can be dragged within a note's editor.
    if (event.target !== event.currentTarget || !event.dataTransfer) return;
    event.dataTransfer.setData('text/plain', id);
    event.dataTransfer.effectAllowed = 'move';
    // The card's own menu would be left hanging while the card moves; the menu of the selection
    // may stay.
    this.openMenu.update((open) => (open === 'bulk' ? open : undefined));
    // Ends an edit without saving its draft.
    this.editingNoteId.set(undefined);
  }

  protected onDragOver(event: DragEvent, { id }: Column): void {
    // Browsers refuse a drop on an element whose dragover event is not cancelled.
    event.preventDefault();
    if (event.dataTransfer) event.dataTransfer.dropEffect = 'move';
    this.dragOverColumn.set(id);
  }

  protected onDrop(event: DragEvent, { id }: Column): void {
    event.preventDefault();
    this.dragOverColumn.set(undefined);
    // Gives an empty text when the drag carries no plain text. Text dragged from elsewhere does
    // get through, but it matches no task id, so the board stays as it is.
    const taskId = event.dataTransfer?.getData('text/plain');
    if (taskId) this.board.drop(taskId, id);
  }

  protected saveColumns(columns: readonly Column[]): void {
    this.board.saveColumns(columns);
    this.editsColumns.set(false);
  }

  protected saveTask(task: NewTaskForm): void {
    this.board.add(task);
    this.newTaskStatus.set(undefined);
  }
}
