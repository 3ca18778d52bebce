/*
 * Loads one version of a hub database and derives the page from it. A change of owner, name or
 * version restarts `descriptionResource`, which looks up the newest version first when none is
 * given; the tabs and the list behind the row browser follow from the loaded record. The open tab
 * is separate state, taken from the address at the start and again after navigations.
 * `keepUpToDate` is given the means to read the shown version again and to put the result into the
 * same resource.
 */
import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { Component, computed, inject, input, signal } from '@angular/core';
import { rxResource, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationSkipped, Router, RouterLink } from '@angular/router';
import { map, of, switchMap, tap, throwError } from 'rxjs';
import { isAbsent } from '../../frame/api/failure-text';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { LoadState } from '../../frame/loading/load-state';
import { keepUpToDate, valueIn } from '../../frame/loading/on-return';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { ErrorPageComponent } from '../../frame/widgets/error-page';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { MarkdownBlock } from '../../frame/widgets/markdown-block';
import { Notice } from '../../frame/widgets/notice';
import { RovingFocus } from '../../frame/widgets/roving-focus';
import { pullCommand } from './hub-commands';
import { versionId } from './hub-id';
import { HubRowsBrowser } from './hub-rows-browser';
import { HubService } from './hub-service';
import { HubUsage } from './hub-usage';

/**
 * The fragments that can open a tab, and the source of the `Tab` type. The order on the screen is
 * set in `tabs`, not here.
 */
const TABS = ['description', 'license', 'columns', 'usage', 'browser'] as const;
type Tab = (typeof TABS)[number];

/** One version of a database: what is in it, under which licence, and a look at its rows. */
@Component({
  selector: 'app-page-hub-database',
  imports: [
    AppDatePipe,
    ErrorPageComponent,
    ExternalLinkComponent,
    HubRowsBrowser,
    HubUsage,
    LoadState,
    MarkdownBlock,
    Notice,
    RouterLink,
    RovingFocus,
  ],
  host: { class: 'mx-auto flex w-full max-w-7xl flex-1 flex-col gap-4 p-4 sm:p-6' },
  templateUrl: './page-hub-database.component.html',
})
export class PageHubDatabaseComponent {
  private readonly hub = inject(HubService);
  private readonly router = inject(Router);
  private readonly seoTags = inject(SeoTagsService);
  private readonly user = inject(AppSignalStateService).user;

  readonly owner = input.required<string>();
  readonly name = input.required<string>();
  /** Without one, the newest. */
  readonly version = input<string>();

  protected readonly descriptionResource = rxResource({
    params: () => ({ owner: this.owner(), name: this.name(), version: this.version() }),
    stream: ({ params: { owner, name, version } }) => {
      // The list comes newest first, so its first item is the one wanted: ['3', '2', '1'] gives
      // '3'. An empty list gives undefined, which the next step has to handle.
      const wanted = version ? of(version) : this.hub.findByOwnerAndName(owner, name).pipe(map(([newest]) => newest));
      return wanted.pipe(
        switchMap((version) =>
          version
            ? this.hub.findByOwnerAndNameAndVersion({ owner, name, version })
            : throwError(() => new HttpErrorResponse({ status: HttpStatusCode.NotFound })),
        ),
        tap({
          next: ({ description }) => this.describePage(description.title),
          error: (failure: unknown) => {
            console.error('The hub database could not be loaded:', failure);
            this.seoTags.status(404);
          },
        }),
      );
    },
  });
  /**
   * Reading `value()` of a resource that has failed throws, so `hasValue()` must be asked first.
   */
  protected readonly data = computed(() =>
    this.descriptionResource.hasValue() ? this.descriptionResource.value() : undefined,
  );
  /**
   * The version in the address counts even before the record is there. Without one, this stays
   * undefined until the newest record has loaded.
   */
  protected readonly shownVersion = computed(() => this.version() ?? this.data()?.description.version);
  /** The database as a list of one: a new version gets a new browser, without the rows of the last one. */
  protected readonly browsed = computed(() => {
    // Taken from the record and not from the input, so the list is empty while another version
    // loads, and the browser of the last one goes at once.
    const version = this.data()?.description.version;
    return version ? [{ owner: this.owner(), name: this.name(), version }] : [];
  });
  protected readonly fullId = computed(() =>
    versionId({ owner: this.owner(), name: this.name(), version: this.shownVersion() ?? '' }),
  );
  protected readonly pullCommand = computed(() => pullCommand(this.fullId(), 'mirevo.jar'));
  protected readonly notFound = {
    status: 404,
    title: 'Database Not Found',
    detail: 'Maybe you have no permissions or there is a typo in database name or version.',
  };
  protected readonly isAbsent = computed(() => isAbsent(this.descriptionResource.error()));
  protected readonly canEdit = computed(() => {
    const [user, owner] = [this.user(), this.owner()];
    return owner === user?.login || (owner.startsWith('@') && user?.organizations?.includes(owner.slice(1)) === true);
  });
  /**
   * Field initialisers run from top to bottom, and this one already calls `tabInAddress`, so
   * `router` has to be declared above it.
   */
  protected readonly activeTab = signal<Tab>(this.tabInAddress());
  /**
   * The third item of each entry says whether the tab is shown: the licence needs a text, and the
   * browser needs a record whose status is ACTIVE. While nothing is loaded, both are missing.
   */
  protected readonly tabs = computed(() => {
    const shown: [Tab, string, boolean][] = [
      ['description', 'Description', true],
      ['columns', 'Columns', true],
      ['license', 'License', Boolean(this.data()?.licenseText)],
      ['usage', 'Usage examples', true],
      ['browser', 'Browse', this.data()?.status === 'ACTIVE'],
    ];
    // Returning an empty list drops a hidden tab, so filtering and leaving out the flag take one
    // step.
    return shown.flatMap(([tab, label, isShown]) => (isShown ? { tab, label } : []));
  });

  constructor() {
    keepUpToDate({
      shown: () => valueIn(this.descriptionResource),
      // Asks for the version on the screen rather than the newest. A version published meanwhile
      // therefore does not replace the one being read, even when the address names none.
      read: () =>
        this.hub.findByOwnerAndNameAndVersion({
          owner: this.owner(),
          name: this.name(),
          version: this.shownVersion() ?? '',
        }),
      // Setting the value does not run the stream again, so a refresh causes no second request.
      show: (stored) => this.descriptionResource.set(stored),
    });
    // The router outlives this page, so the subscription must end with the component.
    // `takeUntilDestroyed` without an argument works only in an injection context, such as this
    // constructor.
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      // A link to the fragment that is already in the address is skipped, but must still open its tab.
      if (event instanceof NavigationEnd || event instanceof NavigationSkipped) this.activeTab.set(this.tabInAddress());
    });
  }

  /**
   * Only changes the address. Nothing is loaded until the `version` input changes.
   */
  protected showVersion(version: string): void {
    void this.router.navigate(['/hub', this.owner(), this.name(), version]);
  }

  /**
   * Parses the fragment from the router's current address. '#columns' gives 'columns'; an unknown
   * fragment, or none, gives 'description'.
   */
  private tabInAddress(): Tab {
    const { fragment } = this.router.parseUrl(this.router.url);
    return TABS.find((tab) => tab === fragment) ?? 'description';
  }

  private describePage(title = ''): void {
    this.seoTags.setTitle(`${this.name()} - ${title} - Variant Annotation, Mirevo Hub`);
    this.seoTags.setDescription(
      `Variant database ${this.name()} is present in the Mirevo Hub repository. It's easy to annotate your variants now with this database.`,
    );
  }
}
