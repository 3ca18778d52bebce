/*
 * Draws the open tabs as a scrolling strip and reports what the user does with them; it never
 * changes the tabs itself. Activating, closing and dropping leave as outputs that carry a tab id,
 * and the owner answers with new inputs. The id travels in the drag's own data, so the bar that
 * receives a drop need not be the one where the drag began. The only state kept here is whether
 * the strip is outlined as a target.
 */
import { Component, ElementRef, inject, input, output, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideX } from '@ng-icons/lucide';
import { RovingFocus } from '../../frame/widgets/roving-focus';
import type { EditorTab } from '../../notebook/layout/editor-tab';

/**
 * Marks drags of tabs, so that dragged files or text are ignored. It must stay lowercase, because
 * browsers lowercase the types they report.
 */
const TAB_DRAG_TYPE = 'application/tab-id';

/**
 * The wheel handler turns vertical turning into sideways scrolling. Listening for dragend on the
 * document removes the outline when a drag ends without a drop here.
 */
@Component({
  selector: 'app-tab-bar',
  imports: [NgIcon],
  hostDirectives: [RovingFocus],
  viewProviders: [provideIcons({ lucideX })],
  host: {
    class: 'flex min-w-0 flex-1 overflow-x-auto -outline-offset-2 outline-primary [scrollbar-width:none]',
    'aria-label': 'Open editors',
    '[class.outline-2]': 'isDropTarget()',
    '(wheel)': 'strip.scrollLeft = strip.scrollLeft + $event.deltaY',
    '(dragover)': 'acceptDrag($event)',
    '(dragleave)': 'leaveDrag($event)',
    '(document:dragend)': 'isDropTarget.set(false)',
    '(drop)': 'drop($event)',
  },
  templateUrl: './tab-bar.component.html',
})
export class TabBar {
  protected readonly strip = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly tabs = input<readonly EditorTab[]>([]);
  /** By the tabs' ids, where a tab's own title may not be enough. */
  readonly titles = input<ReadonlyMap<string, string>>(new Map());
  readonly activeTabId = input('');
  readonly tabActivated = output<string>();
  readonly tabClosed = output<string>();
  readonly tabDropped = output<string>();

  protected readonly isDropTarget = signal(false);

  protected close(tab: EditorTab, event: Event): void {
    event.preventDefault();
    // Outer handlers do not see the event, even when the tab cannot be closed.
    event.stopPropagation();
    if (tab.closable) this.tabClosed.emit(tab.id);
  }

  /** The focus would go with the tab, and the keyboard's user would start again at the top of the page. */
  protected closeByKey(tab: EditorTab, event: Event): void {
    const entries = [...this.strip.querySelectorAll<HTMLElement>('[role=tab]')];
    const index = this.tabs().indexOf(tab);
    // Focus moves before the tab is removed. Of A, B and C, closing B focuses C and closing C
    // focuses B. This relies on the elements standing in the order of the tabs.
    (entries[index + 1] ?? entries[index - 1])?.focus();
    this.close(tab, event);
  }

  protected press(tab: EditorTab, event: MouseEvent): void {
    // Button 1 is the middle one.
    if (event.button === 1) this.close(tab, event);
  }

  protected startDrag(tab: EditorTab, { dataTransfer }: DragEvent): void {
    if (!dataTransfer) return;
    dataTransfer.setData(TAB_DRAG_TYPE, tab.id);
    dataTransfer.effectAllowed = 'move';
  }

  protected acceptDrag(event: DragEvent): void {
    if (!event.dataTransfer?.types.includes(TAB_DRAG_TYPE)) return;
    // Without this the browser would not treat the strip as a target, and drop would not fire.
    event.preventDefault();
    event.dataTransfer.dropEffect = 'move';
    this.isDropTarget.set(true);
  }

  protected leaveDrag({ relatedTarget }: DragEvent): void {
    // The event also fires when the pointer passes onto a child, so the outline stays while the
    // element being entered lies within the strip.
    if (!(relatedTarget instanceof Node && this.strip.contains(relatedTarget))) this.isDropTarget.set(false);
  }

  protected drop(event: DragEvent): void {
    event.preventDefault();
    this.isDropTarget.set(false);
    const tabId = event.dataTransfer?.getData(TAB_DRAG_TYPE);
    // The data is an empty string when something other than a tab was dropped.
    if (tabId) this.tabDropped.emit(tabId);
  }
}
