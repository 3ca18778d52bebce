import { computed, signal } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { inTurn } from '#shared/in-turn';
import { isSame } from '#shared/merged';
import type { Workspace, WorkspaceVariant } from '#shared/workspace';
import { isOutdated } from '../../frame/loading/draft';

type VariantsChange = (variants: WorkspaceVariant[]) => WorkspaceVariant[];

/**
 * One visit to one workspace. Its requests run one at a time, so an older answer never overwrites a newer one,
 * and their answers change this object only, so nothing of it can reach the workspace that is opened next.
 */
export class WorkspaceSession {
  private readonly saved = signal<Workspace | null>(null, { equal: isUnchanged });
  private readonly unsaved = signal<readonly VariantsChange[]>([]);
  private readonly inTurn = inTurn();
  private readonly underWay = new Set<Promise<unknown>>();
  /** By revision, the next one where a change of this visit has made it. */
  private readonly ownSteps = new Map<number, number>();

  /** The server's record, with the changes that are still on their way. */
  readonly record = computed(() => {
    const saved = this.saved();
    const unsaved = this.unsaved();
    if (!saved || unsaved.length === 0) return saved;
    return { ...saved, variants: unsaved.reduce((variants, change) => change(variants), saved.variants ?? []) };
  });

  readonly hasLoadFailed = signal(false);

  constructor(
    readonly id: string,
    private readonly read: () => Observable<Workspace>,
  ) {}

  async load(): Promise<Workspace | null> {
    this.hasLoadFailed.set(false);
    try {
      return await this.inTurn(() => this.take(this.read()));
    } catch (failure) {
      this.hasLoadFailed.set(true);
      throw failure;
    }
  }

  /** Shows what others have changed meanwhile. What is on the screen stays when that fails. */
  refresh(): Promise<void> {
    return this.inTurn(() => this.readAgain());
  }

  /** The answer becomes the record. `shownAtOnce` holds until the request has ended, well or badly. */
  write<Answer extends Workspace | null>(request: Observable<Answer>, shownAtOnce?: VariantsChange): Promise<Answer> {
    if (shownAtOnce) this.unsaved.update((changes) => [...changes, shownAtOnce]);
    const change = this.inTurn(async () => {
      try {
        const answer = await this.take(request);
        const { previousRevision = 0, revision = 0 } = answer ?? {};
        if (revision > previousRevision) this.ownSteps.set(previousRevision, revision);
        return answer;
      } catch (failure) {
        // The user must see what stands in the way of their change.
        if (isOutdated(failure)) await this.readAgain();
        throw failure;
      } finally {
        this.unsaved.update((changes) => changes.filter((change) => change !== shownAtOnce));
      }
    });
    const end = () => this.underWay.delete(change);
    this.underWay.add(change);
    change.then(end, end);
    return change;
  }

  /** Resolves when every change under way is stored, and rejects with the first that is not. */
  async stored(): Promise<void> {
    await Promise.all(this.underWay);
  }

  /** What a revision that was read has become by the user's own changes alone. */
  withOwnChanges(revision: number | undefined): number | undefined {
    const next = revision === undefined ? undefined : this.ownSteps.get(revision);
    return next === undefined ? revision : this.withOwnChanges(next);
  }

  /** Resolves when every request made so far has ended. */
  settled(): Promise<void> {
    return this.inTurn(() => {});
  }

  private async take<Answer extends Workspace | null>(request: Observable<Answer>): Promise<Answer> {
    const answer = await firstValueFrom(request);
    this.saved.set(answer);
    return answer;
  }

  private async readAgain(): Promise<void> {
    if (this.saved()) await this.take(this.read()).catch(() => undefined);
  }
}

/** Every change gives a notebook another revision, but for a file that was looked at. */
function isUnchanged(one: Workspace | null, other: Workspace | null): boolean {
  if (!one?.revision || !other) return one === other;
  return one.revision === other.revision && isSame(one.files, other.files);
}
