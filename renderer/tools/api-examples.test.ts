/*
 * Checks the three texts that apiExamples offers for copying: a plain variant, one full of special
 * characters, and texts that are no variant. The base address is fixed, so whole commands can be
 * compared.
 */
import { expect, it } from 'vitest';
import { apiExamples } from './api-examples';

const BASE = 'https://api.example/cloud';

it('writes a real variant plainly', () => {
  const { curl, python, pymirevo } = apiExamples('chr17-43044295-G-A', 'hg38', BASE);
  expect(curl).toBe(`curl "${BASE}/api-public/v1/variant?chr=17&pos=43044295&ref=G&alt=A&genome=hg38&allGenes=true"`);
  expect(python).toContain('"pos": "43044295",');
  // The position is a bare number here but a quoted string in the request parameters above.
  expect(pymirevo).toContain('{"chr": ["17"], "pos": [43044295], "ref": ["G"], "alt": ["A"]}');
  expect(pymirevo).toContain('annotate(["chr17-43044295-G-A"])');
});

it('gives no foreign command or code a way into what is copied', () => {
  const odd = '"$(touch x)`y`\\\'\n;\u2028é😀';
  const { curl, python, pymirevo } = apiExamples(`1-5-A-${odd}`, odd, BASE);
  expect(curl).toMatch(/^curl "https:\/\/api\.example\/cloud\/api-public\/v1\/variant\?[\w.%&=-]+"$/);
  // Cuts off the leading curl and both quotes, then decodes the address to show that encoding lost
  // nothing.
  const sent = new URL(curl.slice(6, -1)).searchParams;
  expect([sent.get('alt'), sent.get('genome')]).toEqual([odd, odd]);
  for (const script of [python, pymirevo]) {
    expect(script).toMatch(/^[\x20-\x7e\n]+$/);
    expect(script).toContain(String.raw`"\"$(touch x)` + '`y`' + String.raw`\\'\n;\u2028\u00e9\U0001f600"`);
  }
  // Since the position is written unquoted, anything but digits yields the placeholder.
  expect(apiExamples('1-5]}); import os #-A-C', 'hg38', BASE).pymirevo).toBe('set variant to see pymirevo example');
});

// The replacement brings its own genome, so hg19 is not used.
it.each(['1-342342-A', '1-5-A-C-G', 'x'])('shows another variant in place of %s', (text) => {
  const { curl, pymirevo } = apiExamples(text, 'hg19', BASE);
  expect(curl).toContain('chr=6&pos=160585150&ref=T&alt=G&genome=hg38&');
  expect(pymirevo).toBe('set variant to see pymirevo example');
});
