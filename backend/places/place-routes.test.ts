import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { suggestPlaces } from '#shared/api/places';
import { patchSampleDetails } from '#shared/api/sample-edits';
import { getSampleDetails } from '#shared/api/samples';
import { startTestBackend } from '../backend.fixture.ts';
import { storeSample } from '../samples/stored-sample.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());

const suggest = (q: string, limit: number) => backend.call(suggestPlaces, { query: { q, limit } });

test('a name matches from its beginning in any case and without accents: whole names first, then the larger', async () => {
  const cases: [string, string[]][] = [
    [' LODZ ', ['Łódź, Poland']],
    ['sao pau', ['São Paulo, Brazil']],
    ['Tromso', ['Tromsø, Norway']],
    ["xi'an", ['Xi’an, China']],
    ['paris', ['Paris, France', 'Paris, United States']],
    ['bern', ['Bern, Switzerland']],
    ['ber', ['Berlin, Germany']],
    ['msterdam', []],
    [' ', []],
  ];
  for (const [typed, expected] of cases) {
    const places = await suggest(typed, expected.length || 1);
    assert.deepEqual(
      places.map(({ matchedName, countryName }) => `${matchedName}, ${countryName}`),
      expected,
    );
  }
});

test("a suggestion has its region, and a sample's details name the place that was chosen", async () => {
  const named = { geonameId: 2867714, canonicalName: 'Munich', countryName: 'Germany' };
  assert.deepEqual(await suggest('munich', 1), [{ ...named, matchedName: 'Munich', admin1Name: 'Bavaria' }]);

  const people = await backend.people();
  const anna = people.user('anna');
  const { publicId: id } = storeSample(people, anna.id, 'S1');
  for (const origin of [named, { geonameId: 1 }]) {
    const body = { reportedGeographicOrigin: { geonameId: origin.geonameId } };
    await anna.call(patchSampleDetails, { params: { id }, body });
    assert.deepEqual((await anna.call(getSampleDetails, { query: { id } })).reportedGeographicOrigin, origin);
  }
});
