/*
 * Lists accounts for administrators, ten to a page at first. Submitting the search, choosing a
 * page or changing the size goes through pagedSearch, which sets a new request and so triggers the
 * call below.
 */
import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { listAccounts } from '#shared/api/admin-lists';
import { ApiHttp } from '../../../frame/api/api-http';
import { LoadState } from '../../../frame/loading/load-state';
import { Page } from '../../../frame/widgets/page';
import { Pager } from '../../../frame/widgets/pager';
import { ScreenState } from '../../../frame/widgets/screen-state';
import { Section } from '../../../frame/widgets/section';
import { pagedSearch } from './paged-search';
import { SearchRow } from './search-row';

@Component({
  selector: 'app-page-admin-accounts',
  imports: [LoadState, Page, Pager, RouterLink, ScreenState, SearchRow, Section],
  templateUrl: './page-admin-accounts.component.html',
})
export class PageAdminAccountsComponent {
  private readonly http = inject(ApiHttp);

  /**
   * The request is passed on whole as query parameters, with the page counted from 0.
   */
  protected readonly list = pagedSearch(10, (query) => this.http.call(listAccounts, { query }));
}
