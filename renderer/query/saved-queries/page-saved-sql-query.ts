import { Component } from '@angular/core';
import { SavedSqlQueryBrowserComponent } from './saved-sql-query-browser';

@Component({
  selector: 'app-page-saved-query',
  imports: [SavedSqlQueryBrowserComponent],
  host: { class: 'mx-auto block w-full max-w-3xl p-6' },
  template: `<app-saved-sql-query-browser />`,
})
export class PageSavedSqlQueryComponent {}
