/*
 * Holds the user settings in one signal that the stars, the menu and the dialog read.
 * `ensureLoaded` fills it once, and both setters go through `change`, which edits the signal first
 * and then lets the server's answer replace it.
 */
import { inject, Injectable, signal } from '@angular/core';
import { defer, type Observable, of, tap } from 'rxjs';
import { sameSemanticDescriptor } from '#shared/semantic-descriptor';
import type { SemanticDescriptor } from '#shared/table-database';
import type { DefaultViewPreset, UserSettings } from '#shared/view-preset';
import { UserSettingsRepository } from './user-settings-repository';

/** The signed-in user's default view for each table type. A change shows at once, before the server answers. */
@Injectable({ providedIn: 'root' })
export class UserSettingsService {
  private readonly repository = inject(UserSettingsRepository);
  /**
   * Null means not loaded, or dropped after a failed change; in both cases the next `ensureLoaded`
   * asks the server.
   */
  private readonly stored = signal<UserSettings | null>(null);
  private changesSent = 0;

  readonly settings = this.stored.asReadonly();

  ensureLoaded(): Observable<UserSettings> {
    const settings = this.stored();
    if (settings) return of(settings);
    // `defer` takes the count of changes when someone subscribes, not when the method is called,
    // so it matches the moment the request starts.
    return defer(() => {
      const changesBefore = this.changesSent;
      return this.repository.getUserSettings().pipe(
        tap((answer) => {
          // An answer from before a change would undo it.
          if (this.changesSent === changesBefore) this.stored.set(answer);
        }),
      );
    });
  }

  /**
   * Null covers settings not yet loaded as well as a table type without a default.
   */
  defaultViewPresetFor(descriptor: SemanticDescriptor | null | undefined): string | null {
    const defaults = this.stored()?.defaultViewPresets;
    const entry = defaults?.find(({ semanticDescriptor }) => sameSemanticDescriptor(semanticDescriptor, descriptor));
    return entry?.selectedColumnsFullName ?? null;
  }

  setDefaultViewPreset(descriptor: SemanticDescriptor, fullName: string): void {
    const entry = { semanticDescriptor: descriptor, selectedColumnsFullName: fullName };
    this.change(descriptor, [entry], this.repository.setDefaultViewPreset(descriptor, fullName));
  }

  clearDefaultViewPreset(descriptor: SemanticDescriptor): void {
    this.change(descriptor, [], this.repository.clearDefaultViewPreset(descriptor));
  }

  /**
   * Drops the type's old entry and appends the new one, if any: setting A to z in [A→x, B→y] gives
   * [B→y, A→z], and clearing A gives [B→y].
   */
  private change(
    descriptor: SemanticDescriptor,
    entries: DefaultViewPreset[],
    request: Observable<UserSettings>,
  ): void {
    // Counted before the request goes out, so a load already under way sees a different number and
    // leaves the signal alone.
    this.changesSent++;
    const isOtherType = (entry: DefaultViewPreset) => !sameSemanticDescriptor(entry.semanticDescriptor, descriptor);
    // Settings that are not loaded stay null here and appear with the answer.
    this.stored.update(
      (settings) =>
        settings && {
          ...settings,
          defaultViewPresets: [...settings.defaultViewPresets.filter(isOtherType), ...entries],
        },
    );
    // After a failure the settings are forgotten rather than rolled back, so every default reads
    // as null until they are loaded again.
    request.subscribe({ next: (answer) => this.stored.set(answer), error: () => this.stored.set(null) });
  }
}
