/*
 * Keeps the list last fetched in a signal and fetches it anew after a successful deletion instead
 * of editing it. A failed refresh leaves the earlier list standing.
 */
import { ErrorHandler, inject, signal } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { explainedFailure } from '../../frame/api/failure-text';

/** A user's presets of one kind. A table works without them, so only their own list tells of a failure. */
export class SavedPresets<Preset extends { id?: string; name: string; fullName: string }> {
  private readonly errorHandler = inject(ErrorHandler);
  private readonly loaded = signal<Preset[]>([]);

  readonly all = this.loaded.asReadonly();
  readonly hasFailed = signal(false);

  constructor(
    private readonly kind: 'filter' | 'view',
    private readonly client: { list(): Observable<Preset[]>; delete(id: string): Observable<unknown> },
  ) {}

  /**
   * Catches its own failure. Otherwise delete, which awaits it inside its try, would report a
   * failed reload as a failed deletion.
   */
  async refresh(): Promise<void> {
    try {
      this.loaded.set((await firstValueFrom(this.client.list())) ?? []);
      this.hasFailed.set(false);
    } catch (failure) {
      this.hasFailed.set(true);
      console.error(`Error refreshing ${this.kind} presets:`, failure);
    }
  }

  async delete(name: string): Promise<void> {
    // The first preset that matches by either name is taken; without a match or an id, no request
    // is sent.
    const id = this.loaded().find((preset) => preset.fullName === name || preset.name === name)?.id;
    if (!id) return;
    try {
      await firstValueFrom(this.client.delete(id));
      await this.refresh();
    } catch (failure) {
      this.errorHandler.handleError(explainedFailure(`The ${this.kind} was not deleted.`, failure));
    }
  }
}
