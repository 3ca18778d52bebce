/*
 * Checks the scores in two ways: the row builders are called directly on small records, and the
 * components are rendered to read colours, source lines and widths. `annotated` makes a record
 * that differs from case to case in its annotations and chromosome, and `show` renders a component
 * with the given inputs.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { expect, it } from 'vitest';
import type { RecordDataSet, StandardAnnotations, VariantSearchResult } from '#shared/variant-record';
import { provideTooltips } from '../../frame/boot/tooltips';
import { all, textOf } from '../../screen.fixture';
import { pointsLook } from './genetic-score';
import { mainScoreRows, splicingScoreRows } from './score-rows';
import { ScoresBarComponent } from './scores-bar';
import { ScoresSectionComponent } from './scores-section';

/**
 * There is no `model`, so the predictors that are read from it give no rows and each case sees
 * just its own annotations.
 */
const annotated = (standardAnnotations: StandardAnnotations, chr = '7'): VariantSearchResult => ({
  position: { chr, pos: 100, ref: 'A', alt: 'G', genome: 'hg38' },
  canonicalChange: `${chr}-100-A-G`,
  details: { standardAnnotations },
});

function show(component: Type<unknown>, inputs: object): void {
  TestBed.configureTestingModule({ providers: [provideTooltips(), provideRouter([])] });
  const { componentRef } = TestBed.createComponent(component);
  // Required inputs have to be set before the template first reads them.
  for (const [name, value] of Object.entries(inputs)) componentRef.setInput(name, value);
}

it.each<[StandardAnnotations, string[]]>([
  [{ phyloP100way_vertebrate_dbnsfp: 0 }, ['PhyloP100 0']],
  [{ score_promoterai: 0 }, []],
  [{ score_promoterai: -0.7 }, ['PromoterAI -0.7 Under-expression']],
  [{ score_promoterai: 0.5 }, ['PromoterAI 0.5 Neutral']],
  [{ RBP_binding_hub_radar: 1 }, ['RBP_binding_hub_radar 1']],
  [{ RBP_regulation_power_radar: 1 }, ['RBP_regulation_power_radar 1']],
  [{ VARITY_R_varity_hg38: 1 }, ['Varity_R 1']],
  [{ gMVP_score_dbnsfp: '.;0.3' }, ['gMVP .;0.3']],
  [{ gMVP_score_dbnsfp: '.;.' }, []],
  [{ trees_benign_mutation_taster_hg38: 0, trees_deleterious_mutation_taster_hg38: 88 }, ['Mutation Taster =0/88']],
  [{ trees_benign_mutation_taster_hg38: 0, trees_deleterious_mutation_taster_hg38: 0 }, []],
  [{ max_spliceai: 0 }, ['SpliceAI score (max) 0 Details are displayed if max score is > 0.2']],
  [{ DS_AG_spliceai: 0, score_splicevardb_hg38: 1 }, []],
  [{ DS_AG_spliceai: 0.1, score_splicevardb_hg38: 1 }, ['Splicevardb 1', 'DS_AG_spliceai 0.1']],
  [{ DS_AL_spliceai: 0.3 }, ['DS_AL_spliceai 0.3']],
  [{ DS_DL_spliceai: 0.3, DP_DL_spliceai: 0, DP_DG_spliceai: 7 }, ['DS_DL_spliceai 0.3 Position offset: 0']],
])('%j gives the rows %j', (annotations, shown) => {
  // Both builders get the same record, main rows first, so a case also proves that the other
  // builder adds nothing.
  const rows = [mainScoreRows, splicingScoreRows].flatMap((rowsOf) => rowsOf(annotated(annotations)));
  // A row with a `pred` hides its `other` here.
  expect(rows.map(({ name, score, pred, other }) => `${name} ${score} ${pred ?? other ?? ''}`.trim())).toEqual(shown);
});

it('colours a high score as pathogenic and a low one as benign', () => {
  show(ScoresSectionComponent, {
    variant: annotated({ phyloP100way_vertebrate_dbnsfp: 7.52, max_spliceai: 0.1, DS_AG_spliceai: 0.2 }),
  });
  // 7.52 is pathogenic since that threshold is inclusive, and 0.1 is benign as it lies below 0.2.
  // The change at exactly 0.2 is neither, so it is in neither list.
  expect([textOf('.text-pathogenic'), textOf('.text-benign')]).toEqual([['7.5'], ['0.10']]);
});

it('says nothing of splicing on the mitochondrion', () => {
  show(ScoresSectionComponent, { variant: annotated({ max_spliceai: 0.9 }, 'M') });
  // On another chromosome a maximum of 0.9 would give a row, so it is the "M" that silences the
  // section.
  expect(textOf('h3 ~ *').join()).not.toMatch(/splic/i);
});

const dataSet = (id: RecordDataSet['id'], state: RecordDataSet['state'], name: string) => ({
  id,
  state,
  name,
  note: '',
});
/**
 * The track is named as a source only together with `PHYLOP`, the score it stands for.
 */
const TRACK = dataSet('conservation', 'full', 'The track');
const PHYLOP = { phyloP100way_vertebrate_dbnsfp: 1 };

it.each<[StandardAnnotations, RecordDataSet[] | undefined, string]>([
  [{}, undefined, 'Source: dbNSFP v4.9'],
  [{}, [dataSet('scores', 'none', 'Scores'), TRACK], 'Not part of this installation'],
  [PHYLOP, [dataSet('scores', 'none', 'Scores'), TRACK], 'Source: The track'],
  [{ max_spliceai: 0 }, [dataSet('scores', 'part', 'a.vcf'), TRACK], 'Source: a.vcf'],
  [PHYLOP, [dataSet('scores', 'part', 'a.vcf'), dataSet('conservation', 'part', 'a.vcf')], 'Source: a.vcf'],
])('names the true source of %j, and keeps the link to the lookup (%#)', (annotations, dataSets, line) => {
  show(ScoresSectionComponent, { variant: { ...annotated(annotations), dataSets } });
  // The element right after the heading is either the source line or the note that the data set is
  // not installed.
  expect(textOf('h3 + *')).toEqual([line]);
  // The link is built from the variant's change alone, so it has to be there even when no score
  // is.
  expect(all('a[href*="#variant=7-100-A-G&hg=38"]')).toHaveLength(1);
});

it('gives each call its share of the bar', () => {
  show(ScoresBarComponent, { pathogenic: 3, benign: 1 });
  // The uncertain count stays at its default of 0 and gets no segment.
  expect(all('span').map(({ title, style }) => `${title} ${style.width}`)).toEqual(['Pathogenic 75%', 'Benign 25%']);
});

it.each([
  [8, '+8', true],
  [5, '+5', false],
  [0, '-', true],
  [-2, '-2', true],
  [undefined, '', true],
])('%s points read "%s", on a tinted row: %s', (points, text, isTinted) => {
  // 5 has no entry of its own in the colour map, hence no tint, while 0 has one.
  expect([pointsLook(points).text, pointsLook(points).row !== undefined]).toEqual([text, isTinted]);
});
