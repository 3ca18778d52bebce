// The small markdown of comments. Variant names are full of its marks (c.68_69del, p.Arg97*, c.*32G>A, HLA-B*57:01),
// so emphasis opens only at the start of a word and closes only at the end of one.
import { LONGEST_COMMENT } from '#shared/api/sample-edits';
import { escapeHtml } from '#shared/escape-html';

type Definitions = ReadonlyMap<string, string>;
type Rule = [
  pattern: RegExp,
  render: (match: RegExpExecArray, inline: (text: string) => string, definitions: Definitions) => string,
];

const DEFINITION = /^\[([^\]\n]+)\]: *((?:[a-z]+:|[/#])\S*) *(?:\n|$)/gim;

/** Each mark looks so far for its end, or a text full of them would hold up the page. */
const LONGEST_EMPHASIS = 2000;
/** A row of a thousand asterisks opens as many, one inside the other. */
const DEEPEST = 20;

const emphasis = (mark: string, tag: string, beforeClosing = ''): Rule => [
  new RegExp(
    String.raw`(?<=^|[\s([*_~]|&quot;)(${mark})(?=[^\s])((?:(?!\n\n).){0,${LONGEST_EMPHASIS}}?[^\s\\])${beforeClosing}\1(?=$|[\s)\].,;:!?]|&quot;)`,
    'sy',
  ),
  ([, , text = ''], inline) => `<${tag}>${inline(text)}</${tag}>`,
];

const list = (marker: string, tag: string): Rule => [
  new RegExp(String.raw`^(?:${marker} .*(?:\n|$))+`, 'my'),
  ([lines], inline) => {
    const items = lines.trimEnd().split('\n');
    // "3. exon" must not come to read "1. exon".
    const first = Number.parseInt(lines, 10);
    const start = Number.isNaN(first) || first === 1 ? '' : ` start="${first}"`;
    return `<${tag}${start}>${items.map((item) => `<li>${inline(item.replace(/^\S+ +/, ''))}</li>`).join('')}</${tag}>`;
  },
];

const INLINE_RULES: Rule[] = [
  [/\\./y, ([escaped]) => escaped],
  [/`([^`\n]+)`/y, ([, code]) => `<code>${code}</code>`],
  [/!\[([^\]\n]*)\]\(([^)\s]+)\)/y, ([, text, address]) => `<img src="${address}" alt="${text}">`],
  // An allele or a build followed by a remark, as in CAG[40](expanded) or arr[GRCh38](chrX:1-9), is no link.
  [
    /(?<![\w.]\.)\[([^\]\n]+)\]\((?=[a-z][a-z\d+.-]*:\/\/|(?:mailto|tel|doi):|[/#])((?:[^()\s]|\([^()\s]*\))+)\)/iy,
    ([, text = '', address], inline) => `<a href="${address}">${inline(text)}</a>`,
  ],
  [
    /\[([^\][\n]+)\]/y,
    ([, label = ''], inline, definitions) => {
      const address = definitions.get(label.toLowerCase());
      return address ? `<a href="${address}">${inline(label)}</a>` : `[${inline(label)}]`;
    },
  ],
  emphasis(String.raw`\*\*|__`, 'strong'),
  // Before a digit an asterisk names a star allele, and after one it is a stop codon.
  emphasis(String.raw`\*(?![*\d])|_(?!_)`, 'em', String.raw`(?!(?<=\d)\*)`),
  emphasis('~~', 's'),
];

const BLOCK_RULES: Rule[] = [
  [
    /^``` *(\w*) *\n([^]*?)\n``` *(?:\n|$)/my,
    ([, word = '', code]) => {
      const language = word.toLowerCase();
      return language
        ? `<pre class="code ${language}"><code class="language-${language}">${code}</code></pre>`
        : `<pre class="code"><code>${code}</code></pre>`;
    },
  ],
  [/(?:(?<=\n\n)-{3,}|^\* \* \*) *(?:\n|$)/my, () => '<hr />'],
  [/^(?:(?:\t| {3,})\S?.*(?:\n|$))+/my, ([lines]) => `<pre class="code poetry"><code>${outdent(lines)}</code></pre>`],
  list('[*+-]', 'ul'),
  list(String.raw`\d+\.`, 'ol'),
  [
    /^(#{1,6})(?!#|\d) *(\S.*)(?:\n|$)/my,
    ([, marks = '', text = ''], inline) => `<h${marks.length}>${inline(text)}</h${marks.length}>`,
  ],
  [
    /^(.+)\n(?:(={3,})|-{3,}) *(?:\n|$)/my,
    ([, text = '', first], inline) => (first ? `<h1>${inline(text)}</h1>` : `<h2>${inline(text)}</h2>`),
  ],
  [/ {2}\n+|\n{2,}/y, () => '<br />'],
];

function outdent(block: string): string {
  const lines = block.trimEnd().split('\n');
  const indent = Math.min(...lines.map((line) => line.search(/\S/)).filter((depth) => depth >= 0));
  return lines.map((line) => line.slice(indent)).join('\n');
}

function convert(text: string, rules: Rule[], definitions: Definitions, depth = 0): string {
  const inline = (part: string) => (depth < DEEPEST ? convert(part, INLINE_RULES, definitions, depth + 1) : part);
  function pieceAt(at: number): [html: string, length: number] {
    for (const [pattern, render] of rules) {
      pattern.lastIndex = at;
      const match = pattern.exec(text);
      if (match) return [render(match, inline, definitions), match[0].length];
    }
    return [text.charAt(at), 1];
  }

  let html = '';
  for (let at = 0; at < text.length;) {
    const [piece, length] = pieceAt(at);
    html += piece;
    at += length;
  }
  return html;
}

/** Typed markup shows as text. Addresses are not checked: the result must still pass the sanitizer. */
export function commentToHtml(comment: string): string {
  const text = escapeHtml(comment).replaceAll('\r\n', '\n');
  // Older ones had no limit, and the marks of an endless text would hold up the page.
  if (comment.length > LONGEST_COMMENT) return text.replaceAll('\n', '<br />');
  const definitions = new Map(
    [...text.matchAll(DEFINITION)].map(([, label = '', address = '']) => [label.toLowerCase(), address]),
  );
  return convert(text.replace(DEFINITION, '').trimEnd(), [...BLOCK_RULES, ...INLINE_RULES], definitions);
}
