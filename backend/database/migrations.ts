import { FIRST_TABLES } from './migrations/001-first-tables.ts';
import { ACCOUNT_TABLES } from './migrations/002-accounts.ts';
import { DEVICE_CODES } from './migrations/003-device-codes.ts';
import { VISITS_TABLE } from './migrations/004-visits.ts';
import { API_USE_TABLE } from './migrations/005-api-use.ts';
import { SAVED_CLASSIFICATIONS } from './migrations/006-saved-classifications.ts';
import { PENETRANCE_TABLE } from './migrations/007-penetrance.ts';
import { LIST_TABLES } from './migrations/008-lists.ts';
import { SAMPLE_FACTS } from './migrations/009-sample-facts.ts';
import { JOBS_TABLE } from './migrations/010-jobs.ts';
import { VARIANTS_LIST_ENTRIES } from './migrations/011-variants-list-entries.ts';
import { POPULATION_MARK } from './migrations/012-population.ts';
import { SAMPLE_COMMANDS } from './migrations/013-sample-commands.ts';
import { ATTACHMENTS_TABLE } from './migrations/014-attachments.ts';
import { SAMPLE_HOLDINGS } from './migrations/015-sample-holdings.ts';
import { UNREAD_FILES } from './migrations/016-unread-files.ts';
import { SAMPLE_LINKS } from './migrations/017-sample-links.ts';
import { JOB_RUNNERS } from './migrations/018-job-runners.ts';
import { FILE_GENOMES } from './migrations/019-file-genomes.ts';
import { ORGANIZATION_JOINS } from './migrations/020-organization-joins.ts';
import { DELETED_TARGETS } from './migrations/022-deleted-targets.ts';
import { AWAITED_FILES } from './migrations/023-awaited-files.ts';
import { NOTEBOOKS_OF_SAMPLES } from './migrations/024-notebooks-of-samples.ts';
import { REPORTS_WITHOUT_SUBJECT } from './migrations/027-reports-without-subject.ts';
import { FAULTY_FILES } from './migrations/028-faulty-files.ts';
import { PAGES_OF_CHANGES } from './migrations/029-pages-of-changes.ts';
import { ANNOTATED_FILES } from './migrations/030-annotated-files.ts';
import { REFUSED_FILES } from './migrations/031-refused-files.ts';
import { ATTEMPTS_TABLE } from './migrations/032-attempts.ts';
import { FILE_PATIENTS } from './migrations/033-file-patients.ts';

/**
 * Add to the end, and never change one that users have run: a database counts them by their places here. The numbers of
 * the files have gaps.
 *
 * Tables are STRICT and have an `ownerId`, or hang on one that has. What is searched, sorted or unique is a column, named
 * as the record's field; what is read whole is the JSON column `document`.
 */
export const MIGRATIONS: readonly string[] = [
  FIRST_TABLES,
  ACCOUNT_TABLES,
  DEVICE_CODES,
  VISITS_TABLE,
  API_USE_TABLE,
  SAVED_CLASSIFICATIONS,
  PENETRANCE_TABLE,
  LIST_TABLES,
  SAMPLE_FACTS,
  JOBS_TABLE,
  VARIANTS_LIST_ENTRIES,
  POPULATION_MARK,
  SAMPLE_COMMANDS,
  ATTACHMENTS_TABLE,
  SAMPLE_HOLDINGS,
  UNREAD_FILES,
  SAMPLE_LINKS,
  JOB_RUNNERS,
  FILE_GENOMES,
  ORGANIZATION_JOINS,
  DELETED_TARGETS,
  AWAITED_FILES,
  NOTEBOOKS_OF_SAMPLES,
  REPORTS_WITHOUT_SUBJECT,
  FAULTY_FILES,
  PAGES_OF_CHANGES,
  ANNOTATED_FILES,
  REFUSED_FILES,
  ATTEMPTS_TABLE,
  FILE_PATIENTS,
];
