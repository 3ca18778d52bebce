/*
 * Writes four audit events under a stopped clock, then checks the search and the log against them.
 * The events are laid down once, before any test, and the tests only read, so the ids 1 to 4 and
 * the times are fixed. An event added in between would shift the expected ids.
 */
import assert from 'node:assert/strict';
import { after, mock, test } from 'node:test';
import { getLog, searchAuditEvents } from '#shared/api/audit-log';
import type { BodyOf } from '#shared/api/outgoing';
import { audit } from '../account/audit.ts';
import { startTestBackend } from '../backend.fixture.ts';
import { person } from '../http/door.fixture.ts';
import { storeSample } from '../samples/stored-sample.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());
const people = await backend.people();
const { database, accounts } = people.stores;
const admin = people.administrator();
const anna = people.user('anna', { name: 'Anna Nowak' });
const lab = people.organization('lab', anna);

const client = { source: 'WEB' } as const;
const asAnna = accounts.asCaller(anna, client);
/**
 * The administrator owns the first sample and Anna the second, so the log may name only the first
 * to the administrator.
 */
const [opened, secret] = [storeSample(people, admin.id, 'Trio 7'), storeSample(people, anna.id, 'Jan Kowalski')];
const sample = { type: 'SAMPLE', id: opened.id };

// The events fall at 10:00:00, 10:01:00 twice, and 10:02:05.
mock.timers.enable({ apis: ['Date'], now: Date.parse('2026-03-05T10:00Z') });
audit(database, client, { type: 'USER_LOGIN_FAILED', failure: 'Unknown login.' });
mock.timers.tick(60_000);
audit(database, asAnna, { type: 'SAMPLE_EDITED', subject: sample, failure: 'Locked.' });
// Same moment as the event before, so only the id can put it first in the lists.
audit(database, person(1, 'desktop'), { type: 'SAMPLE_EDITED', subject: { ...sample, id: secret.id } });
mock.timers.tick(65_000);
// Done with Anna's rights by the administrator, who has to appear as the actor.
audit(
  database,
  { ...asAnna, impersonator: accounts.asCaller(admin, client) },
  {
    type: 'SAMPLE_SHARED',
    subject: sample,
    metadata: { organizationId: lab, email: 'ben@lab.example' },
  },
);
mock.timers.reset();

/**
 * Each search with the ids it must find, newest first. An empty subject and a null actor do not
 * filter, but actor 0 does: it means nobody, as in event 1. The offset +01:00 makes 11:01 the same
 * as 10:01 UTC. An end on the full minute reaches to its last millisecond, so 10:02:00 includes
 * the event at 10:02:05, while 10:02:04 is taken as it stands.
 */
const SEARCHES: [BodyOf<typeof searchAuditEvents>, number[]][] = [
  [{ subjectId: '', actorId: null }, [4, 3, 2, 1]],
  [{ from: '2026-03-05T10:01:00.000Z' }, [4, 3, 2]],
  [{ to: '2026-03-05T11:01:00+01:00' }, [3, 2, 1]],
  [{ to: '2026-03-05T10:02:00.000Z' }, [4, 3, 2, 1]],
  [{ to: '2026-03-05T10:02:04.000Z' }, [3, 2, 1]],
  [{ actorId: 0 }, [1]],
  [{ actorId: anna.id }, [2]],
  [{ subjectId: String(opened.id) }, [4, 2]],
  [{ subjectId: String(opened.id), actorId: admin.id, result: 'SUCCESS' }, [4]],
  [{ result: 'FAILURE' }, [2, 1]],
  [{ eventType: 'SAMPLE_EDITED' }, [3, 2]],
  [{ eventType: 'SAMPLE_EDITED', result: 'SUCCESS' }, [3]],
  [{ page: 1, size: 2 }, [2, 1]],
];

for (const [body, expected] of SEARCHES) {
  test(`searches by ${JSON.stringify(body)}`, async () => {
    const { events } = await admin.call(searchAuditEvents, { body });
    assert.deepEqual(
      events.map(({ id }) => id),
      expected,
    );
  });
}

test('the log tells who really acted, on which sample and for which organisation', async () => {
  const log = await admin.call(getLog);
  assert.deepEqual(log[0], {
    body: 'Sample shared (ben@lab.example), while impersonating anna.',
    user: { id: admin.id, publicId: admin.publicId, name: 'admin' },
    sampleId: String(opened.id),
    sample: { name: 'Trio 7' },
    organization: { name: 'lab' },
    date: '2026-03-05T10:02:05.000Z',
  });
  // No account belongs to this actor, so there is no public ID and the name comes from the event.
  // The sample is given by number, as the reader may not open it.
  assert.deepEqual(log[1], {
    body: 'Sample edited.',
    user: { id: 1, name: 'person1' },
    sample: { name: `#${secret.id}` },
    date: '2026-03-05T10:01:00.000Z',
  });
  assert.equal(log[2]?.user?.name, 'Anna Nowak');
  // With no actor the user is left out altogether.
  assert.deepEqual(log[3], { body: 'Failed: Sign-in. Unknown login.', date: '2026-03-05T10:00:00.000Z' });
});
