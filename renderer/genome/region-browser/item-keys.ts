import { Directive, ElementRef, inject } from '@angular/core';

interface Stop {
  item: SVGElement;
  /** The middle of what the drawing shows of it. */
  x: number;
  y: number;
}

/**
 * The keyboard in a drawing, which is one stop of Tab however much it shows. Left and Right walk over the `data-item`s
 * of a `data-row` that are in view, Up and Down go to the nearest of another row, and Enter or Space clicks one.
 */
@Directive({
  selector: '[appItemKeys]',
  host: {
    tabindex: '0',
    role: 'application',
    // Browsers put a ring of their own around a drawing that was clicked.
    class: 'not-focus-visible:outline-none',
    '(keydown)': 'press($event)',
  },
})
export class ItemKeys {
  private readonly drawing = inject<ElementRef<Element>>(ElementRef).nativeElement;

  protected press(event: KeyboardEvent): void {
    if (event.altKey || event.ctrlKey || event.metaKey || !/^(Arrow.*|Enter| )$/.test(event.key)) return;
    event.preventDefault();
    const rows = this.rows();
    const rowAt = rows.findIndex((row) => row.some(({ item }) => item === event.target));
    const row = rows[rowAt] ?? [];
    const at = row.findIndex(({ item }) => item === event.target);
    const stop = row[at];
    if (!stop) return focus(rows[0]?.[0]);

    const nearest = (other: Stop[] = []) =>
      other.toSorted((a, b) => Math.abs(a.x - stop.x) - Math.abs(b.x - stop.x))[0];
    switch (event.key) {
      case 'ArrowLeft':
        return focus(row[at - 1]);
      case 'ArrowRight':
        return focus(row[at + 1]);
      case 'ArrowUp':
        return focus(nearest(rows[rowAt - 1]));
      case 'ArrowDown':
        return focus(nearest(rows[rowAt + 1]));
      default:
        stop.item.dispatchEvent(new MouseEvent('click', { bubbles: true, clientX: stop.x, clientY: stop.y }));
    }
  }

  private rows(): Stop[][] {
    const frame = this.drawing.getBoundingClientRect();
    const stops = [...this.drawing.querySelectorAll<SVGElement>('[data-item]')].flatMap((item) => {
      const box = item.getBoundingClientRect();
      const [left, right] = [Math.max(box.left, frame.left), Math.min(box.right, frame.right)];
      return left < right ? { item, x: (left + right) / 2, y: box.bottom } : [];
    });
    const rows = Map.groupBy(stops, ({ item }) => item.closest('[data-row]'));
    return [...rows.values()].map((row) => row.sort((a, b) => a.x - b.x));
  }
}

/** Only what the keys reach becomes a control: a chromosome has tens of thousands of items. */
function focus(stop: Stop | undefined): void {
  stop?.item.setAttribute('tabindex', '-1');
  stop?.item.setAttribute('role', 'button');
  stop?.item.focus();
}
