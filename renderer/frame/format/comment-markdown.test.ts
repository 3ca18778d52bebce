/*
 * Checks comment markdown from two sides: text that only looks like markup must come through
 * untouched, and real markup must give exact HTML. Where the reader's view counts, `shown` sends a
 * comment through the pipe and its sanitizer into a detached element. Exact markup is compared
 * straight from `commentToHtml`, before the sanitizer can rewrite it.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import { commentToHtml } from './comment-markdown';
import { SnarkdownPipe } from './snarkdown-pipe';

function shown(comment: string): HTMLElement {
  // The pipe injects its sanitizer while it is constructed, which throws outside an injection
  // context.
  const innerHTML = TestBed.runInInjectionContext(() => new SnarkdownPipe().transform(comment));
  return Object.assign(document.createElement('div'), { innerHTML });
}

describe('comment markdown', () => {
  it.each([
    'NM_000059.4:c.68_69del',
    'p.Arg97* and p.Trp26*',
    'c.*32G>A and c.*35del',
    'c.*32G>A and p.Trp26*',
    'HLA-B*57:01 and HLA-A*02',
    'CYP2D6 *1/*4',
    'CYP2D6 *4 in trans with p.Trp26*',
    'c.[76A>T];[83G>C] as in [1]',
    'c.[76A>T](hom)',
    'c.[296T>G];[476T>C](;)1083A>C',
    'CAG[40](expanded)',
    'arr[GRCh38](X)x1',
    'arr[GRCh38](chrX:1-9)x1',
    '*note: p.Arg97* in father',
    '[1]: reported twice before',
    '#1 candidate',
    '2 * 3 * 4 and ~5 to ~~6',
    String.raw`\*kept\*`,
    '> <b>not</b> "markup" & <script>alert(1)</script>',
  ])('shows %s exactly as typed', (comment) => {
    expect(shown(comment).textContent).toBe(comment);
    // Equal text alone would not reveal an element that was put around it.
    expect(shown(comment).children).toHaveLength(0);
  });

  // In "**p.Arg97***" the first two asterisks after the digit are followed by a third and cannot
  // close, so the match grows by one character and the stop codon keeps its mark.
  it.each([
    ['**rare**, *de novo* and ~~benign~~', '<strong>rare</strong>, <em>de novo</em> and <s>benign</s>'],
    ['_see c.68_69del_', '<em>see c.68_69del</em>'],
    ['**p.Arg97***', '<strong>p.Arg97*</strong>'],
    ['*p.Arg97* in father*, **BRCA1**', '<em>p.Arg97* in father</em>, <strong>BRCA1</strong>'],
    ['[a](/gene) [b](#c)', '<a href="/gene">a</a> <a href="#c">b</a>'],
    ['`a *b* c`', '<code>a *b* c</code>'],
    ['## A *title*\ntext', '<h2>A <em>title</em></h2>text'],
    ['Title\n===', '<h1>Title</h1>'],
    ['- a\n- **b**\n1. c', '<ul><li>a</li><li><strong>b</strong></li></ul><ol><li>c</li></ol>'],
    ['```JSON\n*a*\n```', '<pre class="code json"><code class="language-json">*a*</code></pre>'],
    ['    a\n     b', '<pre class="code poetry"><code>a\n b</code></pre>'],
    ['a  \nb\n\n---\nc', 'a<br />b<br /><hr />c'],
    ['[x](https://a.example/?p=1&q=(2))', '<a href="https://a.example/?p=1&amp;q=(2)">x</a>'],
    ['See [Paper]\n[paper]: https://a.example', 'See <a href="https://a.example">Paper</a>'],
    ['![plot](p.png)', '<img src="p.png" alt="plot">'],
  ])('converts %j', (comment, html) => {
    expect(commentToHtml(comment)).toBe(html);
  });

  it('shows an endless one as plain text, with its lines', () => {
    const endless = `**a** <b>\n${'*a '.repeat(150_000)}`;
    // The line break turns into a br element, which has no text and is the one child; the typed
    // tag is escaped and adds none.
    expect(shown(endless).textContent).toBe(endless.replace('\n', ''));
    expect(shown(endless).children).toHaveLength(1);
  });

  it('survives a text full of marks', () => {
    // `repeat` drops the fraction, so a mark of three characters comes 6333 times.
    for (const marks of ['*', '**a', '"*a', '[', '_ ']) {
      expect(commentToHtml(marks.repeat(19_000 / marks.length))).toContain(marks.slice(-1));
    }
  });

  it('keeps the number that a list begins with', () => {
    expect(shown('3. exon').querySelector('ol')?.start).toBe(3);
  });

  it('leaves no working script link', () => {
    // No link rule takes this scheme, so there is no anchor and the protocol is undefined.
    expect(shown('[x](javascript:alert(1))').querySelector('a')?.protocol).not.toBe('javascript:');
  });
});
