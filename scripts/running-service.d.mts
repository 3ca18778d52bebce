/**
 * Gives TypeScript the types of running-service.mjs, which is plain JavaScript.
 */
export const STILL_RUNS: string;
export function isServiceRunning(folder: string): boolean;
