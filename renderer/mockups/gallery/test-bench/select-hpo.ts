/*
 * Offers matching phenotype terms while the user types and hands the chosen one to the parent
 * through an output. Input events go into a subject, whose pipeline waits for a pause, asks the
 * search endpoint and puts the answer into the signal that the popup list is drawn from. Choosing
 * a term emits it, calls off the pending search and empties both list and field, while a click
 * outside empties just the list.
 */
import { Component, ElementRef, inject, output, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideSearch } from '@ng-icons/lucide';
import { EMPTY, Subject, switchMap, timer } from 'rxjs';
import { findPhenotypes } from '#shared/api/terms';
import type { DefinedPhenotype } from '#shared/phenotype-terms';
import { ApiHttp } from '../../../frame/api/api-http';
import { ClickOutsideDirective } from '../../../frame/directives/click-outside';
import { injectReportingFailure } from '../../../frame/loading/reporting-failure';

const TYPING_PAUSE_MS = 400;

/** Finds a phenotype term by its code or a part of its name. */
@Component({
  selector: 'app-select-hpo',
  imports: [ClickOutsideDirective, NgIcon],
  viewProviders: [provideIcons({ lucideSearch })],
  host: { class: 'block w-full' },
  template: `
    <div class="relative" (appClickOutside)="suggestions.set([])">
      <label class="input w-full">
        <ng-icon name="lucideSearch" size="14" class="text-muted!" />
        <input
          #field
          autocomplete="off"
          placeholder="select hpo"
          aria-label="Phenotype term"
          (input)="typed.next($event)"
        />
      </label>
      @if (suggestions().length > 0) {
        <ul class="popup absolute inset-x-0 top-full z-10 mt-1 max-h-80 overflow-y-auto wrap-anywhere">
          @for (term of suggestions(); track term.id) {
            <li>
              <button type="button" class="popup-item flex-col items-start gap-0" (click)="selected(term)">
                <b>{{ term.id }}: {{ term.name }}</b>
                <span class="text-xs text-muted">{{ term.definition }}</span>
              </button>
            </li>
          }
        </ul>
      }
    </div>
  `,
})
export class SelectHpoComponent {
  private readonly http = inject(ApiHttp);
  private readonly reportingFailure = injectReportingFailure();
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  readonly emitHpo = output<DefinedPhenotype>();

  protected readonly suggestions = signal<readonly DefinedPhenotype[]>([]);
  /** Undefined calls off whatever is still being asked. */
  protected readonly typed = new Subject<Event | undefined>();

  constructor() {
    const find = (event: Event) => {
      console.log('value: ', event);
      const query = { q: this.field().nativeElement.value };
      return this.reportingFailure('The terms could not be searched.', this.http.call(findPhenotypes, { query }));
    };
    // The outer switchMap drops the running timer or request at each new event. With keystrokes at
    // 0 and 300 ms, one search starts, at 700 ms, and a slow answer to older text can't overwrite
    // a newer one.
    this.typed
      .pipe(
        switchMap((event) => (event ? timer(TYPING_PAUSE_MS).pipe(switchMap(() => find(event))) : EMPTY)),
        takeUntilDestroyed(),
      )
      .subscribe((terms) => {
        console.log('event: ', terms);
        if (terms) this.suggestions.set(terms);
      });
  }

  protected selected(term: DefinedPhenotype): void {
    this.emitHpo.emit(term);
    // Must come before the list is emptied for good: a request still under way would otherwise
    // fill it again after the choice. Setting the field's value from code fires no input event, so
    // clearing it starts no new search.
    this.typed.next(undefined);
    this.suggestions.set([]);
    this.field().nativeElement.value = '';
  }
}
