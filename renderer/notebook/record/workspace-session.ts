import { computed, signal } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { inTurn } from '#shared/in-turn';
import { isSame } from '#shared/merged';
import type { Workspace, WorkspaceVariant } from '#shared/workspace';
import { isUnanswered, UnknownOutcome } from '../../frame/api/lost-answer';
import { isGone, isOutdated } from '../../frame/loading/draft';

export type VariantsChange = (variants: WorkspaceVariant[]) => WorkspaceVariant[];

/**
 * One visit to one workspace. Its requests run one at a time, so an older answer never overwrites a newer one,
 * and their answers change this object only, so nothing of it can reach the workspace that is opened next.
 */
export class WorkspaceSession {
  private readonly saved = signal<Workspace | null>(null, { equal: isUnchanged });
  private readonly unsaved = signal<readonly VariantsChange[]>([]);
  private readonly inTurn = inTurn();
  private readonly underWay = new Set<Promise<unknown>>();

  /** The server's record, with the changes that are still on their way. */
  readonly record = computed(() => {
    const saved = this.saved();
    const unsaved = this.unsaved();
    if (!saved || unsaved.length === 0) return saved;
    return { ...saved, variants: unsaved.reduce((variants, change) => change(variants), saved.variants ?? []) };
  });

  readonly hasLoadFailed = signal(false);
  /** Somebody has deleted it, or no longer shares it. */
  readonly isGone = signal(false);
  /** Whether the last change is stored. It is known again once the notebook has been read. */
  readonly isUncertain = signal(false);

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

  /**
   * Shows what others have changed meanwhile. What is on the screen stays when that fails. The answer is whether nothing
   * newer can be read.
   */
  async refresh(): Promise<boolean> {
    return (await this.inTurn(() => this.readAgain())) !== undefined || this.isGone();
  }

  /**
   * The answer becomes the record. `shownAtOnce` holds until the request has ended, well or badly. `isStored` tells from
   * the notebook whether a change whose answer was lost is there.
   */
  write(
    request: Observable<Workspace | null>,
    isStored: (now: Workspace) => boolean = () => false,
    shownAtOnce?: VariantsChange,
  ): Promise<Workspace | null> {
    if (shownAtOnce) this.unsaved.update((changes) => [...changes, shownAtOnce]);
    const change = this.inTurn(async () => {
      try {
        return await this.take(request);
      } catch (failure) {
        if (!isOutdated(failure) && !isUnanswered(failure)) throw failure;
        // The user must see what stands in the way of their change, and whether it was made.
        const now = await this.readAgain();
        if (isOutdated(failure)) throw failure;
        if (now && isStored(now)) return now;
        if (now || this.isGone()) throw failure;
        this.isUncertain.set(true);
        throw new UnknownOutcome(
          'The server does not answer. Whether it has your change will show when you return to this window.',
          { cause: failure },
        );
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

  /** Resolves when every request made so far has ended. */
  settled(): Promise<void> {
    return this.inTurn(() => {});
  }

  private async take<Answer extends Workspace | null>(request: Observable<Answer>): Promise<Answer> {
    const answer = await firstValueFrom(request);
    this.saved.set(answer);
    this.isGone.set(false);
    this.isUncertain.set(false);
    return answer;
  }

  private async readAgain(): Promise<Workspace | undefined> {
    if (!this.saved()) return undefined;
    try {
      return await this.take(this.read());
    } catch (failure) {
      if (isGone(failure)) this.isGone.set(true);
      return undefined;
    }
  }
}

/** Every change gives a notebook another revision, but for a file that was looked at. */
function isUnchanged(one: Workspace | null, other: Workspace | null): boolean {
  if (!one?.revision || !other) return one === other;
  return one.revision === other.revision && isSame(one.files, other.files);
}
