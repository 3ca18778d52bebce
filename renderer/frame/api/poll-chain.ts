export interface PollPlan<Answer> {
  request(): Promise<Answer>;
  /** Applies an answer; returns the milliseconds until the next request, or null to end the chain. */
  onAnswer(answer: Answer): number | null;
  /** Returns the same for a failed request. */
  onFailure(failure: unknown): number | null;
}

/** Asks again and again, each time only after the last answer. What a stopped or replaced chain still hears is dropped. */
export class PollChain {
  private generation = 0;
  private timer: ReturnType<typeof setTimeout> | undefined;

  /** Replaces the running chain. */
  start<Answer>(plan: PollPlan<Answer>): void {
    this.stop();
    void this.step(plan, this.generation);
  }

  /** Replaces the running chain with one whose first request waits. */
  startAfter<Answer>(delayMs: number, plan: PollPlan<Answer>): void {
    this.stop();
    this.schedule(plan, this.generation, delayMs);
  }

  stop(): void {
    this.generation++;
    clearTimeout(this.timer);
  }

  private async step<Answer>(plan: PollPlan<Answer>, generation: number): Promise<void> {
    const delayMs = await plan.request().then(
      (answer) => (generation === this.generation ? plan.onAnswer(answer) : null),
      (failure: unknown) => (generation === this.generation ? plan.onFailure(failure) : null),
    );
    if (delayMs !== null && generation === this.generation) this.schedule(plan, generation, delayMs);
  }

  private schedule<Answer>(plan: PollPlan<Answer>, generation: number, delayMs: number): void {
    this.timer = setTimeout(() => void this.step(plan, generation), delayMs);
  }
}
