// Searches among 100,000 samples, through the real backend process.
import { mkdtempDisposable } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { QueryOf } from '#shared/api/outgoing';
import { listAnalyses } from '#shared/api/samples';
import { peopleOf } from '../backend/account/people.fixture.ts';
import { startBackendProcess } from '../backend/files/imports/backend-process.fixture.ts';
import { storeSample } from '../backend/samples/stored-sample.fixture.ts';
import { type Bound, holdBounds, milliseconds, percentile } from './bounds.ts';

/**
 * Measures searches that combine several filters over 100,000 samples of one user. One sample is
 * stored the regular way, and SQL multiplies it directly in the database before labels and shares
 * are added. That user then searches through the service, nine times for each combination, and the
 * medians are held against 80 ms.
 */
const SAMPLES = 100_000;

await using root = await mkdtempDisposable(join(tmpdir(), 'mirevo-bench-'));
await using service = await startBackendProcess(root.path, {}, ['--mirevo.web=true']);
const people = await peopleOf(join(root.path, 'data'), new URL(service.baseUrl).origin);
const { database } = people.stores;
const anna = people.user('anna');
/**
 * The same organisation is written into the shares and asked for in the last search, which would
 * otherwise have nothing to find.
 */
const lab = people.organization('lab', anna);

console.log(`Writing ${SAMPLES.toLocaleString('en')} samples...`);
// The template for the rest: the INSERT takes owner, path, sample names and files from the row at
// position 1. Its counter therefore starts at 2, and the total comes to 100,000.
storeSample(people, anna.id, 'first');
// Row 295, for example, becomes Project 4 (295 % 97), type VCF because 295 % 3 is not zero, SEQ-6
// by integer division, and target exome because the number is odd.
database.run`
  WITH RECURSIVE counter (n) AS (SELECT 2 UNION ALL SELECT n + 1 FROM counter WHERE n < ${SAMPLES})
  INSERT INTO samples (publicId, ownerId, name, path, createdDate, sampleNames, files, experimentType, project,
    sequencingId, target)
  SELECT 'local-Patient_' || n || '-' || lower(hex(randomblob(4))), ownerId, 'Patient_' || n, path,
    strftime('%Y-%m-%dT%H:%M:%fZ', '2020-01-01', (n * 30) || ' minutes'), sampleNames, files,
    iif(n % 3, 'VCF', 'WGS'), 'Project ' || (n % 97), 'SEQ-' || (n / 48), iif(n % 2, 'exome', 'panel')
  FROM counter, samples WHERE position = 1`;
// Labels and shares select from the samples, so they have to follow the INSERT above.
database.run`INSERT INTO sample_labels (sampleId, label) SELECT position, 'CITO' FROM samples WHERE position % 5 = 0`;
database.run`INSERT INTO sample_shares SELECT position, ${lab} FROM samples WHERE position % 4 = 0`;

const SEARCHES: Record<string, QueryOf<typeof listAnalyses>> = {
  'project, label and type': { projectName: 'project 4', labels: 'CITO', experimentType: 'VCF' },
  'word, target and date': { q: 'patient_77', target: 'EXOME', createdAfter: '2021-01-01T00:00:00Z' },
  'status, organisation and name': { computationalStatus: 'READY', organization: lab, sampleName: 'patient' },
};

const bounds: Bound[] = [];
for (const [name, query] of Object.entries(SEARCHES)) {
  const times: number[] = [];
  for (let round = 0; round < 9; round++) {
    times.push(await milliseconds(() => anna.call(listAnalyses, { query: { ...query, pageSize: 50 } })));
  }
  // A share of 0.5 picks index 4 of the nine sorted times.
  bounds.push([`Sample search by ${name}, median ms`, percentile(times, 0.5), 80]);
}
people.close();
holdBounds(bounds);
