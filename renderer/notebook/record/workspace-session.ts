import { computed, signal } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { inTurn } from '#shared/in-turn';
import type { Workspace, WorkspaceVariant } from '#shared/workspace';

type VariantsChange = (variants: WorkspaceVariant[]) => WorkspaceVariant[];

/**
 * One visit to one workspace. Its requests run one at a time, so an older answer never overwrites a newer one,
 * and their answers change this object only, so nothing of it can reach the workspace that is opened next.
 */
export class WorkspaceSession {
  private readonly saved = signal<Workspace | null>(null);
  private readonly unsaved = signal<readonly VariantsChange[]>([]);
  private readonly inTurn = inTurn();

  /** The server's record, with the changes that are still on their way. */
  readonly record = computed(() => {
    const saved = this.saved();
    const unsaved = this.unsaved();
    if (!saved || unsaved.length === 0) return saved;
    return { ...saved, variants: unsaved.reduce((variants, change) => change(variants), saved.variants ?? []) };
  });

  readonly hasLoadFailed = signal(false);

  constructor(readonly id: string) {}

  async load(request: Observable<Workspace>): Promise<Workspace | null> {
    this.hasLoadFailed.set(false);
    try {
      return await this.replace(request);
    } catch (failure) {
      this.hasLoadFailed.set(true);
      throw failure;
    }
  }

  /** The answer becomes the record. */
  replace(request: Observable<Workspace | null>): Promise<Workspace | null> {
    return this.inTurn(async () => {
      const answer = await firstValueFrom(request);
      this.saved.set(answer);
      return answer;
    });
  }

  /** Only one list is taken from the answer. `shownAtOnce` holds until the request has ended, well or badly. */
  updateList(
    list: 'variants' | 'files',
    request: Observable<Workspace>,
    shownAtOnce?: VariantsChange,
  ): Promise<Workspace> {
    if (shownAtOnce) this.unsaved.update((changes) => [...changes, shownAtOnce]);
    return this.inTurn(async () => {
      try {
        const answer = await firstValueFrom(request);
        this.saved.update((saved) => saved && { ...saved, [list]: answer[list] });
        return answer;
      } finally {
        this.unsaved.update((changes) => changes.filter((change) => change !== shownAtOnce));
      }
    });
  }

  /** Resolves when every request made so far has ended. */
  settled(): Promise<void> {
    return this.inTurn(() => {});
  }
}
