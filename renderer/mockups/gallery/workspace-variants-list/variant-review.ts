/*
 * Holds the review state of a demo workspace in signals and derives what a list shows from it.
 * Clicks and typed text go into writable signals, and the computed ones, such as the filtered rows
 * and the tier counts, follow when they are next read. Changes to a variant pass through one
 * private method, which drops them while the workspace is locked; filters, menus and unfolding do
 * not ask for the lock. Updates put copies in place of the old rows and workspace, so the imported
 * demo records keep their values.
 */
import { computed, signal } from '@angular/core';
import type { WorkspaceStatus } from '#shared/enumerations';
import { isSigned } from '#shared/signed-notebook';
import { toggled } from '../../../query/toggled';
import { demoVariants, demoWorkspace, type ReviewVariant, TIER_METADATA } from './variant-review-records';

const tierOf = ({ assessment_tier }: ReviewVariant) => assessment_tier ?? 'Unassigned';

/** What is shown of the demo workspace, and what its reviewer has changed. */
export class VariantReview {
  readonly workspace = signal(demoWorkspace);
  readonly variants = signal(demoVariants);
  /** Labels, in the order of their selection. */
  readonly selectedTiers = signal<readonly string[]>([]);
  readonly showRemoved = signal(false);
  readonly showInterestOnly = signal(false);
  readonly searchQuery = signal('');

  readonly expandedId = signal<string | undefined>(undefined);
  readonly activeMenuId = signal<string | undefined>(undefined);
  readonly expandedCommentsIds = signal<ReadonlySet<string>>(new Set());

  readonly isLocked = computed(() => isSigned(this.workspace().status));

  /**
   * Search, tier selection and the other filters leave these counts alone; only removed rows are
   * left out. A row without a tier counts as 'Unassigned', provided TIER_METADATA has that label.
   */
  readonly tierCounts = computed(() => {
    const active = this.variants().filter(({ isRemoved }) => !isRemoved);
    return new Map(TIER_METADATA.map(({ label }) => [label, active.filter((row) => tierOf(row) === label).length]));
  });

  readonly filteredVariants = computed(() => {
    const text = this.searchQuery().toLowerCase();
    const tiers = this.selectedTiers();
    // An absent field never matches, so a row without any of the four texts would stay hidden even
    // under an empty search.
    return this.variants().filter(
      (row) =>
        (this.showRemoved() || !row.isRemoved) &&
        (!this.showInterestOnly() || row.isOfInterest) &&
        [row.gene, row.hgvs_c, row.hgvs_p, row.position].some((value) => value?.toLowerCase().includes(text)) &&
        (tiers.length === 0 || tiers.includes(tierOf(row))),
    );
  });

  readonly filterSummary = computed(() => {
    const parts = [
      this.showRemoved() && 'Removed included',
      this.showInterestOnly() && 'Interest Only',
      this.selectedTiers().length > 0 && `Tiers: ${this.selectedTiers().join(', ')}`,
    ].filter(Boolean);
    return parts.length > 0 ? `Filters: ${parts.join(' • ')}` : 'Showing active variants';
  });

  changeStatus(status: WorkspaceStatus): void {
    // A locked workspace can still be archived. Any other status is dropped silently, without an
    // entry in the history.
    if (this.isLocked() && status !== 'ARCHIVED') return;
    this.workspace.update((workspace) => ({
      ...workspace,
      status,
      history: [...workspace.history, { status, user: 'Me', date: new Date() }],
    }));
  }

  toggleTierFilter(label: string): void {
    this.selectedTiers.update((tiers) => toggled(tiers, label));
  }

  /** While the row's menu is open, a click on the card only closes the menu. */
  toggleExpand(id: string): void {
    // Has to read the menu before the next line clears it, or the click that closes a menu would
    // also unfold the card.
    if (this.activeMenuId() !== id) this.expandedId.update((expanded) => (expanded === id ? undefined : id));
    this.activeMenuId.set(undefined);
  }

  toggleMenu(id: string): void {
    this.activeMenuId.update((active) => (active === id ? undefined : id));
  }

  toggleComments(id: string): void {
    // Takes the id out if it is there and adds it if not. The result is a new set, which the
    // signal needs to notice a change.
    this.expandedCommentsIds.update((ids) => ids.symmetricDifference(new Set([id])));
  }

  setTier({ id }: ReviewVariant, tier: string): void {
    this.change(id, () => ({ assessment_tier: tier }));
  }

  toggleRemoved({ id }: ReviewVariant): void {
    // Starts from the row in the signal, not the one passed in, so an outdated row cannot undo a
    // newer change.
    this.change(id, ({ isRemoved }) => ({ isRemoved: !isRemoved }));
    this.activeMenuId.set(undefined);
  }

  toggleInterest({ id }: ReviewVariant): void {
    this.change(id, ({ isOfInterest }) => ({ isOfInterest: !isOfInterest }));
    this.activeMenuId.set(undefined);
  }

  private change(id: string, changes: (row: ReviewVariant) => Partial<ReviewVariant>): void {
    if (this.isLocked()) return;
    this.variants.update((rows) => rows.map((row) => (row.id === id ? { ...row, ...changes(row) } : row)));
  }
}
