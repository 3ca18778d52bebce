// Countries, regions and towns of GeoNames, by all their names.
import { setImmediate } from 'node:timers/promises';
import type { PlaceSuggestion } from '#shared/api/places';
import { lazily } from '#shared/lazily';
import type { LineIndex } from '../genes/line-index.ts';
import { readLines } from '../genes/reference-data.ts';
import { searchKey } from './search-key.ts';

/**
 * Id, code, main name and other names. A country's code is like "PL", a region's like "PL.77", and a town has its
 * region's with one more dot. The countries lead; in each group the most populous place comes first.
 */
const table = lazily(() => readLines('geonames/places'));
const MAIN_NAME = 2;

/** Behind the place. */
const MOST_AREAS = 3;

const [TAB, LINE_FEED, SPACE] = [0x09, 0x0a, 0x20];

/** The table as search keys, made in pieces: the whole would hold up everybody for a second. */
const searchKeys = lazily(async () => {
  const lines = await table();
  const pieces: Buffer[] = [];
  for (let line = 0; line < lines.length; line += 10_000) {
    pieces.push(Buffer.from(searchKey(`${lines.text(line, line + 10_000)}\n`)));
    await setImmediate();
  }
  return Buffer.concat(pieces);
});

const countryCount = lazily(async () => {
  const lines = await table();
  let count = 0;
  while (!lines.fields(count)[1]?.includes('.')) count++;
  return count;
});

/** What a place can lie in, without the towns: to look for each area among all names of the world takes far longer. */
const countriesAndRegions = lazily(async () => {
  const lines = await table();
  const found: string[] = [];
  for (let line = 0; line < lines.length; line += 10_000) {
    found.push(...(lines.text(line, line + 10_000).match(/^\d+\t[^.\t]*(\.[^.\t]*)?\t.*$/gm) ?? []));
    await setImmediate();
  }
  return { codes: found.map((line) => line.split('\t')[1]), keys: Buffer.from(searchKey(`${found.join('\n')}\n`)) };
});

/** Made with the first search: it takes longer than to load any of our modules. */
let countryNames: Intl.DisplayNames | undefined;

interface Match {
  line: number;
  /** The column of the name. */
  column: number;
  kind: 'whole' | 'beginning' | 'word';
}

/**
 * Whatever the case and the accents. Countries come first, then what is called so, and the larger places. After a
 * comma stands the region or country, as in "Warsaw, Poland".
 */
export async function placesBeginningWith(text: string, limit: number): Promise<PlaceSuggestion[]> {
  const [wanted, ...areas] = text.split(',', 1 + MOST_AREAS).flatMap((part) => searchKey(part.trim()) || []);
  if (!wanted) return [];
  const [lines, countries, keys] = [await table(), await countryCount(), await searchKeys()];
  const codeOf = ({ line }: Match) => lines.fields(line)[1] ?? '';
  const among = areas.length > 0 ? await countriesAndRegions() : { codes: [], keys: Buffer.of() };
  const codesOfAreas = areas.map((area) => new Set(matchesIn(among.keys, area).map(({ line }) => among.codes[line])));
  const isInAreas = (match: Match) => {
    const [country = '', region] = codeOf(match).split('.');
    return codesOfAreas.every((codes) => codes.has(country) || codes.has(`${country}.${region}`));
  };
  const groupOf = ({ line, column, kind }: Match) => {
    if (line >= countries) return 2;
    return kind === 'whole' ? 0 : kind === 'beginning' && column === MAIN_NAME ? 1 : 2;
  };
  // How far down the place stands, times how far the match is from its main name: "Roma" is Rome before it is a small
  // town's main name, "Bern" was Verona's once, and "Ber" begins Berlin before it is a village.
  const distanceOf = ({ line, column, kind }: Match) =>
    (line + 1) * { whole: 1, beginning: 100, word: 10_000 }[kind] * (column === MAIN_NAME ? 1 : 10);
  return matchesIn(keys, wanted)
    .filter((match) => areas.length === 0 || isInAreas(match))
    .sort((one, other) => groupOf(one) - groupOf(other) || distanceOf(one) - distanceOf(other))
    .slice(0, limit)
    .map(({ line, column }) => placeAt(lines, line, column));
}

export async function findPlace(geonameId: number): Promise<PlaceSuggestion | undefined> {
  const lines = await table();
  const [line] = lines.find(0, String(geonameId));
  return line === undefined ? undefined : placeAt(lines, line, MAIN_NAME);
}

/** The best match of each line. */
function matchesIn(keys: Buffer, wanted: string): Match[] {
  const matches: Match[] = [];
  const length = Buffer.byteLength(wanted);
  let [line, column, reached] = [0, 0, 0];
  for (let at = -1; (at = keys.indexOf(wanted, at + 1)) >= 0;) {
    for (; reached < at; reached++) {
      if (keys[reached] === TAB) column++;
      else if (keys[reached] === LINE_FEED) [line, column] = [line + 1, 0];
    }
    const [before, after] = [keys[at - 1], keys[at + length]];
    if (column < MAIN_NAME || (before !== TAB && before !== SPACE)) continue;
    const isWhole = after === TAB || after === LINE_FEED;
    const kind = before === SPACE ? 'word' : isWhole ? 'whole' : 'beginning';
    const last = matches.at(-1);
    if (last?.line !== line) matches.push({ line, column, kind });
    else if (last.kind === 'word' || (last.kind === 'beginning' && kind === 'whole'))
      Object.assign(last, { column, kind });
  }
  return matches;
}

function placeAt(lines: LineIndex, line: number, column: number): PlaceSuggestion {
  const fields = lines.fields(line);
  const [id, code = '', canonicalName = ''] = fields;
  const [country = '', region, end] = code.split('.');
  countryNames ??= new Intl.DisplayNames('en', { type: 'region' });
  const [regionLine] = end === undefined ? [] : lines.find(1, `${country}.${region}`);
  return {
    geonameId: Number(id),
    matchedName: fields[column] ?? canonicalName,
    canonicalName,
    admin1Name: regionLine === undefined ? undefined : lines.fields(regionLine)[MAIN_NAME],
    countryName: countryNames.of(country) ?? country,
  };
}
