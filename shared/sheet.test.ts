/*
 * Compares whole CSV rows: texts that could start a formula gain an apostrophe, while numbers and
 * harmless texts gain none.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { toCsv } from './sheet.ts';

test('no text of a file is a formula in a spreadsheet, and every number stays one', () => {
  const harmful = ['=1+1', '@SUM(A1)', '\tx', "+cmd|'/C calc'!A0", '-2+3'];
  assert.equal(toCsv([harmful]), `'=1+1,'@SUM(A1),'\tx,'+cmd|'/C calc'!A0,'-2+3\r\n`);
  // A lone sign has nothing after it, and null becomes an empty field.
  const harmless = ['+', '-', '-1.5e-7', '+3', -4, 'c.*32G>A', 'a=b', 'two\nlines', null];
  assert.equal(toCsv([harmless]), '+,-,-1.5e-7,+3,-4,c.*32G>A,a=b,"two\nlines",\r\n');
});
