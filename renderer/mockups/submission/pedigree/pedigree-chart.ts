/*
 * Keeps a family, its layout and the view on it in signals. The layout is computed from the
 * persons, so adding one draws the whole tree anew, while dragging and zooming change just the
 * transform. A press, its moves and its release share dragAt and hasMoved, and the click that
 * follows reads hasMoved to tell a drag from a choice.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePlus } from '@ng-icons/lucide';
import { DEMO_FAMILY } from './demo-family';
import { layoutPedigree, type PedigreePerson } from './pedigree-layout';
import { NewMemberDialog } from './new-member-dialog';

const SEX_SIGNS: Record<PedigreePerson['sex'], string> = { male: '🟦', female: '🔴', unknown: '🔷' };
const STATUS_COLORS: Record<PedigreePerson['status'], string> = {
  affected: 'text-error',
  unaffected: 'text-success',
  carrier: 'text-warning',
};
/** A hand that clicks is never quite still. */
const STILL_PX = 2;

/** A family tree that can be moved, zoomed and added to. */
@Component({
  selector: 'app-pedigree-chart',
  imports: [NewMemberDialog, NgIcon, TitleCasePipe],
  viewProviders: [provideIcons({ lucidePlus })],
  host: { class: 'panel flex h-[min(44rem,85dvh)] flex-col overflow-clip md:flex-row' },
  templateUrl: './pedigree-chart.component.html',
})
export class PedigreeChartComponent {
  protected readonly sexSigns = SEX_SIGNS;
  protected readonly statusColors = STATUS_COLORS;

  protected readonly persons = signal(DEMO_FAMILY);
  protected readonly layout = computed(() => layoutPedigree(this.persons()));
  private readonly selectedId = signal<string | undefined>(undefined);
  /**
   * Looked up by id at each change, and undefined while nobody is selected.
   */
  protected readonly selected = computed(() => this.persons().find(({ id }) => id === this.selectedId()));
  protected readonly showAddModal = signal(false);

  private readonly pan = signal({ x: 100, y: 50 });
  private readonly scale = signal(1);
  /**
   * The translation comes before the scale, so a drag of 10 pixels shifts the tree by 10 at
   * whatever zoom.
   */
  protected readonly transform = computed(
    () => `translate(${this.pan().x}px, ${this.pan().y}px) scale(${this.scale()})`,
  );
  private dragAt: { x: number; y: number } | undefined;
  private hasMoved = false;

  protected startPan({ button, clientX: x, clientY: y }: PointerEvent): void {
    // Cleared for whichever button is pressed, though just the main one starts a drag.
    this.hasMoved = false;
    this.dragAt = button === 0 ? { x, y } : undefined;
  }

  protected movePan(event: PointerEvent): void {
    if (!this.dragAt) return;
    event.preventDefault();
    const [x, y] = [event.clientX - this.dragAt.x, event.clientY - this.dragAt.y];
    // The next move is measured from here, so the steps add up in pan and are not counted twice.
    this.dragAt = { x: event.clientX, y: event.clientY };
    // Once true it stays so until the next press, even if the pointer comes to rest again.
    this.hasMoved ||= Math.max(Math.abs(x), Math.abs(y)) > STILL_PX;
    this.pan.update((pan) => ({ x: pan.x + x, y: pan.y + y }));
  }

  protected endPan(): void {
    // Leaves hasMoved alone, because the click arrives after the release and still has to read it.
    this.dragAt = undefined;
  }

  protected zoom(event: WheelEvent): void {
    event.preventDefault();
    const step = event.deltaY < 0 ? 1 : -1;
    // Goes in tenths, and rounding keeps fractions from piling up: 1 becomes 1.1, then 1.2. The
    // limits are 0.5 and 3.
    this.scale.update((scale) => Math.min(Math.max(Math.round(scale * 10 + step) / 10, 0.5), 3));
  }

  /** Without an id nobody is selected. A click that ends a drag changes nothing. */
  protected select(event: Event, id?: string): void {
    event.stopPropagation();
    if (!this.hasMoved) this.selectedId.set(id);
  }

  protected selectByKey(event: Event, id: string): void {
    event.preventDefault();
    // Doesn't ask hasMoved, which may still be true from an earlier drag.
    this.selectedId.set(id);
  }

  protected add(person: PedigreePerson): void {
    this.persons.update((persons) => [...persons, person]);
    this.showAddModal.set(false);
  }
}
