/*
 * Checks the place search, and the origin that a sample's details show, by calls to one test
 * backend that both tests share and that closes after the last. The first test compares whole
 * ordered answers, so it holds the ranking as well as the matching. The second follows a place's
 * id from a suggestion into the details of a sample, where only the id is sent and the names come
 * back with the answer.
 */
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

test('a place is found by any of its names: countries first, then what is called so, and the larger', async () => {
  // What is typed, and the labels expected in their order: the matched name, the main name in
  // brackets if it is another, the region and the country.
  const cases: [string, string[]][] = [
    [' LODZ ', ['Łódź, Łódź Voivodeship, Poland']],
    ["xi'an", ['Xi’an, Shaanxi, China']],
    ['Bielsko Biala', ['Bielsko-Biala, Silesia, Poland']],
    ['lebanon', ['Lebanon, Lebanon', 'Lebanon, Tennessee, United States']],
    ['Niem', ['Niemcy (Germany), Germany']],
    ['Niger', ['Niger, Niger', 'Nigeria, Nigeria']],
    ['Bayern', ['Bayern (Bavaria), Germany']],
    ['mazowieckie', ['Województwo mazowieckie (Mazovia), Poland']],
    ['Warszawa', ['Warszawa (Warsaw), Mazovia, Poland']],
    ['munchen', ['München (Munich), Bavaria, Germany', 'Münchenstein, Basel-Landschaft, Switzerland']],
    ['Київ', ['Київ (Kyiv), Kyiv City, Ukraine']],
    ['paris', ['Paris, Île-de-France, France', 'Paris, Texas, United States']],
    ['berl', ['Berlin, State of Berlin, Germany']],
    ['Warszawa, Pols', ['Warszawa (Warsaw), Mazovia, Poland']],
    ['Paris, Texas, USA', ['Paris, Texas, United States']],
    ['msterdam', []],
    [' ', []],
  ];
  for (const [typed, expected] of cases) {
    // The limit is the number of places expected, so a case tells which come first, not that
    // nothing else matches. Where none is expected it is 1, as a limit of 0 would give an empty
    // answer whatever matched.
    const places = await suggest(typed, expected.length || 1);
    assert.deepEqual(
      places.map(({ matchedName, canonicalName, admin1Name, countryName }) => {
        const name = matchedName === canonicalName ? matchedName : `${matchedName} (${canonicalName})`;
        // A country has no region, so its label has two parts, as in "Nigeria, Nigeria".
        return [name, admin1Name, countryName].filter(Boolean).join(', ');
      }),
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
  const poland = { geonameId: 798544, canonicalName: 'Poland', countryName: 'Poland' };
  // A town, a country, and an id that is expected to come back without any names.
  for (const origin of [named, poland, { geonameId: 1 }]) {
    const body = { reportedGeographicOrigin: { geonameId: origin.geonameId } };
    await anna.call(patchSampleDetails, { params: { id }, body });
    assert.deepEqual((await anna.call(getSampleDetails, { query: { id } })).reportedGeographicOrigin, origin);
  }
});
