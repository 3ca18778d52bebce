/*
 * Checks the SQL of the list against a second, plain implementation of the same rules. The samples
 * are stored in the database and also kept as objects; `matches` filters the objects, and the
 * backend must return the same ids in the same order. All choices come from one seeded sequence,
 * so a failure repeats, but an added or moved `pick` changes everything drawn after it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { QueryOf } from '#shared/api/outgoing';
import { listAnalyses } from '#shared/api/samples';
import { startTestBackend } from '../backend.fixture.ts';
import { storeSample } from './stored-sample.fixture.ts';

type Search = QueryOf<typeof listAnalyses>;

let seed = 21;
/**
 * The first draw makes 21 * 48271 = 1013691, and that modulo four items is 3, so the first sample
 * belongs to the lab. The products stay below 2^53 and are therefore exact.
 */
const pick = <Item>(...items: Item[]) => items[(seed = (seed * 48271) % 0x7fffffff) % items.length] as Item;
/**
 * Six days for all samples: many share a date, which tests the order among equals, and the date
 * filters hit their bounds exactly.
 */
const day = () => `2024-03-0${pick(1, 2, 3, 4, 5, 6)}T00:00:00.000Z`;
/**
 * An unset filter is an empty part and fits everything; a missing text fits nothing else.
 */
const has = (text = '', part = '') => text.toLowerCase().includes(part.toLowerCase());

test('random searches among the samples of two accounts find what a plain loop finds', async () => {
  await using backend = await startTestBackend();
  const people = await backend.people();
  const { database } = people.stores;
  const [anna, ben] = [people.user('anna'), people.user('ben')];
  const lab = people.organization('lab', anna, ben);

  function store(index: number) {
    // Anna stands twice, so about half of the samples are hers.
    const ownerId = pick(anna.id, anna.id, ben.id, lab);
    const sample = {
      ...storeSample(people, ownerId, `${pick('Müller', 'ŁUKASZ', 'na_12%')}-${index}`),
      ownerId,
      createdDate: day(),
      project: pick('Cardio', 'cardio 2', 'Neuro', undefined),
      sequencingId: pick('SEQ-1', 'SEQ-12', undefined),
      target: pick('Exome', 'WGS', undefined),
      experimentType: pick('VCF', 'WGS'),
      assignment: pick(anna.id, ben.id, undefined),
      deletedDate: pick(day(), undefined, undefined),
      labels: pick([], ['CITO'], ['CITO', 'TUMOR'], ['TUMOR']),
      isShared: ownerId !== lab && pick(true, false),
    };
    database.run`
      UPDATE samples SET createdDate = ${sample.createdDate}, project = ${sample.project}, target = ${sample.target},
        sequencingId = ${sample.sequencingId}, experimentType = ${sample.experimentType},
        assignment = ${sample.assignment}, deletedDate = ${sample.deletedDate} WHERE position = ${sample.id}`;
    for (const label of sample.labels) {
      database.run`INSERT INTO sample_labels (sampleId, label) VALUES (${sample.id}, ${label})`;
    }
    if (sample.isShared) database.run`INSERT INTO sample_shares VALUES (${sample.id}, ${lab})`;
    return sample;
  }
  const samples = database.atomically(() => Array.from({ length: 1237 }, (_, index) => store(index)));

  function matches(sample: ReturnType<typeof store>, search: Search): boolean {
    const { id, name, project, sequencingId, publicId, labels, createdDate } = sample;
    // Without `q` there is one empty word, which hits every sample. "local-" has just six
    // characters and is not compared with the public ids, all of which it might begin.
    const hits = (search.q?.split(' ') ?? ['']).map(
      (word) =>
        word === `${id}` ||
        [name, project, sequencingId].some((text) => has(text, word)) ||
        (word.length > 6 && publicId.toLowerCase().startsWith(word.toLowerCase())),
    );
    // Anna reads her own samples and the lab's. One of Ben's that is not shared stays hidden, even
    // if it is assigned to her.
    const isOfLab = sample.ownerId === lab || sample.isShared;
    return [
      sample.ownerId === anna.id || isOfLab,
      search.qOperator === 'OR' ? hits.includes(true) : !hits.includes(false),
      search.includeDeleted || !sample.deletedDate,
      has(name, search.sampleName) && has(project, search.projectName) && has(sample.path, search.path),
      has(sequencingId, search.sequencingId) && has(sample.target, search.target),
      !search.experimentType || search.experimentType === sample.experimentType,
      !search.assignment || search.assignment === sample.assignment,
      !search.organization || isOfLab,
      search.labels?.split(',').every((label) => labels.includes(label)) ?? true,
      !search.labelsExcluded?.split(',').some((label) => labels.includes(label)),
      createdDate > (search.createdAfter ?? '') && createdDate < (search.createdBefore ?? '9'),
    ].every(Boolean);
  }

  for (let round = 0; round < 60; round++) {
    // "_12" and "2%" hold the wildcards of LIKE: unescaped, "_12" would also find "Müller-12".
    const filters = Object.entries({
      q: pick('cardio müller', '7 333 1200', 'łukasz', '2%', 'local-mU', 'local-', 'a'),
      qOperator: 'OR',
      includeDeleted: true,
      sampleName: pick('MÜLL', '_12'),
      projectName: pick('CARDIO', 'o 2'),
      sequencingId: 'q-12',
      target: 'exo',
      path: 'ller-1',
      experimentType: 'WGS',
      assignment: pick(anna.id, ben.id),
      organization: lab,
      labels: pick('CITO', 'CITO,TUMOR'),
      labelsExcluded: 'TUMOR',
      createdAfter: day(),
      createdBefore: day(),
    } satisfies Search);
    const page = pick(1, 1, 2);
    // Keeps each of the 15 filters with a chance of one in five, about three a round, so that they
    // are tested together without leaving most results empty.
    const search: Search = Object.fromEntries(filters.filter(() => pick(true, false, false, false, false)));
    const isNamed = ({ id }: { id: number }) => search.q?.split(' ').includes(`${id}`) ?? false;
    // Samples whose own number is a word of `q` lead, then the newest, then the higher number. For
    // "7 333 1200" those three come first if they pass the other filters.
    const expected = samples
      .filter((sample) => matches(sample, search))
      .toSorted(
        (a, b) => Number(isNamed(b)) - Number(isNamed(a)) || b.createdDate.localeCompare(a.createdDate) || b.id - a.id,
      )
      .map(({ id }) => id);
    const { analysis, size } = await anna.call(listAnalyses, { query: { ...search, page, pageSize: 50 } });
    // The search stands on both sides only to show in the message of a failure. Page 2 expects the
    // places 50 to 99, while `size` counts all matches.
    assert.deepEqual(
      { search, ids: analysis.map(({ id }) => id), size },
      { search, ids: expected.slice(page * 50 - 50, page * 50), size: expected.length },
    );
  }
});
