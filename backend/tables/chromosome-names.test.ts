/*
 * Holds the page's reading of chromosome names and the SQL's against one table of expected keys,
 * so that the two cannot drift apart. The same names then fill a real table, and a search for each
 * must find all its synonyms.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { chromosomeKey, chromosomeRank } from '#shared/chromosome-key';
import { chromosomeKeySql, chromosomeRankSql } from './chromosome-names.ts';
import { startTestEngine } from './table.fixture.ts';

/**
 * Names with the same value are one chromosome: a search for MT has to find chrM, MT, chrMT and
 * NC_012920.1. A name that is no known chromosome keeps its own spelling, in capitals and without
 * a leading chr.
 */
const KEYS: Record<string, string> = {
  chr17: '17',
  17: '17',
  'NC_000017.11': '17',
  'NC_000017.10': '17',
  'nc_000017.9': '17',
  'NC_000001.11': '1',
  'NC_000009.12': '9',
  'NC_000023.11': 'X',
  CHRX: 'X',
  'NC_000024.10': 'Y',
  chrM: 'M',
  MT: 'M',
  chrMT: 'M',
  'NC_012920.1': 'M',
  // Of a mouse, a virus, an older mitochondrion, and of no chromosome.
  'NC_000067.7': 'NC_000067.7',
  'NC_001802.1': 'NC_001802.1',
  'NC_001807.4': 'NC_001807.4',
  'NC_000025.1': 'NC_000025.1',
  'NC_000000.1': 'NC_000000.1',
  NC_000017: 'NC_000017',
  chr17_KI270729v1_random: '17_KI270729V1_RANDOM',
  chrUn: 'UN',
};

test('the page and the SQL read the names of chromosomes alike, and a filter finds each by all its names', async () => {
  const names = Object.keys(KEYS);
  assert.deepEqual(Object.fromEntries(names.map((name) => [name, chromosomeKey(name)])), KEYS);

  const { engine, tableOf } = await startTestEngine();
  const rows = `(SELECT unnest([${names.map((name) => `'${name}'`).join()}]) AS name)`;
  const inSql = await engine.query(
    `SELECT name, ${chromosomeKeySql('name')}, ${chromosomeRankSql('name')} FROM ${rows}`,
  );
  // The page gives no rank to other contigs, where the SQL writes 1004.
  const inPage = names.map((name) => [name, chromosomeKey(name), chromosomeRank(name) ?? 1004]);
  assert.deepEqual(
    inSql.map(([name, key, rank]) => [name, key, Number(rank)]),
    inPage,
  );

  const table = await tableOf(
    [{ name: 'chrom', type: 'STRING', role: 'CHROMOSOME' }],
    names.map((name) => [name]),
  );
  for (const value of names) {
    const { records } = await table.search({ conditions: { column: 'chrom', operator: 'EQUAL', value } });
    // Keeps the order of the rows, as the comparison is by position.
    const same = names.filter((name) => KEYS[name] === KEYS[value]);
    assert.deepEqual(
      records.map(({ chrom }) => chrom),
      same,
      value,
    );
  }
});
