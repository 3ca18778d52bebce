/*
 * Keeps the state of a board in signals and replaces arrays and sets instead of editing them, so
 * that everything computed from them follows. The tasks and the three filters feed filteredTasks,
 * which tasksByStatus then splits by column. The selection is a separate set of ids that does not
 * follow the tasks by itself: remove and drop update it, while change leaves it to the caller.
 */
import { computed, signal } from '@angular/core';
import {
  type Column,
  CURRENT_USER,
  DEMO_COLUMNS,
  demoTasks,
  isFound,
  type NewTaskForm,
  type Task,
  toTask,
} from './tasks';

export type TaskChanges = Partial<Pick<Task, 'status' | 'priority' | 'assignee' | 'notes'>>;

/** The board's columns and tasks, and which of them are shown and selected. */
export class TaskBoard {
  readonly columns = signal(DEMO_COLUMNS);
  /**
   * The time is read once, when the board is made, so the ages of the demo tasks count from then.
   */
  readonly tasks = signal<readonly Task[]>(demoTasks(Date.now()));
  readonly searchQuery = signal('');
  readonly assignedToMeOnly = signal(false);
  readonly urgentOnly = signal(false);
  /** Also tasks that the search or the filters hide. */
  readonly selectedTaskIds = signal<ReadonlySet<string>>(new Set());

  readonly filteredTasks = computed(() =>
    this.tasks().filter(
      (task) =>
        isFound(task, this.searchQuery()) &&
        (!this.assignedToMeOnly() || task.assignee === CURRENT_USER) &&
        (!this.urgentOnly() || task.priority === 'Urgent'),
    ),
  );
  /**
   * A status without shown tasks has no entry, so readers must expect undefined. Each group keeps
   * the order of the list.
   */
  readonly tasksByStatus = computed(() => Map.groupBy(this.filteredTasks(), ({ status }) => status));

  toggleTaskSelection(id: string): void {
    // With a set of one id this adds the id if it is missing and takes it out if it is there.
    this.selectedTaskIds.update((ids) => ids.symmetricDifference(new Set([id])));
  }

  clearSelection(): void {
    this.selectedTaskIds.set(new Set());
  }

  change(ids: Iterable<string>, changes: TaskChanges): void {
    // The ids may come from an iterable that can be walked only once, yet they are looked up for
    // each task.
    const changed = new Set(ids);
    this.tasks.update((tasks) => tasks.map((task) => (changed.has(task.id) ? { ...task, ...changes } : task)));
  }

  remove(ids: Iterable<string>): void {
    const removed = new Set(ids);
    this.tasks.update((tasks) => tasks.filter(({ id }) => !removed.has(id)));
    this.selectedTaskIds.update((selected) => selected.difference(removed));
  }

  /** One of several selected tasks takes the others along. */
  drop(id: string, status: string): void {
    const selected = this.selectedTaskIds();
    // With 1 and 4 selected, dropping 4 moves both and empties the selection; with only 1
    // selected, dropping 5 moves 5 and leaves 1 selected.
    const moved = selected.has(id) ? selected : new Set([id]);
    this.change(moved, { status });
    this.selectedTaskIds.set(selected.difference(moved));
  }

  /** The tasks of a removed column go back to the first one. */
  saveColumns(columns: readonly Column[]): void {
    const kept = new Set(columns.map(({ id }) => id));
    // Looks at all tasks and not at the filtered ones, or a hidden task would keep the id of a
    // column that is gone.
    const homeless = this.tasks().filter(({ status }) => !kept.has(status));
    this.change(
      homeless.map(({ id }) => id),
      { status: 'open' },
    );
    this.columns.set(columns);
  }

  add(form: NewTaskForm): void {
    this.tasks.update((tasks) => [...tasks, toTask(form)]);
  }
}
