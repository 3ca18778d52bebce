/*
 * Loads the audit log through the shared API client and hands it to the template as a resource,
 * which carries the loading and error states along with the entries.
 */
import { Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { getLog, LOG_LENGTH } from '#shared/api/audit-log';
import { ApiHttp } from '../../../frame/api/api-http';
import { AppDatePipe } from '../../../frame/format/app-date-pipe';
import { LoadState } from '../../../frame/loading/load-state';
import { Page } from '../../../frame/widgets/page';
import { ScreenState } from '../../../frame/widgets/screen-state';
import { Section } from '../../../frame/widgets/section';

@Component({
  selector: 'app-page-log',
  imports: [AppDatePipe, LoadState, Page, RouterLink, ScreenState, Section],
  templateUrl: './page-log.component.html',
})
export class PageLogComponent {
  protected readonly logLength = LOG_LENGTH;
  private readonly api = inject(ApiHttp);

  /**
   * Without params the stream depends on no signal, so it runs once per component unless reloaded.
   */
  protected readonly entries = rxResource({ stream: () => this.api.call(getLog) });
}
