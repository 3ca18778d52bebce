/*
 * Checks that the prefix of an id, in either case, decides a term's type.
 */
import { expect, it } from 'vitest';
import { termTypeFromId } from './picked-term';

it('an id tells the kind of its term', () => {
  const types = ['mondo:1', 'PANEL:2', 'hgnc:3', 'ORPHA:4'].map(termTypeFromId);
  expect(types).toEqual(['MONDO', 'PANEL_APP', 'GENE', 'HPO']);
});
