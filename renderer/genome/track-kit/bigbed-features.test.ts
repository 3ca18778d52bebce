/*
 * Pins how a raw BigBed row is split into named and extra columns, which colour fields are
 * refused, and how features share rows.
 */
import { expect, it } from 'vitest';
import { packBigBedRows, parseBigBedFeature, parseItemRgb } from './bigbed-features';

it('labels the extra columns, and takes the display style out of them', () => {
  // Starts at the file's fourth column. With 9 defined columns the first six values here are
  // standard ones, and the last three are extra.
  const rest = ['loss', '.', '?', 0, 0, '255,0,0', 'Pathogenic', 0, 'more'].join('\t');
  const columns = { definedFieldCount: 9, extraNames: ['class', '_display_style'] };
  expect(parseBigBedFeature({ start: 0, end: 9, rest }, columns, 'grey')).toEqual({
    start: 0,
    end: 9,
    name: 'loss',
    itemRgbCss: 'rgb(255,0,0)',
    color: 'rgb(255,0,0)',
    extra: ['Pathogenic', 'more'],
    extraLabels: ['class', 'Col 3'],
    displayStyle: 0,
  });
});

it.each(['256,0,0', '0', '1,2', '.', 'a,b,c'])('takes %s for no colour', (field) => {
  expect(parseItemRgb(field)).toBeUndefined();
});

it('gives each feature the first row with room, also where it touches its neighbour', () => {
  const spans = [
    { start: 10, end: 30 },
    { start: 0, end: 10 },
    { start: 5, end: 20 },
  ];
  // 5-20 overlaps 0-10 and opens row 1; 10-30 starts where 0-10 ends and returns to row 0.
  expect(packBigBedRows(spans).map(({ feature, row }) => `${feature.start}:${row}`)).toEqual(['0:0', '5:1', '10:0']);
});
