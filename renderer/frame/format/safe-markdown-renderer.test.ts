/*
 * Renders markdown with the safe renderer and compares the exact HTML, before any sanitizer has
 * touched it.
 */
import { Marked } from 'marked';
import { expect, it } from 'vitest';
import { safeMarkdownRenderer } from './safe-markdown-renderer';

// "plot.png" has no base to be resolved against, so it is no valid URL; a full address must also
// have a host that the environment lists, as it does localhost.
it.each([
  ['a <img src=x> b', '<p>a  b</p>'],
  ['a <code><img/src=x </code>', '<p>a &lt;img/src=x </p>'],
  ['[*a*](https://b.example/"c)', '<p><a href="https://b.example/&quot;c" title="" rel="nofollow"><em>a</em></a></p>'],
  ['![a](plot.png)', '<p><span>Invalid image URL.</span></p>'],
  ['![a](https://tracker.example/p.png)', '<p><span>Image from tracker.example is not allowed.</span></p>'],
  ['![a](http://localhost/p.png)', '<p><img src="http://localhost/p.png" alt="a" title=""></p>'],
  ['- [x] seen', '<ul>\n<li>☑ seen</li>\n</ul>'],
  ['```json\n1\n```', '<pre tabindex="0"><code class="language-json"><span class="hljs-number">1</span></code></pre>'],
])('renders %j', (markdown, html) => {
  // An instance of its own keeps the renderer out of the shared `marked`.
  expect(new Marked({ renderer: safeMarkdownRenderer }).parse(markdown, { async: false }).trim()).toBe(html);
});
