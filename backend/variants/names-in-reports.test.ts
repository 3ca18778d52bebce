/*
 * Checks that names as they stand in reports lead to the right genomic variants, by calls to a
 * test backend that all tests share. A test may first write a small VCF and open it; the location
 * of that file, passed along with the names, makes it the asking table, whose rows decide how a
 * variant is written and which reading leads. No test closes its files, so each needs a file name
 * of its own, and later tests run with the earlier files still open.
 */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { convertNotations } from '#shared/api/genes';
import { searchVariant } from '#shared/api/variants';
import { variantText } from '#shared/variant-text';
import { startTestBackend } from '../backend.fixture.ts';
import { openImport } from '../files/imports/open-import.fixture.ts';
import { vcfText } from '../files/vcf/judges.fixture.ts';

const backend = await startTestBackend();
after(backend.close);

/** As reports have them, which mostly count along the transcript that was a gene's standard before MANE. */
const FAMOUS: Record<string, string> = {
  'MUTYH c.536A>G': '1-45332803-T-C',
  'MUTYH c.1187G>A': '1-45331556-C-T',
  'MECP2 c.473C>T': 'X-154031355-G-A',
  'SCN5A c.5350G>A': '3-38551022-C-T',
  'NF1 c.5425C>T': '17-31327718-C-T',
  'MAPT c.902C>T': '17-46010389-C-T',
  'PAH c.1222C>T': '12-102840493-G-A',
  'HBB c.20A>T': '11-5227002-T-A',
  'GJB2 c.35del': '13-20189546-AC-A',
  'BRCA1 c.5266dup': '17-43057062-T-TG',
  'BRCA1 c.68_69del': '17-43124027-ACT-A',
  'CFTR c.1521_1523delCTT': '7-117559590-ATCT-A',
};
/** ClinVar's pathogenic variants lack them. */
const UNLISTED: Record<string, string> = {
  'BRCA1 c.5357T>G': '17-43049170-A-C',
};

/**
 * A place is "chr-pos-ref-alt", with an ID as an optional fifth part: "1-169519049-T-C-rs6025"
 * becomes "chr1 169519049 rs6025 T C . . .".
 */
async function openRows(name: string, places: string[], genome = 'GRCh38') {
  const path = join(backend.filesDir, name);
  const lines = places
    .map((place) => place.split('-'))
    .map(([chr, pos, ref, alt, id = '.']) => `chr${chr} ${pos} ${id} ${ref} ${alt} . . .`);
  // The genome is named in the header, in place of the start of a contig line.
  writeFileSync(path, vcfText([], [], lines).replace('##contig=<ID=1>', `##reference=${genome}.fa`));
  const file = await openImport(backend, path);
  await file.settled();
  return file;
}

/**
 * One list for each name, in the order asked. An error becomes a list with its message alone, so a
 * name that fails shows its reason in the comparison.
 */
async function convert(names: string[], databaseId?: string): Promise<string[][]> {
  const results = await backend.call(convertNotations, { query: { databaseId }, body: names });
  return results.map(({ error, variants = [] }) => (error ? [error] : variants.map(variantText)));
}

test('a name as reports have it leads to that very variant, without hg38.fa too', async () => {
  for (const cases of [FAMOUS, UNLISTED]) {
    const names = Object.keys(cases);
    // Only the first reading is compared; a name may have more.
    assert.deepEqual(
      (await convert(names)).map(([first]) => first),
      Object.values(cases),
    );
    for (const q of names) {
      const { title, position } = await backend.call(searchVariant, { query: { q } });
      assert.equal(position && variantText(position), cases[q]);
      // Of some indels the bases are not known that their name takes.
      if (/>/.test(q)) assert.ok(title?.startsWith(q), `${q} is headed "${title}"`);
    }
  }
});

test('an indel that is not surely listed stays unknown without hg38.fa, and the entry that it may be is named', async () => {
  // The deletion that is found as "delCTT" gets only a hint when its bases are left out, and not
  // even that when they are given wrongly as CTG.
  const names = ['LMNA c.959del', 'CFTR c.1521_1523del', 'CFTR c.1521_1523delCTG'];
  const [lmna, cftr, wrong] = (await convert(names)).flat();
  assert.match(lmna ?? '', /^The reference sequence is not installed/);
  assert.match(cftr ?? '', /ClinVar has 7-117559590-ATCT-A \(hg38\), which may be the same\.$/);
  assert.match(wrong ?? '', /^The reference sequence is not installed/);
});

test('a variant is answered as the asking table writes it, with more bases or beside another allele', async () => {
  // Each row writes the variant of the name at the same index in another way. "ACC-AC" is "AC-A"
  // with one more C behind it. "CTC-C" at 43124028 deletes TC where "ACT-A" at 43124027 deletes
  // CT, and both leave the same bases.
  const rows = [
    '13-20189546-ACC-AC',
    '17-43057062-TG-TGG',
    '17-43124028-CTC-C',
    '7-117559589-CATCT-CA',
    '17-7675088-CG-TG',
  ];
  const names = ['GJB2 c.35del', 'BRCA1 c.5266dup', 'BRCA1 c.68_69del', 'CFTR c.1521_1523delCTT', '17-7675088-C-T'];
  const haplotypes = await openRows('haplotypes.vcf', rows);
  assert.deepEqual((await convert(names, haplotypes.fileLocation)).flat(), rows);
  // Another patient's file is open beside it.
  const plain = await openRows('plain.vcf', ['13-20189546-AC-A']);
  // The same name now gets the shorter writing: only the asking table's row counts, though the
  // other file has one too.
  assert.deepEqual((await convert(names.slice(0, 1), plain.fileLocation)).flat(), ['13-20189546-AC-A']);
});

test('four former names are read as what they mean, and no other', async () => {
  // The old form "C677T" has the former meaning alone, while "c.677C>T" may also be counted along
  // the present transcript and so has a second reading.
  const former = {
    'MTHFR C677T': ['1-11796321-G-A'],
    'MTHFR c.677C>T': ['1-11796321-G-A', '1-11796309-G-A'],
    'MTHFR A1298C': ['1-11794419-T-G'],
    'F5 G1691A': ['1-169549811-C-T'],
    'F2 c.20210G>A': ['11-46739505-G-A'],
  };
  assert.deepEqual(await convert(Object.keys(former)), Object.values(former));
  // It has the same shape as "C677T", and G and C are bases too, yet it must not be read as a
  // change of the DNA.
  assert.match((await convert(['KRAS G12C'])).join(), /^A change of the protein/);
});

test('what the genome of the asking table has itself is told, for its rows mean the opposite', async () => {
  // The first row has T as its reference base, which is the variant that the names ask for as C>T.
  // The second is there to be asked for in both directions: A>G is what the genome has itself, G>A
  // is an ordinary row and gets no note.
  const lacking = await openRows('hg19.vcf', ['1-169519049-T-C-rs6025', '2-1000-G-A'], 'GRCh37');
  const names = ['F5 c.1601G>A', 'rs6025', '2-1000-A-G', '2-1000-G-A'];
  const query = { genome: 'hg19', databaseId: lacking.fileLocation } as const;
  const [leiden, byRsId, reversed, held] = await backend.call(convertNotations, { query, body: names });
  for (const { variants, note } of [leiden ?? {}, byRsId ?? {}]) {
    assert.deepEqual(variants?.map(variantText), ['1-169519049-C-T']);
    assert.match(note ?? '', /^This file's genome has the variant itself, at 1:169519049\. There, 1\/1 means no copy/);
  }
  assert.match(reversed?.note ?? '', /itself, at 2:1000\./);
  assert.equal(held?.note, undefined);
  // Without an asking table the answer is the place in hg38.
  assert.deepEqual(await convert(['rs6025']), [['1-169549811-C-T']]);
});

test('the reading that the asking table has comes first, as its row writes it', async () => {
  // Nothing is known of the first name, and ClinVar has another reading of the second.
  const readings = { 'MITF c.952G>A': '3-69964940-G-A', 'MUTYH c.536A>G': '1-45332644-T-C' };
  // The patient's second row, "TT-TC" at 45332643, is T>C at 45332644 with a base before it. The
  // other file has the usual reading of the MUTYH name and no row for the MITF name.
  const [patient, other] = [
    await openRows('patient.vcf', ['3-69964940-G-A', '1-45332643-TT-TC']),
    await openRows('other.vcf', Object.values(FAMOUS)),
  ];
  const names = Object.keys(readings);
  assert.deepEqual(await convert(names, patient.fileLocation), [
    ['3-69964940-G-A', '3-69951883-G-A'],
    ['1-45332643-TT-TC', '1-45332803-T-C'],
  ]);
  // With no row for it, the MITF name keeps its default order, the reverse of what the patient's
  // file gave.
  assert.deepEqual(await convert(names, other.fileLocation), [
    ['3-69951883-G-A', '3-69964940-G-A'],
    ['1-45332803-T-C', '1-45332644-T-C'],
  ]);
});
