/*
 * Runs one text through several tools and both genetic codes, and checks that the output, the
 * address and the title follow each choice.
 */
import { Location } from '@angular/common';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { first, press, textOf } from '../screen.fixture';
import { PageDnaConvertComponent } from './page-dna-convert';

/**
 * `:not(:empty)` skips an element that has nothing to show.
 */
const RESULT = '[aria-live] > :is(p, app-inline-error):not(:empty)';

it('converts again in each tool and code, so that no output stands under another heading', () => {
  const fixture = TestBed.createComponent(PageDnaConvertComponent);
  fixture.componentRef.setInput('toolMode', 'translate');
  const enter = (text: string) => Object.assign(first('textarea'), { value: text }).dispatchEvent(new Event('input'));

  enter('ATATGA');
  expect(textOf(RESULT)).toEqual(['The result will appear here.']);
  // ATA TGA is isoleucine and a stop in the classic code, which leaves `I`; in the mitochondrial
  // code the same codons are `M` and `W`.
  press('Translate Sequence');
  expect(textOf(RESULT)).toEqual(['I']);
  press('Mitochondrial');
  expect(textOf(RESULT)).toEqual(['MW']);
  press('Complement');
  expect(textOf(RESULT)).toEqual(['TATACT']);
  expect([TestBed.inject(Location).path(), document.title]).toEqual([
    '/tools/dna-complement',
    expect.stringMatching(/^DNA Complement Generator/),
  ]);

  enter('');
  press('Reverse');
  expect(textOf(RESULT)).toEqual(['The result will appear here.']);
});
