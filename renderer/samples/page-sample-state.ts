/*
 * Holds the values of the sample on show as signals and does the requests that fill or change
 * them. Each value sits in a `Loaded`, which remembers the id it was asked for and cancels its
 * former request before it starts another. Reads and changes alike pass through `send`, where
 * failures are logged, put into `error` and reported. A change can outlast the page's stay on a
 * sample, so its answer is applied only after a look at the id that is current by then.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { computed, ErrorHandler, inject, Injectable, type Resource, signal } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import type { SampleDetails } from '#shared/sample';
import { ApiService } from '../frame/api/api-service';
import { VariantToSampleDbService } from './variant-to-sample-db-service';

const FAILURE = 'Something bad happened; please try again later.';

/**
 * Generic in the call itself, so one function serves requests of different answers and still ties
 * each handler to its own request's type.
 */
type Send = <Answer>(
  request: Observable<Answer>,
  onAnswer: (answer: Answer) => void,
  onFailure?: (cause: Error) => void,
) => Subscription;

/** What `<app-load-state>` shows in place of a value that is not there. */
type Load = Pick<Resource<unknown>, 'isLoading' | 'error'> & { reload(): void };

/** One value of one sample. Only the newest request's answer counts. */
class Loaded<Value> implements Load {
  /**
   * Undefined before the first answer, during a `load` and after a failed one.
   */
  readonly value = signal<Value | undefined>(undefined);
  readonly error = signal<Error | undefined>(undefined);
  /**
   * True whenever there is no error, even beside a value that has come. It tells something only
   * where the value is missing.
   */
  readonly isLoading = computed(() => !this.error());
  /** The sample that it was last asked for. */
  id?: string;
  private request?: Subscription;
  private readonly ask: (id: string) => Observable<Value>;
  private readonly send: Send;

  constructor(ask: (id: string) => Observable<Value>, send: Send) {
    this.ask = ask;
    this.send = send;
  }

  load(id: string): void {
    // Emptied before the request starts, so the former sample's value is not seen under the new
    // id.
    this.value.set(undefined);
    this.refresh(id);
  }

  /** The old value stays until the answer has come. */
  refresh(id: string): void {
    this.id = id;
    // This is what makes the newest request win: once unsubscribed, the older one can set neither
    // value nor error.
    this.request?.unsubscribe();
    this.error.set(undefined);
    // A failure leaves the value alone: after `load` that is undefined, after `refresh` it is
    // still the old one.
    this.request = this.send(
      this.ask(id),
      (answer) => this.value.set(answer),
      (cause) => this.error.set(cause),
    );
  }

  reload(): void {
    // Does nothing before the first load, as there is no id to ask for yet.
    if (this.id) this.load(this.id);
  }
}

/** What the frame and the tabs of the older sample page share. An id is the sample's number or its public id. */
@Injectable({ providedIn: 'root' })
export class PageSampleState {
  private readonly apiService = inject(ApiService);
  private readonly membership = inject(VariantToSampleDbService);
  private readonly errorHandler = inject(ErrorHandler);

  private readonly failure = signal<string | undefined>(undefined);
  /**
   * Must stay above the fields that read `this.loaded`, since initializers run from top to bottom.
   */
  private readonly loaded = {
    details: this.loadedBy((id) => this.apiService.sampleDetails(id)),
    files: this.loadedBy((id) => this.apiService.sampleFiles(id)),
    documents: this.loadedBy((id) => this.apiService.sampleDocuments(id)),
    events: this.loadedBy((sample) => this.apiService.events({ sample })),
    status: this.loadedBy((id) => this.membership.isImported(id)),
  };

  readonly details = this.loaded.details.value.asReadonly();
  readonly files = this.loaded.files.value.asReadonly();
  readonly documents = this.loaded.documents.value.asReadonly();
  readonly events = this.loaded.events.value.asReadonly();
  readonly v2sDbSampleStatus = this.loaded.status.value.asReadonly();
  /**
   * The entry for the details replaces the spread one, because its retry has to bring back the
   * status too. The spread also carries `status`, which the declared type hides.
   */
  readonly loads: Record<'details' | 'files' | 'documents' | 'events', Load> = {
    ...this.loaded,
    details: {
      isLoading: this.loaded.details.isLoading,
      error: this.loaded.details.error,
      reload: () => this.fetchDetails(this.loaded.details.id ?? ''),
    },
  };
  /** Set by the first failure, for good. */
  readonly error = this.failure.asReadonly();

  fetchDetails(id: string): void {
    this.loaded.status.load(id);
    this.loaded.details.load(id);
  }

  /** In place of older ones of the same sample. */
  showDetails(details: SampleDetails): void {
    // Sets the value only; the id and a request under way stay as they are.
    this.loaded.details.value.set(details);
  }

  fetchIsInSampleToVariantDb(id: string): void {
    // Refreshed, not loaded, so the known status stays visible until the new one arrives.
    this.loaded.status.refresh(id);
  }

  fetchFiles(id: string): void {
    this.loaded.files.load(id);
  }

  fetchDocuments(id: string): void {
    this.loaded.documents.load(id);
  }

  fetchEvents(id: string): void {
    this.loaded.events.load(id);
  }

  addEvent(event: Parameters<ApiService['addEvent']>[0]): void {
    const { events } = this.loaded;
    // Taken when the event is posted, to be compared with the id at the time of the answer.
    const shownId = events.id;
    this.send(this.apiService.addEvent(event), (stored) => {
      // A list that has not come yet counts as empty, so the stored event then becomes its only
      // entry.
      if (events.id === shownId) events.value.update((list = []) => [...list, stored]);
    });
  }

  addToSampleToVariantPopulationDb(id: string): void {
    this.changeMembership(id, this.membership.addSampleToPopulation(id));
  }

  removeIsInSampleToVariantPopulationDb(id: string): void {
    this.changeMembership(id, this.membership.removeSampleFromPopulation(id));
  }

  removeIsInSampleToVariantDb(id: string): void {
    this.changeMembership(id, this.membership.removeSample({ id, forceFullTableScan: false }));
  }

  /** Once the page has gone on to another sample, the reload would put this one's record under that address. */
  private changeMembership(id: string, request: Observable<unknown>): void {
    const { details } = this.loaded;
    const shownId = details.id;
    this.send(request, () => {
      // With 7 shown and a change made for public-7, the reload follows if the page is still at 7
      // or has moved to public-7, but not if it is at 8.
      if (details.id === shownId || details.id === id) this.fetchDetails(id);
    });
  }

  private loadedBy<Value>(ask: (id: string) => Observable<Value>): Loaded<Value> {
    return new Loaded(ask, (request, onAnswer, onFailure) => this.send(request, onAnswer, onFailure));
  }

  private send<Answer>(
    request: Observable<Answer>,
    onAnswer: (answer: Answer) => void,
    onFailure?: (cause: Error) => void,
  ): Subscription {
    return request.subscribe({
      next: onAnswer,
      error: (cause: Error) => {
        // An error that is no HTTP response has no status and is logged as 0.
        console.error(`Backend returned code ${cause instanceof HttpErrorResponse ? cause.status : 0}, `);
        this.failure.set(FAILURE);
        // The caller gets the original error, with its status, while the error handler gets the
        // general text with the original as its cause.
        onFailure?.(cause);
        this.errorHandler.handleError(new Error(FAILURE, { cause }));
      },
    });
  }
}
