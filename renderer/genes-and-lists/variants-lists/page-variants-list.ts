/*
 * Turns the namespace and name of an address into a request, loads the list for it and keeps list,
 * texts and address in step. The inputs set `request`, `request` starts `loaded`, and
 * `variantsList` decides how much of that the template may show. When the editor reports a change,
 * the request becomes one by id. If the answer then carries another name or owner, an effect moves
 * the address, and the new address makes the request one by name again.
 */
import { HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import {
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  linkedSignal,
  resource,
  untracked,
} from '@angular/core';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import type { ListDetails } from '#shared/api/list-fields';
import type { VariantsListData } from '#shared/api/variants-lists';
import { causeText, isRefusal } from '../../frame/api/failure-text';
import { VariantsListApiService } from './variants-list-api-service';
import { WITHOUT_ASKING } from '../../frame/browser/leave-guard';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { action } from '../../frame/loading/action';
import { keepUpToDate, valueIn } from '../../frame/loading/on-return';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Notice } from '../../frame/widgets/notice';
import { Page } from '../../frame/widgets/page';
import { ScreenState } from '../../frame/widgets/screen-state';
import { getListUrl, namespaceOfList } from './list-namespaces';
import { VariantsList } from './variants-list';
import { VariantsListsOverviewComponent } from './variants-lists-overview';

/**
 * `'id' in request` tells the two forms apart, both when loading and when wording a failure.
 */
type ListRequest = { namespace: string; name: string } | { id: number };

/** By its address: the overview of lists, the form for a new one, or one list in its editor. */
@Component({
  selector: 'app-page-variants-list',
  imports: [Notice, Page, RouterLink, ScreenState, VariantsList, VariantsListsOverviewComponent],
  template: `
    <app-page [heading]="texts().heading" [width]="displayMode() === 'create' ? 'form' : 'table'">
      @if (displayMode() === 'list-of-lists') {
        <a actions class="btn btn-primary" routerLink="_create">Create New List</a>
      }
      @if (error()) {
        <app-notice tone="error" icon>Error: {{ error() }}</app-notice>
      }
      @if (displayMode() === 'list-of-lists') {
        @defer (on immediate) {
          <app-variants-lists-overview [namespace]="namespace()" [user]="user()" />
        }
      } @else if (displayMode() === 'create') {
        <app-variants-list
          [isCreateMode]="true"
          [readonly]="false"
          [busy]="onListCreated.isRunning()"
          (listCreated)="onListCreated.run($event)"
        />
        @if (onListCreated.isRunning()) {
          <app-screen-state state="loading" heading="Creating variants list..." />
        }
      } @else if (variantsList(); as list) {
        <app-variants-list [listData]="list" [readonly]="false" (listUpdated)="onListUpdated($event)" />
      } @else if (loaded.isLoading()) {
        <app-screen-state state="loading" heading="Loading variants list..." />
      } @else if (error()) {
        <button type="button" class="btn self-start btn-sm" (click)="loaded.reload()">Try again</button>
      } @else {
        <app-notice tone="info" icon>No variants list found. Please check the URL.</app-notice>
      }
    </app-page>
  `,
})
export class PageVariantsListComponent {
  readonly namespace = input<string>();
  readonly name = input<string>();

  private readonly variantsListApi = inject(VariantsListApiService);
  private readonly seoTags = inject(SeoTagsService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Taken once from the snapshot, so it holds for the whole life of the component and needs no
   * signal.
   */
  private readonly isCreating = inject(ActivatedRoute).snapshot.url.at(-1)?.path === '_create';
  protected readonly user = inject(AppSignalStateService).user;

  /**
   * A namespace without a name still shows the overview, narrowed to that namespace.
   */
  protected readonly displayMode = computed(() => {
    if (this.isCreating) return 'create';
    return this.namespace() && this.name() ? 'single-list' : 'list-of-lists';
  });
  protected readonly texts = computed(() => {
    const [namespace, name] = [this.namespace(), this.name()];
    // The title is the heading unless a third argument is given. Only a single list has one: the
    // heading "anna / b" goes with the title "b - Variants List".
    const texts = (heading: string, description: string, title = heading) => ({ heading, description, title });
    if (this.isCreating) return texts('Create New Variants List', 'Create a new genetic variants list');
    if (!namespace) return texts('My Variants Lists', 'Browse all your genetic variants lists');
    if (!name) return texts(`${namespace} - Variants Lists`, `Browse variants lists in ${namespace}`);
    return texts(`${namespace} / ${name}`, 'View and manage your genetic variants list', `${name} - Variants List`);
  });

  /** The list of the address, and after a change that list by its id: the change may have been its name. */
  private readonly request = linkedSignal((): ListRequest | undefined => {
    const [namespace, name] = [this.namespace(), this.name()];
    // Undefined keeps the resource idle, so neither the overview nor the form for a new list loads
    // anything. A request set by hand stands until the address changes and this is computed again.
    return namespace && name && !this.isCreating ? { namespace, name } : undefined;
  });
  /**
   * A new request ends the wait for the one before, so a late answer to the older one is dropped.
   */
  protected readonly loaded = resource({ params: this.request, loader: ({ params }) => this.loadVariantsList(params) });

  /** While a list is read again it stays in its editor. It never stays under the address of another. */
  protected readonly variantsList = linkedSignal({
    source: this.loaded.snapshot,
    computation: (next, last): VariantsListData | undefined => {
      // Nothing is kept after a failure, so that the template gets as far as its button for
      // another try.
      if (next.status === 'error') return undefined;
      // A new request has no value while it loads. The last list then stays only if the address
      // still names it: reading list 1 again under anna/a keeps it, and moving on to anna/b drops
      // it.
      return (
        next.value ?? (this.loaded.isLoading() && last?.value && this.isAtAddress(last.value) ? last.value : undefined)
      );
    },
  });

  protected readonly onListCreated = action(
    async (request: ListDetails) => {
      const list = await this.variantsListApi.createVariantsList(request);
      // The user may have left while the list was being created, and must not be pulled back. The
      // address comes from the stored list, not from what was requested.
      if (!this.destroyRef.destroyed) await this.router.navigate(getListUrl(list));
    },
    (cause) => causeText(cause, 'Failed to create variants list'),
  );

  protected readonly error = computed(() => {
    // Without a failed load, the failure of creating a list is told, if there is one. A request by
    // id only follows a change, so its failure is worded as a reload.
    const [failure, request] = [this.loaded.error(), this.request()];
    if (!failure || !request) return this.onListCreated.failure();
    return causeText(failure, 'id' in request ? 'Failed to reload variants list' : 'Failed to load variants list');
  });

  constructor() {
    keepUpToDate({
      shown: () => valueIn(this.loaded),
      // By id, because a list that was renamed in the meantime can no longer be found under its
      // old name.
      read: () => this.variantsListApi.getVariantsListWithDetails(this.variantsList()?.id ?? 0),
      // Setting the resource changes its snapshot too, so `variantsList` follows, and with it the
      // effect that corrects the address.
      show: (list) => this.loaded.set(list),
    });
    // Runs again whenever the address changes the texts, as the component may stay in place
    // between two lists.
    effect(() => {
      this.seoTags.setTitle(`${this.texts().title} - Mirevo`);
      this.seoTags.setDescription(this.texts().description);
    });
    effect(() => {
      const list = this.variantsList();
      // The comparison reads the address. If it were tracked, a change of address would start this
      // effect as well, and not only another list.
      untracked(() => {
        // The former address no longer names the list, so it is replaced and leaves no step in the
        // browser's history.
        if (list && !this.isAtAddress(list))
          void this.router.navigate(getListUrl(list), { replaceUrl: true, ...WITHOUT_ASKING });
      });
    });
  }

  protected onListUpdated(id: number): void {
    // Each call passes a new object, which counts as a change even when the id is the same, so a
    // second edit in a row loads again.
    this.request.set({ id });
  }

  /**
   * Compares exactly, upper and lower case included. A list that is found under a differently
   * written address is moved to its own.
   */
  private isAtAddress(list: VariantsListData): boolean {
    return namespaceOfList(list) === this.namespace() && list.name === this.name();
  }

  private async loadVariantsList(request: ListRequest): Promise<VariantsListData> {
    if ('id' in request) return this.variantsListApi.getVariantsListWithDetails(request.id);
    try {
      return await this.variantsListApi.getVariantsListByNamespaceAndNameWithDetails(request.namespace, request.name);
    } catch (failure) {
      // Whoever is not signed in is refused, whether the list exists or not.
      const isMissing = failure instanceof HttpErrorResponse && failure.status === HttpStatusCode.NotFound;
      if (isMissing || isRefusal(failure)) this.seoTags.status(HttpStatusCode.NotFound);
      // The failure is passed on, so that the resource turns to its error state and the page can
      // word the cause.
      throw failure;
    }
  }
}
