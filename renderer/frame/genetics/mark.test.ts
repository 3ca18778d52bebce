/*
 * Checks how a fact about a variant is coloured and drawn. One table goes straight to `markTone`,
 * with the kind, the expected tone and the texts that must give it. The other renders `Mark`
 * through TestBed and compares its text with what was put in.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import { Mark } from './mark';
import { type MarkKind, markTone } from './mark-tone';

describe('markTone', () => {
  // Alleles are compared whole and not digit by digit, so `0/10` is het and `10/10` is hom. A
  // missing allele beside an alternative one still counts as het (`./1`), but beside a reference
  // one it is a no-call (`0/.`).
  it.each<[MarkKind, string | undefined, string[]]>([
    ['genotype', 'ref', ['0/0', '0|0', '0', 'Ref']],
    ['genotype', 'het', ['0/1', '1|0', '1/2', './1', '0/10', '0/0/1', 'Het', 'REF/ALT']],
    ['genotype', 'hom', ['1/1', '2|2', '1', '10/10', 'Hom', 'Hemi', 'ALT/ALT']],
    ['genotype', 'no-call', ['./.', '0/.', '.|0']],
    ['genotype', undefined, ['Som', 'Unk']],
    ['consequence', 'high', ['intron_variant,splice_donor_variant', 'missense_variant&stop_gained', 'splice_acceptor']],
    ['consequence', 'moderate', ['missense_variant', 'disruptive_inframe_deletion']],
    ['consequence', 'low', ['splice_donor_region_variant', 'splice_donor_5th_base_variant', 'stop_retained_variant']],
    ['consequence', undefined, ['sequence_feature']],
    [
      'significance',
      'pathogenic',
      ['Pathogenic/Likely_pathogenic', 'conflicting_interpretations_of_pathogenicity&pathogenic'],
    ],
    ['significance', 'likely-pathogenic', ['Likely Pathogenic', 'likely_pathogenic']],
    ['significance', 'conflicting', ['Conflicting_classifications_of_pathogenicity']],
    ['significance', 'uncertain', ['VUS', 'likely_benign,uncertain_significance']],
    ['significance', undefined, ["perhaps another allele's, Pathogenic", "Perhaps another allele's, Benign"]],
    ['frequency', 'common', ['0.01', '1']],
    ['frequency', undefined, ['0', '9e-3']],
    ['frequency', 'absent', ['', 'N/A']],
  ])('a %s is %s: %j', (kind, tone, values) => {
    expect(values.map((value) => markTone(kind, value))).toEqual(values.map(() => tone));
  });
});

describe('Mark', () => {
  // Only a transcript in front counts as a lead. The colon inside the brackets of the inserted
  // sequence must not split the name.
  it.each([
    ['NM_004333.6:c.1799T>A', 'NM_004333.6:'],
    ['c.1799T>A', undefined],
    ['c.10_11ins[NC_000022.11:g.5_9]', undefined],
  ])('sets the transcript of %s apart, and leaves the name whole to be copied', async (name, transcript) => {
    const fixture = TestBed.createComponent(Mark);
    fixture.componentRef.setInput('kind', 'hgvs');
    fixture.componentRef.setInput('value', name);
    await fixture.whenStable();
    const mark: HTMLElement = fixture.nativeElement;
    // The whole text must equal the name, so a blank between the span and the rest would fail
    // here.
    expect([mark.textContent, mark.querySelector('span')?.textContent]).toEqual([name, transcript]);
  });
});
