/*
 * Publishes databases by writing their folders into the data directory, just as a publisher would,
 * and then asks the hub's endpoints about them. `backend` asks as the desktop, while `people`
 * gives callers with accounts: Anna and Bert share an organisation, Carl is the outsider. All
 * tests share one data directory, so each publishes under ids of its own. Where a request should
 * change nothing or only a little, the record is read back from the disk.
 */
import assert from 'node:assert/strict';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import * as api from '#shared/api/hub';
import { startTestBackend } from '../backend.fixture.ts';
import { writeParquet } from '../files/parquet/parquet.fixture.ts';
import { seededRandom } from '../files/vcf/random-vcf.fixture.ts';

const backend = await startTestBackend();
const people = await backend.people();
after(() => backend.close());

const [anna, bert, carl] = [people.user('anna'), people.user('bert'), people.user('carl')];
people.organization('lab', anna, bert);

const folderOf = (id: string) => join(backend.settings.dataDir, 'hub', ...id.split(/[/:]/));
const recordOf = (id: string) => readFileSync(join(folderOf(id), 'database.json'), 'utf8');

/** One variant at each position from 0 on, first of chromosome 1 and then of the mitochondrion. */
const VARIANTS = `
  SELECT if(n < 25000, '1', 'M') AS _seq, n % 25000 AS _pos, 'A' AS _del, 'C' AS _ins, n AS number, n / 8 AS score
  FROM range(50000) AS numbers(n)`;

/**
 * Databases are public unless `record` says otherwise, as its fields are spread last. The backend
 * needs no notice, since it reads the folders afresh for each request.
 */
async function publish(id: string, record: object = {}, rows = VARIANTS): Promise<void> {
  mkdirSync(folderOf(id), { recursive: true });
  writeFileSync(join(folderOf(id), 'database.json'), JSON.stringify({ publiclyAvailable: true, ...record }));
  await writeParquet(join(folderOf(id), 'data.parquet'), rows);
}

const parts = (id: string) => {
  const [owner = '', name = '', version = ''] = id.split(/[/:]/);
  return { owner, name, version };
};
const view = (id: string, region: object = {}) =>
  backend.attempt(api.viewHubRows, { body: { ...parts(id), ...region } });

test('a region has the rows of both its ends, and its limit is told', async () => {
  await publish('anna/big:1');
  const numbers = async (region: object) =>
    (await backend.call(api.viewHubRows, { body: { ...parts('anna/big:1'), ...region } })).map((row) => row['number']);
  // Both spellings of a chromosome must find the same rows, though the file has only `1` and `M`.
  for (const seq of ['1', 'chr1', 'M', 'MT']) {
    const first = /M/.test(seq) ? 25_000 : 0;
    for (const [start, end] of [
      [0, 0],
      [0, 100],
      [14_999, 15_099],
      [24_999, 30_000],
    ] as const) {
      // The last region runs past the end of the chromosome. From 24,999 to 30,000 only one row is
      // left: number 24,999 on chromosome 1, and 49,999 on the mitochondrion.
      const last = Math.min(end, 24_999);
      const expected = Array.from({ length: last - start + 1 }, (_, index) => first + start + index);
      assert.deepEqual(await numbers({ seq, start, end }), expected, `${seq}:${start}-${end}`);
    }
  }
  // Without a region the answer is a sample from the start.
  assert.equal((await numbers({})).length, 100);
  // Both ends count, so this asks for 10,001 rows, one more than allowed.
  const refusal = await view('anna/big:1', { seq: '1', start: 0, end: 10_000 });
  assert.deepEqual([refusal.status, /more than 10,000 rows/.test(await refusal.text())], [400, true]);
});

test('each version answers for a region as a plain filter of its own rows does', async () => {
  // A fixed seed makes a failure repeat itself.
  const seeded = seededRandom(3);
  const random = (limit: number) => Math.floor(seeded() * limit);
  for (const version of ['1', '2']) {
    // The rows are in no order, and positions may occur twice. A search that relies on sorted rows
    // would fail here.
    const rows = Array.from({ length: 50_000 }, () => ({
      seq: ['1', '17', 'X', 'M'][random(4)] ?? '',
      pos: random(1e6),
    }));
    const text = join(backend.settings.dataDir, `random-${version}.json`);
    writeFileSync(text, JSON.stringify(rows));
    // Both versions belong to one database but have different rows, so an answer drawn from the
    // wrong version shows.
    await publish(`anna/random:${version}`, {}, `SELECT seq AS _seq, pos AS _pos FROM read_json('${text}')`);
    for (let round = 0; round < 15; round++) {
      // Both ends are rows, so that a lost first or last base shows.
      const first = rows[random(rows.length)];
      assert.ok(first);
      const { seq, pos: start } = first;
      // The largest position of the same chromosome less than 100,000 bases on. The chosen row
      // itself qualifies, so the list is never empty. About 12,500 rows fall on each chromosome,
      // so a region has some 1,250 and stays below the limit.
      const end = Math.max(...rows.flatMap(({ seq: other, pos }) => (other === seq && pos < start + 1e5 ? pos : [])));
      // Expected in the order of the file and with repeated positions, so the answer must keep
      // both.
      const expected = rows.flatMap(({ seq: other, pos }) => (other === seq && pos >= start && pos <= end ? pos : []));
      const found = await backend.call(api.viewHubRows, {
        body: { ...parts(`anna/random:${version}`), seq, start, end },
      });
      assert.deepEqual(
        found.map((row) => row['_pos']),
        expected,
        `version ${version}, ${seq}:${start}-${end}`,
      );
    }
  }
});

test('stretches match where they touch, and every row has every column', async () => {
  await publish(
    'anna/regions:1',
    {},
    `FROM (VALUES ('1', 10, 20, NULL), ('1', 21, 30, 'x')) AS t(_seq, _start, _end, note)`,
  );
  // Only the values are compared, in the order of the columns. A column left out for being empty
  // would make the row shorter.
  const notes = async (start: number, end: number) =>
    (await backend.call(api.viewHubRows, { body: { ...parts('anna/regions:1'), seq: '1', start, end } })).map(
      Object.values,
    );
  assert.deepEqual(await notes(20, 20), [['1', 10, 20, null]]);
  // Both ends of a stretch belong to it: base 20 is the last of the first one and base 21 the
  // first of the second.
  assert.deepEqual(await notes(20, 21), [
    ['1', 10, 20, null],
    ['1', 21, 30, 'x'],
  ]);
  assert.deepEqual(await notes(31, 40), []);

  await publish('anna/genes:1', {}, `SELECT 1100 AS hgnc_id`);
  // These rows have no positions, so asking for a region is an error, while the plain view still
  // works.
  assert.equal((await view('anna/genes:1', { seq: '1', start: 0, end: 1 })).status, 400);
  assert.equal((await view('anna/genes:1')).status, 200);
});

test('a private database is there for its owner and their organisation only, and is changed by nobody else', async () => {
  const id = '@lab/private:1.0';
  await publish(id, { publiclyAvailable: false, title: 'Ours' });
  const before = recordOf(id);
  const requests = (who: typeof carl) =>
    Promise.all([
      who.attempt(api.findHubDatabase, { query: { id } }),
      who.attempt(api.viewHubRows, { body: parts(id) }),
      who.attempt(api.saveHubDatabase, { body: { id, title: 'Mine' } }),
    ]).then((answers) => answers.map(({ status }) => status));
  // The capitals and the spaces around the name show that neither matters to the search.
  const listed = async (who: Pick<typeof carl, 'call'>) =>
    (await who.call(api.browseHub, { body: { name: ' OURS ' } })).map((one) => one.id);

  // The answer is 404 and not 403, so that a stranger does not learn that the database exists.
  assert.deepEqual(await requests(carl), [404, 404, 404]);
  assert.deepEqual([await listed(carl), await listed(people.nobody)], [[], []]);
  assert.deepEqual(await carl.call(api.listHubVersions, { query: { id: '@lab/private' } }), []);
  assert.equal(recordOf(id), before);
  // This has to come before Bert's own requests: his save changes the title to "Mine", and the
  // search for "ours" would find nothing.
  assert.deepEqual(await listed(bert), [id]);
  assert.deepEqual(await requests(bert), [200, 200, 204]);

  await publish('anna/open:1');
  const open = { id: 'anna/open:1' };
  // Everybody can see this one, so the refusal may be a plain 403.
  assert.equal((await carl.attempt(api.saveHubDatabase, { body: { ...open, title: 'Mine' } })).status, 403);
  assert.equal((await carl.attempt(api.deleteHubDatabase, { query: open })).status, 403);
  assert.equal((await anna.attempt(api.saveHubDatabase, { body: { id: 'anna/open:2' } })).status, 404);
  // Saving describes what has been published and must not create a version.
  assert.ok(!existsSync(folderOf('anna/open:2')));
});

test('what was published on the desktop stays there', async () => {
  await publish('local/mine:1');
  // Even a public database of the owner `local` is hidden from people with accounts, and only the
  // desktop finds it.
  assert.equal((await anna.attempt(api.findHubDatabase, { query: { id: 'local/mine:1' } })).status, 404);
  assert.equal((await backend.attempt(api.findHubDatabase, { query: { id: 'local/mine:1' } })).status, 200);
});

test('a save changes the fields that it gets, and of the columns only the descriptions', async () => {
  const id = 'anna/edited:1';
  const record = {
    publiclyAvailable: true,
    curator: 'Anna',
    title: 'Before',
    labels: ['a'],
    columns: [{ name: '_pos', description: 'Place' }],
    licenseType: 'MIT',
  };
  await publish(id, record);
  // None of these says anything new: the first two are empty and not in the record, and the column
  // is as stored. They must leave no trace in the file, and the unknown field `curator` must stay.
  const blanks = { githubUrl: '', licenseAcceptRequired: false, columns: [{ name: '_pos', description: 'Place' }] };
  await anna.call(api.saveHubDatabase, { body: { id, ...blanks, title: 'After', labels: ['a'] } });
  assert.deepEqual(JSON.parse(recordOf(id)), { ...record, title: 'After' });

  // The type is at odds with the rows and the second column does not exist in them. Both are
  // ignored, and `_pos`, which is not sent, keeps its description.
  const columns = [{ name: 'score', type: 'BOOLEAN', description: 'Its score' }, { name: 'invented' }];
  await anna.call(api.saveHubDatabase, { body: { id, columns, licenseType: '' } });
  const { description } = await anna.call(api.findHubDatabase, { query: { id } });
  // Here the blank does count, because the record had a licence that it replaces.
  assert.equal(description.licenseType, '');
  assert.deepEqual(
    description.columns.map(({ name, type, description }) => `${name} ${type} ${description}`),
    ['_seq STRING ', '_pos INTEGER Place', '_del STRING ', '_ins STRING ', 'number INTEGER ', 'score FLOAT Its score'],
  );
  // Only the shape of the address is wrong, and a page might show it as a link.
  const refused = await anna.attempt(api.saveHubDatabase, { body: { id, githubUrl: 'javascript:alert(1)' } });
  assert.equal(refused.status, 400);
});

test('two people describe the columns of one database, and replace only what they know of', async () => {
  const id = '@lab/described:1';
  await publish(id);
  const texts = async () => {
    const { columns } = (await anna.call(api.findHubDatabase, { query: { id } })).description;
    return columns.map(({ description }) => description).join();
  };
  // What both have on their screens before either of them saves.
  const seen = { columns: (await anna.call(api.findHubDatabase, { query: { id } })).description.columns };
  // Sends all the columns, as a form would, with blanks for those not named. `known` is the state
  // that the sender started from, which lets the backend tell a change from a value that is merely
  // old.
  const describe = (who: typeof anna, names: Record<string, string>, known = seen) => {
    const columns = seen.columns.map((column) => ({ ...column, description: names[column.name] ?? '' }));
    return who.attempt(api.saveHubDatabase, { body: { id, columns, seen: known } });
  };
  assert.equal((await describe(anna, { score: 'Hers' })).status, 204);
  assert.equal((await describe(bert, { number: 'His' })).status, 204);
  // Bert sent a blank for `score`, but he had also seen a blank there, so it is no change and
  // Anna's text stays. The four leading commas are the undescribed columns before `number`.
  assert.equal(await texts(), ',,,,His,Hers');

  // Now he does change `score`, which he saw blank and which has become "Hers" since.
  const refused = await describe(bert, { number: 'His', score: 'His too' });
  assert.deepEqual([refused.status, await texts()], [409, ',,,,His,Hers']);
  // The refusal carries the present state. Sent back as seen, it lets the same save through.
  const { now } = Object(await refused.json());
  assert.equal((await describe(bert, { number: 'His', score: 'His too' }, now)).status, 204);
  assert.equal(await texts(), ',,,,His,His too');
});

test('a deleted version keeps its record behind the newest active one', async () => {
  for (const version of ['9', '10', '2']) await publish(`anna/versions:${version}`);
  const versions = () => anna.call(api.listHubVersions, { query: { id: 'anna/versions' } });
  // Versions are ordered as numbers: as text, 9 would come before 10.
  assert.deepEqual(await versions(), ['10', '9', '2']);
  const id = 'anna/versions:10';
  await anna.call(api.deleteHubDatabase, { query: { id } });
  assert.deepEqual(await versions(), ['9', '2', '10']);
  assert.deepEqual([existsSync(join(folderOf(id), 'data.parquet')), (await view(id)).status], [false, 409]);
  const { status, description } = await anna.call(api.findHubDatabase, { query: { id } });
  // The type was never in the published record and the rows are gone, so it must have been noted
  // when the version was deleted.
  assert.deepEqual([status, description.columns[1]], ['DELETED', { name: '_pos', type: 'INTEGER', description: '' }]);

  const ofAnna = async (showAllTypes: boolean) =>
    (await anna.call(api.listHubDatabasesOf, { params: { owner: 'anna' }, query: { showAllTypes, size: 50 } })).map(
      (one) => one.id,
    );
  assert.ok((await ofAnna(false)).includes('anna/versions:9'));
  // With 10 already deleted, removing 9 and 2 leaves no active version, and the database drops out
  // of the ordinary list.
  await anna.call(api.deleteHubDatabase, { query: { id: 'anna/versions:9' } });
  await anna.call(api.deleteHubDatabase, { query: { id: 'anna/versions:2' } });
  assert.ok(!(await ofAnna(false)).join().includes('versions'));
  assert.ok((await ofAnna(true)).includes('anna/versions:10'));
});

test('no name leads out of the hub', async () => {
  // Dots in each of the three places, a hidden folder, a space and shell characters. Names become
  // folders, so they must be refused before a path is made of them.
  for (const id of ['../..:x', 'anna/..:1', 'anna/.big:1', 'anna/big:..', 'anna/b g:1', 'anna/x$(id):1']) {
    assert.equal((await view(id)).status, 400, id);
    assert.equal((await anna.attempt(api.findHubDatabase, { query: { id } })).status, 400, id);
  }
  // Decoded, this is `../`. It goes out as it stands, because `fetch` resolves only segments that
  // are dots and nothing else.
  assert.equal((await fetch(people.url('/api-x/v1/hub/owner/%2e%2e%2f'))).status, 400);
});

test('a record that cannot be read is shown to its owner, and never written over', async () => {
  const id = 'anna/faulty:1';
  await publish(id, { title: 5 });
  const { status, descriptionText } = await anna.call(api.findHubDatabase, { query: { id } });
  assert.deepEqual([status, /"title" must be a text/.test(descriptionText ?? '')], ['INVALID', true]);
  // The record in memory is made up in place of the faulty one, so saving it would destroy what
  // the publisher wrote.
  assert.equal((await anna.attempt(api.saveHubDatabase, { body: { id, title: 'Mended' } })).status, 409);
  // The file does say that it is public, but the made-up record is private.
  assert.equal((await carl.attempt(api.findHubDatabase, { query: { id } })).status, 404);
  writeFileSync(join(folderOf(id), 'database.json'), '{"title": "Cut sh');
  assert.match((await anna.call(api.findHubDatabase, { query: { id } })).descriptionText ?? '', /not valid JSON/);
});

test('ClinVar is there from the start', async () => {
  // No test publishes this database. The first version in the list is the newest active one.
  const [version = ''] = await people.nobody.call(api.listHubVersions, { query: { id: '@mirevo/clinvar' } });
  // Counted from 0, so a VCF has this variant at 7,675,088. Several variants may share the
  // position, hence the search by the new base.
  const body = { owner: '@mirevo', name: 'clinvar', version, seq: '17', start: 7_675_087, end: 7_675_087 };
  const rows = await people.nobody.call(api.viewHubRows, { body });
  const hit = rows.find((row) => row['_ins'] === 'T');
  assert.deepEqual(Object.keys(hit ?? {}), [
    '_seq',
    '_pos',
    '_del',
    '_ins',
    'clinvar_id',
    'significance',
    'review_status',
    'diseases',
    'consequence',
    'rs_id',
  ]);
  assert.deepEqual([hit?.['_del'], hit?.['clinvar_id'], hit?.['rs_id']], ['C', 12374, 'rs28934578']);
});
