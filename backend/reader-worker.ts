// The program of a reader. It stands here because its jobs belong to subsystems that don't know each other.
import { serveJobs } from './reader/serve-jobs.ts';

serveJobs([]);
