/*
 * Groups the submissions about a variant by condition and shows them in stages. Three signals hold
 * what the user has opened: the expanded groups, the groups whose reports are shown in full, and
 * whether groups beyond the limit are shown. The groups themselves are computed from the input, so
 * the signals refer to them by name.
 */
import { Component, computed, input, signal, type WritableSignal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown, lucideExternalLink } from '@ng-icons/lucide';
import { Mark } from '../../frame/genetics/mark';
import { outside } from '../links/outside-address';
import { clinvarGroups } from './clinvar-entries';
import { ClinvarEntryComponent } from './clinvar-entry';
import { DEMO_CLINVAR_ENTRIES } from './demo-entries';

const GROUP_LIMIT = 15;

/**
 * The template walks through these; count is the key under which a class is counted, the rest is
 * for display.
 */
const CLASSES = [
  { count: 'p', label: 'Pathogenic', hint: 'Pathogenic / Likely Pathogenic', color: 'text-pathogenic' },
  { count: 'u', label: 'VUS', hint: 'Uncertain Significance', color: 'text-uncertain' },
  { count: 'b', label: 'Benign', hint: 'Benign / Likely Benign', color: 'text-benign' },
] as const;

/** ClinVar's submissions about one variant, by condition. */
@Component({
  selector: 'app-clinvar-entries-list',
  imports: [ClinvarEntryComponent, Mark, NgIcon],
  viewProviders: [provideIcons({ lucideChevronDown, lucideExternalLink })],
  host: { class: '@container block wrap-anywhere' },
  templateUrl: './clinvar-entries-list.component.html',
})
export class ClinvarEntriesListComponent {
  /** A real page always binds a list, if only an empty one: the default is invented. */
  readonly variantEntries = input(DEMO_CLINVAR_ENTRIES);
  readonly significance = input<string>();
  readonly reviewStatus = input<string>();
  readonly variationId = input<number | string>();

  protected readonly classes = CLASSES;
  /**
   * How many reports an expanded group shows before the rest is asked for.
   */
  protected readonly entryLimit = 3;
  protected readonly variationAddress = (id: number | string) => outside('ncbi')`/clinvar/variation/${id}`;

  protected readonly expanded = signal<ReadonlySet<string>>(new Set());
  protected readonly shownInFull = signal<ReadonlySet<string>>(new Set());
  protected readonly showsAllGroups = signal(false);

  protected readonly groups = computed(() => clinvarGroups(this.variantEntries()));
  /**
   * An undefined end makes slice return all groups.
   */
  protected readonly shownGroups = computed(() =>
    this.groups().slice(0, this.showsAllGroups() ? undefined : GROUP_LIMIT),
  );
  /**
   * Asks about all groups, also those beyond the limit. So with 16 groups, opening the 15 visible
   * ones is not yet all. It is true for an empty list.
   */
  protected readonly allExpanded = computed(() => this.groups().every(({ name }) => this.expanded().has(name)));

  /**
   * Serves either set of names: a name that is in it goes out, one that is not comes in. The
   * result is a new set, which the signal needs in order to notice the change.
   */
  protected toggle(names: WritableSignal<ReadonlySet<string>>, name: string): void {
    names.update((before) => before.symmetricDifference(new Set([name])));
  }

  protected toggleAll(): void {
    if (this.allExpanded()) return this.expanded.set(new Set());
    // Groups beyond the limit are expanded too, so they have to be on screen. Collapsing doesn't
    // hide them again.
    this.showsAllGroups.set(true);
    this.expanded.set(new Set(this.groups().map(({ name }) => name)));
  }
}
