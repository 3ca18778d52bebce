/*
 * Puts the saved query browser on a page of its own, with its inputs at their defaults.
 */
import { Component } from '@angular/core';
import { SavedSqlQueryBrowserComponent } from './saved-sql-query-browser';

@Component({
  selector: 'app-page-saved-query',
  imports: [SavedSqlQueryBrowserComponent],
  template: `<app-saved-sql-query-browser />`,
})
export class PageSavedSqlQueryComponent {}
