/*
 * Exercises the organisation routes end to end against one test backend that all the tests share,
 * so each test brings its own logins and short names. People from the fixture send requests:
 * `call` hands back the answer, while `attempt` exposes the status, which is how refusals are
 * checked. Audit events are read straight from the database, to prove what a change recorded and
 * that a request without effect recorded nothing. Within a test the steps build on each other, so
 * their order matters.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { saveAdminAccount } from '#shared/api/profile';
import {
  changeOrganizationHead,
  getOrganizationDetails,
  getOrganizationForEdit,
  getOrganizationSummary,
  leaveOrganization,
  listMyOrganizations,
  listMyShortNames,
  patchOrganizationStaff,
  saveOrganization,
} from '#shared/api/organizations';
import type { AuditEvent } from '#shared/audit-event';
import { startTestBackend } from '../../backend.fixture.ts';
import type { Person } from '../people.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());
const people = await backend.people();
const admin = people.administrator();

/**
 * Flattens each event to its type followed by its metadata values, in the order they were
 * recorded. A value that was undefined leaves no gap in the text.
 */
function eventsOf(id: number) {
  const events = people.stores.database.documents<AuditEvent>`
    SELECT document FROM audit_events WHERE subjectId = ${String(id)} ORDER BY id`;
  return events.map(({ eventType, metadata }) => [eventType, ...Object.values(metadata ?? {})].join(' '));
}

test('its creator heads an organisation until an address names somebody, and every change is an event', async () => {
  const [ada, ben] = [people.user('ada'), people.user('ben')];
  // The padded name must come back trimmed, the empty head address must count as none, and the
  // second spelling of Ben's address must collapse into the first.
  const body = { name: ' City Lab ', shortName: 'city', headEmail: '', staff: [ben.email, 'BEN@clinic.example'] };
  const { id, publicId, ...created } = await ada.call(saveOrganization, { body });
  assert.deepEqual(created, { name: 'City Lab', shortName: 'city', staff: [ben.email] });
  assert.deepEqual(await ada.call(listMyOrganizations), [{ id, publicId, name: 'city' }]);

  // Only the name is sent, so the short name and staff must survive the update.
  const renamed = await ada.call(saveOrganization, { query: { id }, body: { name: 'Town Lab' } });
  assert.deepEqual(renamed, { ...created, id, publicId, name: 'Town Lab' });
  assert.deepEqual(await people.nobody.call(getOrganizationSummary, { query: { shortName: 'city' } }), {
    id,
    publicId,
    name: 'Town Lab',
    shortName: 'city',
  });

  // Ben is already on the staff and the other address never was, so this request must add nothing
  // to the events checked below.
  await ada.call(patchOrganizationStaff, { params: { id }, body: { add: [ben.email], remove: ['gone@x.org'] } });
  // Ada was head only as the creator of an organisation without a head address. Naming Ben ends
  // that, and since she is not on the staff she loses her membership too.
  await ada.call(changeOrganizationHead, { params: { id }, body: { newHeadEmail: ben.email } });
  assert.deepEqual(await ada.call(listMyShortNames), []);
  assert.equal((await ada.attempt(getOrganizationForEdit, { query: { id } })).status, 403);
  await ben.call(patchOrganizationStaff, { params: { id }, body: { remove: [ben.email] } });

  // The head change shows one address because there was no old one to record.
  assert.deepEqual(eventsOf(id), [
    'ORGANIZATION_CREATED City Lab city',
    'ORGANIZATION_STAFF_MEMBER_ADDED ben@clinic.example',
    'ORGANIZATION_UPDATED City Lab Town Lab',
    'ORGANIZATION_HEAD_EMAIL_CHANGED ben@clinic.example',
    'ORGANIZATION_STAFF_MEMBER_REMOVED ben@clinic.example',
  ]);
});

test('staff are members by a confirmed address in any letter case', async () => {
  const [head, cleo, impostor] = [people.user('head'), people.user('cleo'), people.unconfirmed('dora')];
  const id = people.organization('case', head, cleo, impostor, { email: 'no-account@x.org' });
  // Removal has to run before addition. The other way round, the new spelling would be ignored as
  // a duplicate and the removal would then delete Cleo altogether.
  const body = { add: ['Cleo@Clinic.example'], remove: [cleo.email] };
  const { staff } = await head.call(patchOrganizationStaff, { params: { id }, body });

  // Cleo moves to the end because her row was deleted and inserted again, and staff are listed in
  // row order.
  assert.deepEqual(staff, [impostor.email, 'no-account@x.org', 'Cleo@Clinic.example']);
  assert.deepEqual(await cleo.call(listMyShortNames), ['case']);
  // The unconfirmed account and the address without an account stay on the staff list but are not
  // shown as people.
  assert.deepEqual(await cleo.call(getOrganizationDetails, { params: { id } }), {
    head: { id: head.id, name: 'head' },
    staff: [{ id: cleo.id, name: 'cleo' }],
  });
  assert.deepEqual(await impostor.call(listMyShortNames), []);
  assert.equal((await impostor.attempt(getOrganizationDetails, { params: { id } })).status, 403);
});

test('a confirmed account takes its places along to its new address, and whoever gets the old one has none', async () => {
  const [bride, friend, squatter] = [people.user('bride'), people.user('friend'), people.unconfirmed('squatter')];
  people.organization('hers', bride, friend);
  // The bride's old address, in another letter case, and her future one are both listed here, so
  // her rename has to cope with a place that is already taken.
  people.organization('married', friend, { email: 'BRIDE@Clinic.example' }, { email: 'married@x.org' }, squatter);
  const rename = ({ id }: { id: number }, email: string) =>
    admin.call(saveAdminAccount, { body: { id, email, enabled: true } });
  const namesOf = async (person: Person) => (await person.call(listMyShortNames)).toSorted();

  await rename(bride, 'married@x.org');
  // A change of letter case alone must also reach the stored head address, which is checked below.
  await rename(bride, 'Married@x.org');
  assert.deepEqual(await namesOf(bride), ['hers', 'married']);
  const [hers] = await bride.call(listMyOrganizations);
  assert.equal((await bride.call(getOrganizationForEdit, { query: { id: hers?.id ?? 0 } })).headEmail, 'Married@x.org');
  assert.deepEqual(await namesOf(people.user('bride2', { email: bride.email })), []);

  // An unconfirmed account takes nothing along: the listed address stays behind, and the confirmed
  // account that gets it next becomes the member.
  await rename(squatter, 'elsewhere@x.org');
  assert.deepEqual(await namesOf(people.user('invited', { email: squatter.email })), ['married']);
});

test('an organisation that somebody else puts a person into never comes before those they belong to', async () => {
  const [boss, doctor, mallory] = [people.user('boss'), people.user('doctor'), people.user('mallory')];
  const make = async (maker: Person, shortName: string, more: { headEmail?: string; staff?: string[] }) =>
    (await maker.call(saveOrganization, { body: { name: shortName, shortName, ...more } })).id;
  const order = async () => (await doctor.call(listMyShortNames)).join(' ');
  // Join dates have millisecond precision, so without a pause two memberships could share a date
  // and their order would not prove anything.
  const tick = () => new Promise((resolve) => setTimeout(resolve, 2));

  // The short names sort alphabetically in the opposite way to the join dates, "aaa" before
  // "my-clinic", so sorting by name would fail the check.
  const clinic = await make(boss, 'my-clinic', { staff: [doctor.email] });
  await tick();
  await make(mallory, 'aaa', { staff: [doctor.email] });
  await tick();
  const trap = await make(mallory, 'aab', { headEmail: doctor.email });
  assert.equal(await order(), 'my-clinic aaa aab');

  // A corrected spelling and a new role are no new membership.
  const params = { id: clinic };
  // Joins are noted once, at the end of each change. The address is present again by then, so the
  // old date stays; the same holds below when the doctor turns from staff into head.
  await boss.call(patchOrganizationStaff, { params, body: { remove: [doctor.email], add: ['Doctor@Clinic.example'] } });
  await boss.call(changeOrganizationHead, { params, body: { newHeadEmail: doctor.email } });
  await doctor.call(patchOrganizationStaff, { params, body: { remove: ['Doctor@Clinic.example'] } });
  assert.equal(await order(), 'my-clinic aaa aab');

  // The newest organisation comes first because the doctor both founded and heads it.
  const study = await make(doctor, 'study', { staff: [doctor.email] });
  assert.equal(await order(), 'study my-clinic aaa aab');
  // The doctor remains on the staff but no longer heads it, so "study" drops to its place by join
  // date, which is last.
  await doctor.call(changeOrganizationHead, { params: { id: study }, body: { newHeadEmail: mallory.email } });
  assert.equal(await order(), 'my-clinic aaa aab study');

  // Whoever comes back joins anew, also where they once were the founder.
  for (const id of [study, trap]) {
    // In "study" the doctor is plain staff and gets no next head. In "aab" they are the head, and
    // Mallory is offered as its founder although she is not a member.
    const { nextHead } = await doctor.call(getOrganizationDetails, { params: { id } });
    await doctor.call(leaveOrganization, { params: { id }, query: { nextHeadId: nextHead?.id } });
    await tick();
    await mallory.call(changeOrganizationHead, { params: { id }, body: { newHeadEmail: doctor.email } });
  }
  // Heading "study" again does not bring back its front place: it now counts from the new join
  // date, just before "aab".
  assert.equal(await order(), 'my-clinic aaa study aab');
});

test('everybody can leave, and a head only hands over to whom they were told of', async () => {
  const [lea, max, nora, olga] = [people.user('lea'), people.user('max'), people.user('nora'), people.user('olga')];
  // Lea is both head and staff, so her leaving must clear two places. Max founds the organisation
  // without belonging to it.
  const body = { name: 'Left', shortName: 'left', headEmail: lea.email, staff: [nora.email, lea.email] };
  const { id } = await max.call(saveOrganization, { body });
  const params = { id };
  const detailsFor = (person: Person) => person.call(getOrganizationDetails, { params });
  const leave = (person: Person, nextHeadId?: number) =>
    person.attempt(leaveOrganization, { params, query: { nextHeadId } });

  assert.equal((await leave(olga)).status, 403);
  assert.equal((await detailsFor(nora)).nextHead, undefined);
  assert.deepEqual((await detailsFor(lea)).nextHead, { id: nora.id, email: nora.email });
  // Leaving without naming the successor, or naming somebody other than Nora, is refused and must
  // change nothing.
  assert.equal((await leave(lea)).status, 409);
  assert.equal((await leave(lea, olga.id)).status, 409);
  assert.deepEqual(await lea.call(listMyShortNames), ['left']);

  await lea.call(leaveOrganization, { params, query: { nextHeadId: nora.id } });
  assert.deepEqual(await lea.call(listMyShortNames), []);
  // The last one gives it back to whoever founded it, who cannot leave it to nobody.
  await nora.call(leaveOrganization, { params, query: { nextHeadId: max.id } });
  assert.deepEqual(await detailsFor(max), { head: { id: max.id, name: 'max' }, staff: [] });
  // Max is the founder himself and nobody else belongs, so there is no successor to name.
  assert.equal((await leave(max)).status, 409);
  await max.call(patchOrganizationStaff, { params, body: { add: [olga.email] } });
  await olga.call(leaveOrganization, { params });

  // The first three events are the creation and the two staff additions.
  assert.deepEqual(eventsOf(id).slice(3), [
    `ORGANIZATION_HEAD_EMAIL_CHANGED ${lea.email} ${nora.email}`,
    `ORGANIZATION_STAFF_MEMBER_REMOVED ${lea.email}`,
    `ORGANIZATION_HEAD_EMAIL_CHANGED ${nora.email} ${max.email}`,
    `ORGANIZATION_STAFF_MEMBER_REMOVED ${nora.email}`,
    `ORGANIZATION_STAFF_MEMBER_ADDED ${olga.email}`,
    `ORGANIZATION_STAFF_MEMBER_REMOVED ${olga.email}`,
  ]);
});

test('only its head and administrators edit an organisation, and only its members see its people', async () => {
  const [head, member, stranger] = [people.user('erik'), people.user('finn'), people.user('gita')];
  const id = people.organization('rights', head, member);
  people.organization('other', stranger);

  async function statuses(person: Person, id: number) {
    const params = { id };
    // The requests run together, but the statuses keep the order of this list. The staff and head
    // entries name people who already hold those places, so the roles stay the same for the next
    // person.
    const answers = await Promise.all([
      person.attempt(getOrganizationForEdit, { query: { id } }),
      person.attempt(saveOrganization, { query: { id }, body: { name: person.login } }),
      person.attempt(saveOrganization, { body: { id, name: person.login } }),
      person.attempt(patchOrganizationStaff, { params, body: { add: [member.email] } }),
      person.attempt(changeOrganizationHead, { params, body: { newHeadEmail: head.email } }),
      person.attempt(getOrganizationDetails, { params }),
    ]);
    return answers.map(({ status }) => status).join(' ');
  }

  // An administrator may edit without belonging, but the last request, for the people, needs
  // membership.
  assert.equal(await statuses(admin, id), '200 200 200 200 200 403');
  assert.equal(await statuses(head, id), '200 200 200 200 200 200');
  assert.equal(await statuses(member, id), '403 403 403 403 403 200');
  assert.equal(await statuses(stranger, id), '403 403 403 403 403 403');
  // This id belongs to an account, not an organisation, and existence is checked before rights.
  assert.equal(await statuses(admin, head.id), '404 404 404 404 404 404');
  assert.equal((await admin.attempt(getOrganizationDetails, { params: { id: 'x' } })).status, 404);
  // The head's save was the last one accepted, so the name also proves that the refused saves
  // wrote nothing.
  assert.equal((await head.call(getOrganizationForEdit, { query: { id } })).name, 'erik');
});

test('a short name is unique, fixed and safe in an address, and only a confirmed account takes one', async () => {
  const hana = people.user('hana');
  const id = people.organization('taken', hana);
  // Each entry overrides one part of an otherwise valid body. The one with an id becomes an update
  // and fails because "free" differs from the fixed short name "taken".
  const refusals: [Person, object, number][] = [
    [hana, { shortName: 'taken' }, 409],
    [hana, { shortName: 'mirevo' }, 409],
    [hana, { shortName: '../Lab' }, 400],
    [hana, { shortName: undefined }, 400],
    [hana, { name: ' ' }, 400],
    [hana, { staff: ['no address'] }, 400],
    [hana, { id }, 400],
    [people.unconfirmed('ivan'), {}, 403],
  ];
  for (const [person, entries, status] of refusals) {
    const body = { name: 'Lab', shortName: 'free', ...entries };
    assert.equal((await person.attempt(saveOrganization, { body })).status, status, JSON.stringify(entries));
  }
  // No refused request may have left an organisation behind.
  assert.equal((await hana.attempt(getOrganizationSummary, { query: { shortName: 'free' } })).status, 404);
});
