// Desktop and portal may both run on the same data: only a job whose process is gone has been left behind.
export const JOB_RUNNERS = 'ALTER TABLE jobs ADD COLUMN runnerPid INTEGER;';
