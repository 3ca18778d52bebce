// Random lines with several alleles, annotated as each program does it, and then split by `bcftools norm`.
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { startTestBackend } from '../../backend.fixture.ts';
import { openImport } from '../imports/open-import.fixture.ts';
import { judge, vcfText } from './judges.fixture.ts';
import { randomBases, seededRandom } from './random-vcf.fixture.ts';

const backend = await startTestBackend();
after(() => backend.close());

const LINES = 600;
const SPACING = 40;
/**
 * A fixed seed and a fixed order of draws give the same lines on every run.
 */
const random = seededRandom(61);
const below = (limit: number) => Math.floor(random() * limit);
/** Two letters make many repeats, along which indels move. */
const sequence = randomBases(random, LINES * SPACING, 'CA');

/** Along a transcript of one exon that begins where the sequence does. */
function codingName(position: number, ref: string, alt: string): string {
  // `from` counts from 0. With C at 10, A at 11 and C at 12, `CA` to `CAA` at 10 is first trimmed
  // to an added `A` with `from` 10. It moves past the `A` at 11, and as it doubles that base, the
  // name is `c.11dup`.
  let [from, lost, added] = [position - 1, ref, alt];
  while (lost && added && lost.at(-1) === added.at(-1)) [lost, added] = [lost.slice(0, -1), added.slice(0, -1)];
  while (lost && added && lost[0] === added[0]) [from, lost, added] = [from + 1, lost.slice(1), added.slice(1)];
  if (lost.length === 1 && added.length === 1) return `c.${from + 1}${lost}>${added}`;
  const isMoving = (unit: string) => unit && unit[0] === sequence[from + lost.length];
  // HGVS names an indel at its last possible place. Each step turns the unit, so `CA` before a `C`
  // goes on as `AC`.
  while (!lost && isMoving(added)) [from, added] = [from + 1, added.slice(1) + added.slice(0, 1)];
  while (!added && isMoving(lost)) [from, lost] = [from + 1, lost.slice(1) + lost.slice(0, 1)];
  const range = (start: number, end: number) => (start === end ? `${start}` : `${start}_${end}`);
  if (lost) return `c.${range(from + 1, from + lost.length)}del${added && `ins${added}`}`;
  const isDoubled = sequence.slice(from - added.length, from) === added;
  return isDoubled ? `c.${range(from - added.length + 1, from)}dup` : `c.${from}_${from + 1}ins${added}`;
}

function vepNames(ref: string, alts: string[]): string[] {
  // The first base goes when all alleles share it and one differs in length: `CA` to `C` and `CAA`
  // gives `-` and `AA`.
  const isTrimmed = alts.some(({ length }) => length !== ref.length) && alts.every(([first]) => first === ref[0]);
  return isTrimmed ? alts.map((alt) => alt.slice(1) || '-') : alts;
}

function annotated(line: number): string {
  const position = 10 + line * SPACING;
  const ref = sequence.slice(position - 1, position + below(4));
  const alts = new Set<string>();
  // The limit is drawn anew at each check, but the set still ends with two or three alleles.
  while (alts.size < 2 + below(2)) {
    // Replaces a random stretch, perhaps an empty one, by up to two bases. An empty result, the
    // reference itself or a repeated allele is drawn again.
    const [start, end] = [below(ref.length + 1), below(ref.length + 1)].sort((a, b) => a - b);
    const alt = ref.slice(0, start) + randomBases(random, below(3)) + ref.slice(end);
    if (alt && alt !== ref) alts.add(alt);
  }
  const all = [...alts];
  const names = vepNames(ref, all);
  const entries = all.map((alt, index) => ({
    alt,
    name: names[index],
    own: `T${index}`,
    c: codingName(position, ref, alt),
  }));
  const vep = entries.map(({ name, own, c }) => `${name}|frameshift_variant|HIGH|A|${own}|${c}`);
  // `OWN` is the answer key: it names the transcript made for each allele. `PICKED` keeps one
  // random entry for the whole line, and `BARE` lacks the coding names.
  const info = {
    OWN: entries.map(({ own }) => own),
    CSQ: vep,
    PICKED: [vep[below(vep.length)]],
    BARE: vep.map((entry) => entry.replace(/\|c\..*/, '|')),
    ANN: entries.map(({ alt, own, c }) => `${alt}|frameshift_variant|HIGH|A|${own}|${c}`),
    BCSQ: entries.map(({ alt, own }) => `frameshift|A|${own}|protein_coding|+|1K>1*|${position}${ref}>${alt}`),
  };
  const written = Object.entries(info).map(([key, values]) => `${key}=${values.join()}`);
  // The second allele is never the reference, so at least one alternate is called. Those not
  // called are what `--trim-alt-alleles` removes.
  const genotype = `${below(all.length + 1)}/${1 + below(all.length)}`;
  return `1 ${position} . ${ref} ${all.join()} . . ${written.join(';')} GT ${genotype}`;
}

const vep = (id: string) => `INFO ${id} . String Format: Allele|Consequence|IMPACT|SYMBOL|Feature|HGVSc`;
/**
 * `OWN` is declared with one value per alternate allele (`A`), so bcftools splits it along with
 * them, while the fields declared `.` stay whole.
 */
const DECLARATIONS = [
  'FORMAT GT 1 String',
  'INFO OWN A String',
  ...['CSQ', 'PICKED', 'BARE'].map(vep),
  "INFO ANN . String 'Allele | Annotation | Annotation_Impact | Gene_Name | Feature_ID | HGVS.c'",
  'INFO BCSQ . String Format: Consequence|gene|transcript|biotype|strand|amino_acid_change|dna_change',
];

/** The least share of rows that must show their entry, by the column that tells whose it is. */
const SHOWN = { csq_Feature: 0.9, picked_Feature: 0, bare_Feature: 0, ann_Feature_ID: 0.9, bcsq_transcript: 0.9 };

const path = join(backend.filesDir, 'joint.vcf');
const reference = join(backend.filesDir, 'reference.fa');
writeFileSync(
  path,
  vcfText(
    DECLARATIONS,
    [],
    Array.from({ length: LINES }, (_, line) => annotated(line)),
  ),
);
writeFileSync(reference, `>1\n${sequence}\n`);

const CHANGES: [string, ...args: string[]][] = [
  ['left as it was annotated', 'view'],
  ['split', 'norm', '-m', '-any'],
  ['split and normalised', 'norm', '-m', '-any', '-f', reference],
  ["cut to one sample's alleles", 'view', '--trim-alt-alleles'],
];

for (const [name, ...args] of CHANGES) {
  test(`a line that is ${name} shows of each allele its own entry or none`, async () => {
    const changed = join(backend.filesDir, `${name}.vcf`);
    writeFileSync(changed, judge('bcftools', ...args, path).join('\n'));
    const file = await openImport(backend, changed);
    const { state, message } = await file.settled();
    assert.equal(state, 'READY', message);
    // Rows without `OWN` have nothing to be compared with.
    const rows = (await file.rows()).filter((row) => row['info_OWN'] !== null);
    // No row may show another allele's entry. A least share of 0 lets the second check pass
    // regardless, so for `picked` and `bare` the first one alone counts.
    for (const [key, least] of Object.entries(SHOWN)) {
      const shown = rows.filter((row) => row[key] !== null);
      const ofOthers = shown.filter((row) => row[key] !== row['info_OWN']);
      assert.deepEqual(ofOthers, [], key);
      assert.ok(shown.length >= least * rows.length, `${key}: only ${shown.length} of ${rows.length}`);
    }
  });
}
