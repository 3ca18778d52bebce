/*
 * Fills a table with the variants lists of one or several namespaces. The `lists` resource derives
 * the namespaces from the inputs and the session, and runs `loadLists` again when they change. The
 * template asks for an error first, because a failed resource has no value either and would
 * otherwise look as if it were still loading; an empty answer gets a notice of its own.
 */
import { Component, inject, input, resource } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { VariantsListData } from '#shared/api/variants-lists';
import type { SignedInUser } from '#shared/signed-in-user';
import { causeText } from '../../frame/api/failure-text';
import { VariantsListApiService } from './variants-list-api-service';
import { AppDatePipe } from '../../frame/format/app-date-pipe';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Notice } from '../../frame/widgets/notice';
import { ScreenState } from '../../frame/widgets/screen-state';
import { Section } from '../../frame/widgets/section';
import { getListUrl, namespacesOfUser } from './list-namespaces';

/** The lists of one namespace, or without one those of all of the user's. */
@Component({
  selector: 'app-variants-lists-overview',
  imports: [AppDatePipe, Notice, RouterLink, ScreenState, Section],
  template: `
    @if (lists.error(); as error) {
      <app-notice tone="error" icon>Error: {{ causeText(error, 'Failed to load variants lists') }}</app-notice>
    } @else if (!lists.hasValue()) {
      <app-screen-state state="loading" heading="Loading variants lists..." />
    } @else if (lists.value().length === 0) {
      <app-notice tone="info" icon>No variants lists found.</app-notice>
    } @else {
      <app-section flush>
        <table class="list-table">
          <thead>
            <tr>
              <th>Name</th>
              <th>Title</th>
              <th>Owner</th>
              <th>Entries</th>
              <th>Visibility</th>
              <th>Created</th>
              <th class="text-right">Actions</th>
            </tr>
          </thead>
          <tbody>
            @for (list of lists.value(); track list.id) {
              <tr class="*:max-w-64 *:wrap-break-word even:bg-base-200/50">
                <td><a class="link link-primary link-hover" [routerLink]="getListUrl(list)">{{ list.name }}</a></td>
                <td>{{ list.title || '-' }}</td>
                <td>{{ list.ownerOrganization ? '@' + list.ownerOrganization.name : list.ownerUser.name }}</td>
                <td class="text-muted">n/a</td>
                <td>
                  <span class="tag" [class]="list.publiclyAvailable ? 'text-success' : 'text-warning'">{{
                    list.publiclyAvailable ? 'Public' : 'Private'
                  }}</span>
                </td>
                <td class="whitespace-nowrap">{{ list.createdDate | appDate }}</td>
                <td class="row-actions"><a class="btn btn-xs" [routerLink]="getListUrl(list)">View</a></td>
              </tr>
            }
          </tbody>
        </table>
      </app-section>
    }
  `,
})
export class VariantsListsOverviewComponent {
  readonly namespace = input<string>();
  readonly user = input<SignedInUser>();

  private readonly variantsListApi = inject(VariantsListApiService);
  private readonly userCheckDone = inject(AppSignalStateService).userCheckDone;
  /**
   * Templates reach only members of the class, so the imported functions are repeated as fields.
   */
  protected readonly getListUrl = getListUrl;
  protected readonly causeText = causeText;

  protected readonly lists = resource({
    params: () => {
      const [namespace, user] = [this.namespace(), this.user()];
      // Undefined keeps the loader from running, and the template shows the loading state
      // meanwhile. Without this wait, a page opened before the session is known would load as if
      // nobody were signed in. A user passed in makes the wait needless.
      if (!user && !this.userCheckDone()) return undefined;
      // A given namespace wins over the user's own ones.
      return namespace ? [namespace] : namespacesOfUser(user);
    },
    loader: ({ params }) => this.loadLists(params),
  });

  /**
   * Asks for one namespace after the other, so the rows follow the order of the namespaces: two
   * lists in the first and one in the second give three rows, the first two from the first. A
   * single failed request rejects the whole load, and the error replaces the table.
   */
  private async loadLists(namespaces: readonly string[]): Promise<VariantsListData[]> {
    console.debug('Loading the variants lists of', namespaces);
    const lists: VariantsListData[] = [];
    for (const namespace of namespaces) {
      const answer = await this.variantsListApi.getVariantsListByNamespaceAndNameAndVersion({ namespace });
      // An answer without `variantsLists` adds no rows.
      lists.push(...(answer.variantsLists ?? []));
    }
    return lists;
  }
}
