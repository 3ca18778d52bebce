import assert from 'node:assert/strict';
import { test } from 'node:test';
import { GenomeVersion, memberFor } from './enumerations.ts';

test('only the exact text is a member', () => {
  assert.equal(memberFor(GenomeVersion, 'hg38'), 'hg38');
  for (const text of ['HG38', 'constructor', '', null]) assert.equal(memberFor(GenomeVersion, text), undefined);
});
