/*
 * Shows one owner's databases and, when that owner is the signed-in user, those of the user's
 * organisations as well. Two resources do the loading through HubService: one for the owner given
 * as input, one that walks through the organisations in the session's user. Both read the same
 * switch for databases that are not active, so flipping it reloads both, while the view type
 * changes the display alone. A failure of the main request replaces the main list with an error,
 * but a failure for one organisation stays within its own section.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, input, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { catchError, concatMap, from, map, of, scan, startWith, tap } from 'rxjs';
import type { HubDatabase } from '#shared/api/hub';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { LoadState } from '../../frame/loading/load-state';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Page } from '../../frame/widgets/page';
import { DatabasesList } from './databases-list';
import { HubService } from './hub-service';

/** An organisation's databases, or nothing where they could not be loaded. */
interface OfOrganization {
  org: string;
  /**
   * Absent after a failed request. An empty array is truthy, so an organisation without databases
   * still gets its list and not the error text.
   */
  annotations?: HubDatabase[];
}

/** The databases of a user or an organisation. Their owner also sees those of the own organisations. */
@Component({
  selector: 'app-page-hub-owner',
  imports: [DatabasesList, LoadState, Page, RouterLink],
  template: `
    <app-page width="table" [heading]="'Databases by ' + owner()">
      <button actions type="button" class="btn btn-sm" (click)="toggleView()">
        Switch to {{ viewType() === 'list' ? 'Cards' : 'List' }} View
      </button>
      <p>
        This is a list of databases submitted by {{ owner() }}. You can also view these databases
        <a routerLink="/hub/_browse" class="link link-primary link-hover" [queryParams]="{ owner: owner() }"
          >in a browser</a
        >.
      </p>
      @if (isOwn()) {
        <label class="flex w-fit items-center gap-2">
          <input
            #all
            type="checkbox"
            class="toggle toggle-sm"
            [checked]="showAllUserDatabases()"
            (change)="showAllUserDatabases.set(all.checked)"
          />
          Show Not-Active Databases
        </label>
      }
      @if (databases.error()) {
        <app-load-state failed="Could not load the databases." [of]="databases" />
      } @else {
        <app-databases-list
          [databases]="databases.hasValue() ? databases.value() : []"
          [loading]="databases.isLoading()"
          [viewType]="viewType()"
        />
      }
      @if (isOwn()) {
        <h2 class="mt-4 text-title">Your organization databases</h2>
        @for (one of ofOrganizations.value(); track one.org) {
          <section>
            <h3 class="mb-2 text-section">{{ one.org }}</h3>
            @if (one.annotations) {
              <app-databases-list [databases]="one.annotations" [loading]="false" [viewType]="viewType()" />
            } @else {
              <p role="alert" class="text-error">Could not load the databases.</p>
            }
          </section>
        }
      }
    </app-page>
  `,
})
export class PageHubOwnerComponent {
  private readonly hub = inject(HubService);
  private readonly seoTags = inject(SeoTagsService);
  /**
   * Keeps the requests for the organisations out of server rendering.
   */
  private readonly isBrowser = injectIsBrowser();
  private readonly user = inject(AppSignalStateService).user;

  readonly owner = input.required<string>();

  protected readonly viewType = signal<'grid' | 'list'>('grid');
  protected readonly showAllUserDatabases = signal(false);
  /**
   * With nobody signed in the right side is undefined, which never equals the required string, so
   * the page counts as someone else's.
   */
  protected readonly isOwn = computed(() => this.owner() === this.user()?.login);

  protected readonly databases = rxResource({
    // The stream does not read the login, but its presence here makes the list load again when the
    // user signs in or out.
    params: () => ({ owner: this.owner(), all: this.showAllUserDatabases(), user: this.user()?.login }),
    stream: ({ params: { owner, all } }) =>
      this.hub.findByOwner(owner, all).pipe(
        catchError((failure: unknown) => {
          console.error('The databases could not be loaded:', failure);
          this.seoTags.status(404);
          // A 404 becomes an empty list, so the template shows the list component and not the load
          // error.
          if (failure instanceof HttpErrorResponse && failure.status === 404) return of([]);
          // Thrown again so that the resource enters its error state, which the template checks
          // before it reads the value.
          throw failure;
        }),
        tap((found) => found.length === 0 && this.seoTags.status(404)),
      ),
  });

  /**
   * The list grows by one entry at a time: for organisations a and b it is [], then [a], then [a,
   * b]. The error is caught inside the inner pipe, so a failed organisation yields an entry
   * without databases and the next one is still asked for.
   */
  protected readonly ofOrganizations = rxResource({
    params: () => {
      // Falls back to an empty array on the server, on another owner's page and for a user without
      // organisations. The stream then gives just its starting empty list.
      const names = (this.isBrowser && this.isOwn() && this.user()?.organizations) || [];
      return { names, all: this.showAllUserDatabases() };
    },
    defaultValue: [],
    // One after the other, each shown as it comes.
    stream: ({ params: { names, all } }) =>
      from(names).pipe(
        concatMap((org) =>
          this.hub.findByOwner(`@${org}`, all).pipe(
            map((annotations): OfOrganization => ({ org, annotations })),
            catchError(() => of<OfOrganization>({ org })),
          ),
        ),
        scan((all: OfOrganization[], one) => [...all, one], []),
        // There may be none at all.
        startWith([]),
      ),
  });

  protected toggleView(): void {
    this.viewType.update((view) => (view === 'grid' ? 'list' : 'grid'));
  }
}
