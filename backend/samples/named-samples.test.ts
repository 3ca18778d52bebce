/*
 * Stores samples whose names differ only in case under several owners, shares some through
 * organizations, and checks what a search for that name returns to each person. `found` does the
 * search over the API, while the samples are written through `storeSample` and the database
 * directly. One backend serves the whole run and is closed at its end.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { searchEverything } from '#shared/api/variants';
import type { Person } from '../account/people.fixture.ts';
import { startTestBackend } from '../backend.fixture.ts';
import { storeSample } from './stored-sample.fixture.ts';

const backend = await startTestBackend();
const people = await backend.people();
after(() => backend.close());
const { database } = people.stores;

/**
 * Reduces the first parsed query to its link and samples. The fields of `shared` are spread in, so
 * a sample of one's own compares as a bare public id.
 */
async function found(person: Person, q: string) {
  const { parsedQueries: [query] = [] } = (await person.call(searchEverything, { query: { q, genome: 'hg38' } })) ?? {};
  return { url: query?.url, samples: query?.samples?.map(({ publicId, shared }) => ({ publicId, ...shared })) };
}

test("another person's sample never takes the place of one's own, or of the laboratory's, under a patient's name", async () => {
  const [doctor, boss, mallory] = [people.user('doctor'), people.user('boss'), people.user('mallory')];
  const lab = people.organization('lab', boss, doctor);
  // `aaa` sorts before `lab`, so an order by organization name alone would put this one ahead of
  // the laboratory's.
  const trap = people.organization('aaa', mallory, doctor);
  const share = (owner: Person, organization: number, name: string) => {
    const { id, publicId } = storeSample(people, owner.id, name, { path: `/${owner.login}/${name}.vcf` });
    database.run`INSERT INTO sample_shares VALUES (${id}, ${organization})`;
    return publicId;
  };
  const inLab = share(boss, lab, 'Schmidt-Anna');
  const own = storeSample(people, doctor.id, 'schmidt-anna').publicId;
  const foreign = share(mallory, trap, 'Schmidt-Anna');
  // Shared with nobody, so it must be missing from the doctor's answer.
  storeSample(people, boss.id, 'SCHMIDT-ANNA');

  assert.deepEqual(await found(doctor, 'Schmidt-Anna'), {
    url: `/sample2/${own}`,
    samples: [
      { publicId: own },
      { publicId: inLab, owner: 'boss', organization: 'lab' },
      { publicId: foreign, owner: 'mallory', organization: 'aaa' },
    ],
  });
  // With a single match there is a link but no list.
  assert.deepEqual(await found(mallory, 'Schmidt-Anna'), { url: `/sample2/${foreign}`, samples: undefined });

  database.run`UPDATE samples SET deletedDate = createdDate WHERE publicId IN (${inLab}, ${foreign})`;
  assert.deepEqual(await found(doctor, 'Schmidt-Anna'), { url: `/sample2/${own}`, samples: undefined });
});
