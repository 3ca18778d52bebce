/*
 * Holds the sample jobs and the pure functions that filter, cancel and list them. The caller owns
 * the current list: filtering and cancelling take it as an argument and give back a result,
 * leaving the array and its jobs as they were. Ages are fixed once, when the module loads, so the
 * times of the jobs keep their distances from each other.
 */
import { searchRows } from './search-rows';

/**
 * A constant object and a type share this name, so JobStatus.RUNNING works as a value and
 * JobStatus as the union of the keys. Each key must equal its value, since the type is built from
 * the keys while the data holds the values.
 */
export const JobStatus = {
  PENDING: 'PENDING',
  RUNNING: 'RUNNING',
  SUCCEEDED: 'SUCCEEDED',
  FAILED: 'FAILED',
  CANCELLED: 'CANCELLED',
  STALE: 'STALE',
} as const;
export type JobStatus = keyof typeof JobStatus;

export const BackendType = { LOCAL: 'LOCAL' } as const;
export type BackendType = keyof typeof BackendType;

/**
 * A list is the one kind of object allowed here, and valueRows relies on that when it tests for
 * objects.
 */
type JobValue = string | number | boolean | readonly string[];

export interface MockupJob {
  id: string;
  pipeline: string;
  params: Readonly<Record<string, JobValue>>;
  metadata: Readonly<Record<string, JobValue>>;
  resources: Readonly<Record<string, JobValue>>;
  status: JobStatus;
  backend: BackendType;
  /**
   * Free text, such as 45% or a sentence about the current step, so it can't be read as a number.
   */
  progress: string;
  errorMessage?: string;
  exitCode?: number;
  createdAt: string;
  /**
   * Absent while the job waits. A job cancelled in that state gets an end but still no start.
   */
  startedAt?: string;
  completedAt?: string;
  heartbeatAt?: string;
  outputPaths?: Readonly<Record<string, string>>;
}

const LOADED_AT = Date.now();
/**
 * Counts back from the load time, not from the call: minutesAgo(120) is two hours before loading,
 * however long the page has been open.
 */
const minutesAgo = (minutes: number) => new Date(LOADED_AT - minutes * 60_000).toISOString();

export const MOCKUP_JOBS: readonly MockupJob[] = [
  {
    id: 'job-9f8e7d6c',
    pipeline: 'build-caller-image',
    params: { tag: 'latest', registry: 'registry.lab.example', skipTests: false },
    metadata: { triggeredBy: 'repository-webhook', commit: '7a8b9c0', branch: 'main' },
    resources: { cpu: '4000m', memory: '8Gi', instanceType: 'general-4-8' },
    status: JobStatus.SUCCEEDED,
    backend: BackendType.LOCAL,
    progress: '100%',
    exitCode: 0,
    createdAt: minutesAgo(120),
    startedAt: minutesAgo(119),
    completedAt: minutesAgo(110),
    heartbeatAt: minutesAgo(110),
  },
  {
    id: 'job-1a2b3c4d',
    pipeline: 'run-e2e-tests',
    params: { browser: 'chromium', retries: 3, environment: 'staging' },
    metadata: { triggeredBy: 'schedule', cron: '0 0 * * *' },
    resources: { cpu: '2000m', memory: '4Gi' },
    status: JobStatus.FAILED,
    backend: BackendType.LOCAL,
    progress: '45%',
    errorMessage: 'The report page did not open within 30 seconds.',
    exitCode: 1,
    createdAt: minutesAgo(90),
    startedAt: minutesAgo(89),
    completedAt: minutesAgo(80),
    heartbeatAt: minutesAgo(80),
    outputPaths: { logs: '/results/job-1a2b3c4d/browser.log' },
  },
  {
    id: 'job-5e6f7g8h',
    pipeline: 'deploy-staging',
    params: { env: 'staging', force: true, region: 'north-1' },
    metadata: { triggeredBy: 'manual', user: 'ines.okafor@lab.example' },
    resources: {},
    status: JobStatus.RUNNING,
    backend: BackendType.LOCAL,
    progress: 'Deploying containers (3/5)...',
    createdAt: minutesAgo(15),
    startedAt: minutesAgo(14),
    heartbeatAt: minutesAgo(1),
  },
  {
    id: 'job-9i0j1k2l',
    pipeline: 'sync-db-schema',
    params: { dryRun: false, targetDb: 'analytics-prod' },
    metadata: { migrationVersion: 'v1.4.2' },
    resources: { memory: '1Gi' },
    status: JobStatus.PENDING,
    backend: BackendType.LOCAL,
    progress: '0%',
    createdAt: minutesAgo(2),
  },
  {
    id: 'job-3m4n5o6p',
    pipeline: 'generate-reports',
    params: { type: 'monthly', format: 'pdf', recipients: ['quality@lab.example'] },
    metadata: {},
    resources: { cpu: '1000m', memory: '2Gi' },
    status: JobStatus.CANCELLED,
    backend: BackendType.LOCAL,
    progress: '10%',
    exitCode: 137,
    createdAt: minutesAgo(300),
    startedAt: minutesAgo(299),
    completedAt: minutesAgo(295),
    heartbeatAt: minutesAgo(295),
  },
];

export type StatusFilter = JobStatus | 'ALL';

export function filterMockupJobs(jobs: readonly MockupJob[], status: StatusFilter, search = ''): MockupJob[] {
  // The text is matched against id and pipeline alone, so a word from the parameters or the error
  // message finds nothing. The status must then match exactly, unless it is ALL.
  const found = searchRows(jobs, search, ({ id, pipeline }) => [id, pipeline]);
  return status === 'ALL' ? found : found.filter((job) => job.status === status);
}

/**
 * The job's present status is not looked at, so the caller decides which jobs may be stopped. An
 * unknown id gives a new list with the same jobs.
 */
export function cancelJob(jobs: readonly MockupJob[], id: string): MockupJob[] {
  const end = {
    status: JobStatus.CANCELLED,
    completedAt: new Date().toISOString(),
    errorMessage: 'Terminated by user',
  };
  // The end is spread last so that it overrides the old status and any earlier end time or error
  // message; the start time stays.
  return jobs.map((job) => (job.id === id ? { ...job, ...end } : job));
}

/** The rows of one of a job's maps. */
export function valueRows(values: Readonly<Record<string, JobValue>>): [string, string][] {
  // A list such as two recipients becomes ["a","b"], where String would give a,b and lose the
  // brackets and quotes.
  return Object.entries(values).map(([key, value]) => [
    key,
    typeof value === 'object' ? JSON.stringify(value) : String(value),
  ]);
}
