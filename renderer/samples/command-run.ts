import { computed, signal } from '@angular/core';
import { lastValueFrom } from 'rxjs';
import { causeText } from '../frame/api/failure-text';
import type { BulkCommand, SampleCommandExecutorApiService } from './sample-command-executor-api-service';

export interface CommandTarget {
  id: number;
  name: string;
}

/** One command for samples that are fixed at its start. However often it is sent, it reaches each of them once. */
export class CommandRun {
  readonly targets: readonly CommandTarget[];
  /** Those that failed, and those that were not tried. */
  readonly pending = signal<readonly CommandTarget[]>([]);
  readonly doneCount = computed(() => this.targets.length - this.pending().length);
  readonly failures = signal<readonly (CommandTarget & { reason: string })[]>([]);
  readonly isRunning = signal(false);

  private readonly executor: Pick<SampleCommandExecutorApiService, 'execute'>;
  private sending = Promise.resolve();
  private isStopped = false;

  constructor(executor: Pick<SampleCommandExecutorApiService, 'execute'>, targets: readonly CommandTarget[]) {
    this.executor = executor;
    this.targets = targets;
    this.pending.set(targets);
  }

  /** Sends to the pending ones, one after another. Never rejects. */
  send(command: BulkCommand, afterFailure: 'stop' | 'go on'): Promise<void> {
    if (!this.isRunning()) this.sending = this.sendInTurn(command, afterFailure);
    return this.sending;
  }

  /** Nothing further is sent. Settles when the request under way has its answer. */
  stop(): Promise<void> {
    this.isStopped = true;
    return this.sending;
  }

  private async sendInTurn(command: BulkCommand, afterFailure: 'stop' | 'go on'): Promise<void> {
    this.isRunning.set(true);
    this.failures.set([]);
    for (const target of this.pending()) {
      if (this.isStopped) break;
      try {
        await lastValueFrom(this.executor.execute({ ...command, sampleId: Number(target.id) }));
        this.pending.update((pending) => pending.filter((other) => other !== target));
      } catch (error) {
        console.error('Failed to execute command', error);
        this.failures.update((failures) => [...failures, { ...target, reason: causeText(error) }]);
        if (afterFailure === 'stop') break;
      }
    }
    this.isRunning.set(false);
  }
}
