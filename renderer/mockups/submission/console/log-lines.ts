/*
 * Supplies the console's sources and its lines as plain data. The lines name a source by its id,
 * by which the console finds the label and the colour.
 */
import type { AppConsoleLevel } from '../../../frame/session/app-console';

/**
 * The source is any string to the compiler, so a misspelt id shows up only on the screen, as its
 * own label.
 */
export type LineTemplate = readonly [source: string, level: AppConsoleLevel, message: string];

export const SOURCES = [
  { id: 'system', name: 'System Daemon', color: 'text-muted' },
  { id: 'job-1', name: 'UI Build Pipeline', color: 'text-hue-1' },
  { id: 'job-2', name: 'Backend Tests', color: 'text-hue-2' },
  { id: 'job-3', name: 'Image Registry', color: 'text-hue-3' },
] as const;

export const FIRST_LINES: readonly LineTemplate[] = [
  ['system', 'info', 'Initializing Workspace output console...'],
  ['system', 'success', 'Detected 3 active background services.'],
];

/**
 * Follow the first lines after a short wait, as one batch.
 */
export const LATER_LINES: readonly LineTemplate[] = [
  ['job-1', 'info', 'Starting the development server of the user interface...'],
  ['job-2', 'info', 'Running the test suite in watch mode...'],
];

/**
 * Each line has the same chance, so a source with more lines speaks more often: `job-1` has three
 * of the ten, `job-3` two.
 */
export const LINE_TEMPLATES: readonly LineTemplate[] = [
  ['job-1', 'info', 'Compiling core components...'],
  ['job-1', 'success', 'Compiled 124 modules successfully in 430ms.'],
  ['job-1', 'warn', 'WARN: circular dependency detected in UserModule'],
  ['job-2', 'success', 'PASS tests/auth/auth-service.test.ts'],
  ['job-2', 'success', 'PASS tests/users/user-screen.test.ts'],
  ['job-2', 'error', 'FAIL tests/payments/payment-service.test.ts - Timeout exceeded'],
  ['job-3', 'info', 'Pushing layer 4b1c3e5d...'],
  ['job-3', 'warn', 'Retrying connection to registry.example.org (1/3)'],
  ['system', 'warn', 'Memory usage high: 85%'],
  ['system', 'info', 'Garbage collection cycle completed.'],
];
