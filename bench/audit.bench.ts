// Audit searches among a million events, through the real backend process.
import { mkdtempDisposable } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { searchAuditEvents } from '#shared/api/audit-log';
import type { BodyOf } from '#shared/api/outgoing';
import { audit } from '../backend/account/audit.ts';
import { peopleOf } from '../backend/account/people.fixture.ts';
import { startBackendProcess } from '../backend/files/imports/backend-process.fixture.ts';
import { type Bound, holdBounds } from './bounds.ts';

/**
 * Measures audit searches by an administrator while the log holds a million generated events. This
 * process writes the events straight into the database, and the searches then go through the
 * service, one at a time. Each search runs nine times, and the medians are held against 50 ms once
 * all have been taken. The resources end in reverse order, so the service stops before its folder
 * is deleted.
 */
const EVENTS = 1_000_000;

await using root = await mkdtempDisposable(join(tmpdir(), 'mirevo-bench-'));
await using service = await startBackendProcess(root.path, {}, ['--mirevo.web=true']);
const people = await peopleOf(join(root.path, 'data'), new URL(service.baseUrl).origin);
const { database } = people.stores;
const admin = people.administrator();

console.log(`Writing ${EVENTS.toLocaleString('en')} audit events...`);
// The INSERT copies the document of the row with id 1 into each generated row, so an event has to
// exist before it runs.
audit(database, { source: 'WEB', ip: '127.0.0.1', userAgent: 'Browser '.repeat(12) }, { type: 'USER_LOGIN' });
// Two a minute through 2025. Half are sign-ins, and a fifth are failed ones: nobody's, all against one account.
database.run`
  WITH RECURSIVE counter (n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM counter WHERE n < ${EVENTS})
  INSERT INTO audit_events (createdAt, eventType, result, actorId, subjectId, document)
  SELECT strftime('%Y-%m-%dT%H:%M:%fZ', '2025-01-01', (n * 30) || ' seconds'),
    CASE WHEN n % 10 < 2 THEN 'USER_LOGIN_FAILED' WHEN n % 10 < 7 THEN 'USER_LOGIN' ELSE 'FILE_UPLOADED' END,
    iif(n % 10 < 2, 'FAILURE', 'SUCCESS'), iif(n % 10 < 2, 0, 2 + n % 499), iif(n % 10 < 2, 'admin', 's' || n % 9973),
    (SELECT document FROM audit_events WHERE id = 1)
  FROM counter`;

// The hard ones combine frequent values that never meet.
const SEARCHES: Record<string, BodyOf<typeof searchAuditEvents>> = {
  'one day': { from: '2025-06-01T00:00:00.000Z', to: '2025-06-02T00:00:00.000Z' },
  'page 200': { page: 199 },
  'one subject, successes': { subjectId: 's77', result: 'SUCCESS' },
  'type and result that never meet': { eventType: 'USER_LOGIN', result: 'FAILURE' },
  'actor and type that never meet': { actorId: 0, eventType: 'FILE_UPLOADED' },
  'subject and actor that never meet': { subjectId: 'admin', actorId: 7 },
};

const bounds: Bound[] = [];
// Subject s77 with SUCCESS matches 81 generated rows: 101 values of n leave 77 when divided by
// 9973, and 20 of those are failed sign-ins.
for (const [name, body] of Object.entries(SEARCHES)) {
  const times: number[] = [];
  for (let round = 0; round < 9; round++) {
    const started = performance.now();
    await admin.call(searchAuditEvents, { body });
    times.push(performance.now() - started);
  }
  // Index 4 is the middle of nine sorted times, so one slow first round does not move the figure.
  bounds.push([`Audit search, ${name}, median ms`, times.sort((a, b) => a - b)[4] ?? NaN, 50]);
}
people.close();
holdBounds(bounds);
