/*
 * Shows hub databases as links, either as a grid of cards or as a list of rows. The parent owns
 * all the data and passes in the databases, whether they are loading, and the view. Loading is
 * looked at first, then whether there are any databases, and only then the view. The card helpers
 * work from a single database and keep no state.
 */
import { Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { HubDatabase } from '#shared/api/hub';
import type { UploadedFileState } from '#shared/enumerations';

/** What a database's state is recognised by, before its access. */
const STATE_TINTS: Partial<Record<UploadedFileState, string>> = {
  DELETED: 'bg-error/10',
  DURING_UPLOAD: 'bg-accent/10',
  INVALID: 'bg-likely-pathogenic/10',
};

@Component({
  selector: 'app-databases-list',
  imports: [RouterLink],
  host: { class: 'block' },
  template: `
    @let shown = databases() ?? [];
    @if (loading()) {
      <p role="status" class="py-4 text-muted">Loading...</p>
    } @else if (shown.length === 0) {
      <p role="status" class="py-4 text-muted">No results found</p>
    } @else if (viewType() === 'grid') {
      <div class="grid grid-cols-[repeat(auto-fill,minmax(min(18rem,100%),1fr))] gap-3">
        @for (database of shown; track database.id) {
          <a
            class="flex flex-col gap-1 rounded-box border p-3 wrap-anywhere hover:border-primary"
            [class]="cardTint(database)"
            [routerLink]="addressOf(database)"
          >
            <h3 class="text-section">{{ database.name }}</h3>
            <p>{{ database.title }}</p>
            <p class="flex flex-wrap gap-1 empty:hidden">
              @if (database.status !== 'ACTIVE') {
                <span class="tag text-error">{{ database.status }}</span>
              }
              @for (label of database.labels; track $index) {
                <span class="tag block max-w-full truncate text-secondary">{{ label }}</span>
              }
            </p>
            <p class="mt-auto pt-1 text-xs text-muted">{{ cardFacts(database) }}</p>
          </a>
        }
      </div>
    } @else if (viewType() === 'list') {
      <div class="flex flex-col gap-1">
        @for (database of shown; track database.id) {
          <a
            class="flex flex-wrap items-baseline gap-x-3 gap-y-1 rounded-field border px-3 py-2 wrap-anywhere hover:border-primary"
            [class]="database.publiclyAvailable ? 'bg-base-200' : 'bg-likely-pathogenic/10'"
            [routerLink]="addressOf(database)"
          >
            <h3 class="text-section">{{ database.name }}</h3>
            <span class="min-w-0">{{ database.title }}</span>
            <span class="text-muted">By: {{ database.owner }}</span>
            @for (label of database.labels; track $index) {
              <span class="tag block max-w-full truncate text-secondary">{{ label }}</span>
            }
            <span class="ml-auto text-xs text-muted">
              @if (!database.publiclyAvailable) {
                <strong>Private</strong> •
              }
              @if (database.species) {
                Species: {{ database.species }} •
              }
              @if (database.genome) {
                Genome: {{ database.genome }} •
              }
              @if (database.version) {
                Version: {{ database.version }}
              }
            </span>
          </a>
        }
      </div>
    }
  `,
})
export class DatabasesList {
  /**
   * Null and undefined count as an empty list, so they read "No results found". A parent that
   * wants a failed request told apart from that must not show this component for it.
   */
  readonly databases = input.required<readonly HubDatabase[] | null | undefined>();
  /**
   * While this is true the databases are hidden, even if some are already there.
   */
  readonly loading = input.required<boolean>();
  /**
   * Only 'grid' and 'list' draw databases. With any other value nothing appears once there is
   * something to show.
   */
  readonly viewType = input<string>('grid');

  /**
   * Passed to the router as separate parts, so each is encoded as one segment of the path: owner
   * 'a', name 'b' and version '1' give `/hub/a/b/1`.
   */
  protected addressOf({ owner, name, version }: HubDatabase): string[] {
    return ['/hub', owner, name, version];
  }

  /**
   * The state wins over the access: a private INVALID database gets the tint of INVALID. Only a
   * state without a tint, such as ACTIVE, falls through to public or private.
   */
  protected cardTint({ status, publiclyAvailable }: HubDatabase): string {
    return STATE_TINTS[status] ?? (publiclyAvailable ? 'bg-base-200' : 'bg-amber/10');
  }

  /**
   * A public database of owner 'a' with species 'S', an undefined genome and version '2' gives
   * "By: a | Species: S | Version: 2". The false and undefined entries are not strings, so the
   * filter drops them.
   */
  protected cardFacts({ owner, publiclyAvailable, species, genome, version }: HubDatabase): string {
    const facts = [
      `By: ${owner}`,
      !publiclyAvailable && `'Private'`,
      species && `Species: ${species}`,
      genome && `Genome: ${genome}`,
    ];
    return [...facts, version ? `Version: ${version}` : ''].filter((fact) => typeof fact === 'string').join(' | ');
  }
}
