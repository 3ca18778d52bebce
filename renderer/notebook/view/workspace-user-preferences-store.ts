import { Injectable, signal } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class WorkspaceUserPreferencesStore {
  private readonly embedded = signal(true);

  /** False sends loci and files to a desktop IGV instead. */
  readonly useEmbeddedIgv = this.embedded.asReadonly();

  toggleUseEmbeddedIgv(): void {
    this.embedded.update((embedded) => !embedded);
  }
}
