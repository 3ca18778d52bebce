/**
 * Runs the operation at least once and at most `attempts` times, then rethrows the latest error.
 * Waits double from `baseDelayMs`: with 1000 and a cap of 3000 they are about 1000, 2000 and 3000
 * ms. The jitter of up to 15% is applied after the cap, so a wait can exceed `maxDelayMs`.
 */
export async function retryWithBackoff<Result>(
  operation: () => Promise<Result>,
  attempts: number,
  baseDelayMs: number,
  maxDelayMs = Infinity,
  shouldRetry: (error: unknown) => boolean = () => true,
): Promise<Result> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await operation();
    } catch (error) {
      if (attempt >= attempts || !shouldRetry(error)) throw error;
    }
    // The jitter keeps parts that failed together from returning together.
    const delay = Math.min(baseDelayMs * 2 ** (attempt - 1), maxDelayMs) * (0.85 + Math.random() * 0.3);
    await new Promise((resolve) => setTimeout(resolve, delay));
  }
}
