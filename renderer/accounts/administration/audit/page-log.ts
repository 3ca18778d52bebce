import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { catchError, EMPTY } from 'rxjs';
import { getLog, LOG_LENGTH } from '#shared/api/audit-log';
import { ApiHttp } from '../../../frame/api/api-http';
import { AppDatePipe } from '../../../frame/format/app-date-pipe';
import { Page } from '../../../frame/widgets/page';
import { ScreenState } from '../../../frame/widgets/screen-state';
import { Section } from '../../../frame/widgets/section';

@Component({
  selector: 'app-page-log',
  imports: [AppDatePipe, Page, RouterLink, ScreenState, Section],
  templateUrl: './page-log.component.html',
})
export class PageLogComponent {
  protected readonly logLength = LOG_LENGTH;
  protected readonly entries = toSignal(
    inject(ApiHttp)
      .call(getLog)
      .pipe(
        catchError((failure: unknown) => {
          console.error('Error occured', failure);
          return EMPTY;
        }),
      ),
  );
}
