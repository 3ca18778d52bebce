/*
 * Lets a user mark rows and add a tier and a comment to a mark. Pressing the star changes the mark
 * at once and, for a new mark, opens a popup whose values are held apart from the row until they
 * are saved. Closing the popup without saving thus drops the edits but leaves the mark. There is
 * one popup for the whole table, so opening it for another row replaces what was typed.
 */
import { Component, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideStar, lucideX } from '@ng-icons/lucide';
import { Mark } from '../../../frame/genetics/mark';
import { belowElement, type Point, PointPopup } from '../../../table/menus/point-popup';
import { TierChoice } from '../../../table/row-actions/tier-choice';

/**
 * The values are also what a row stores. "None" is the default for a row without a tier, so it has
 * to stay among them.
 */
const TIERS = [
  { value: 'None', label: 'None', fill: 'bg-neutral' },
  { value: 'Tier 1', label: 'Tier 1', fill: 'bg-tier-1' },
  { value: 'Tier 2', label: 'Tier 2', fill: 'bg-tier-2' },
  { value: 'Tier 3', label: 'Tier 3', fill: 'bg-tier-3' },
  { value: 'Tier 4', label: 'Tier 4', fill: 'bg-tier-4' },
];

interface UserDirectoryRow {
  id: number;
  name: string;
  role: string;
  department: string;
  marked: boolean;
  tier?: string;
  comment?: string;
}

const ROWS: readonly UserDirectoryRow[] = [
  { id: 1, name: 'Ines Halloran', role: 'Data Engineer', department: 'Engineering', marked: false },
  { id: 2, name: 'Tobias Wrenfield', role: 'Product Manager', department: 'Product', marked: false },
  {
    id: 3,
    name: 'Amara Lindgren',
    role: 'UX Designer',
    department: 'Design',
    marked: true,
    tier: 'Tier 2',
    comment: 'Needs review next sprint.',
  },
  { id: 4, name: 'Pavel Ostrowe', role: 'QA Tester', department: 'Engineering', marked: false },
  { id: 5, name: 'Noor Castellane', role: 'Marketing Lead', department: 'Marketing', marked: false },
];

/** Marks rows for a later review. A new mark asks for a tier and a comment, beside its star. */
@Component({
  selector: 'app-mark-variant-mockup',
  imports: [Mark, NgIcon, PointPopup, TierChoice],
  viewProviders: [provideIcons({ lucideStar, lucideX })],
  host: { class: 'panel block overflow-hidden' },
  templateUrl: './mark-variant-mockup.component.html',
})
export class MarkVariantMockupComponent {
  protected readonly tiers = TIERS;
  protected readonly rows = signal(ROWS);
  protected readonly popup = signal<{ rowId: number; at: Point } | null>(null);
  /** What the popup holds until it is confirmed. */
  protected readonly comment = signal('');
  protected readonly tier = signal('None');

  protected toggleMark({ id, marked, comment = '', tier = 'None' }: UserDirectoryRow, star: Element): void {
    // The row passed in still shows the state before the press, so the check below asks whether
    // the mark was just removed.
    this.change(id, { marked: !marked });
    if (marked) {
      // Removing a mark closes the popup but leaves tier and comment on the row. If row 3 is
      // unmarked and marked again, the popup opens with Tier 2 and its old comment.
      this.closePopup();
      return;
    }
    const { x, y } = belowElement(star);
    this.comment.set(comment);
    this.tier.set(tier);
    this.popup.set({ rowId: id, at: { x: x + 10, y } });
  }

  protected savePopup(rowId: number): void {
    this.change(rowId, { comment: this.comment(), tier: this.tier() });
    this.closePopup();
  }

  /**
   * The typed values need no clearing, as they are filled anew from the row before the popup opens
   * again.
   */
  protected closePopup(): void {
    this.popup.set(null);
  }

  private change(id: number, fields: Partial<UserDirectoryRow>): void {
    // Copies the changed row and keeps the other row objects. An id that is not in the table
    // changes no row.
    this.rows.update((rows) => rows.map((row) => (row.id === id ? { ...row, ...fields } : row)));
  }
}
