import { Renderer } from 'marked';
import { escapeHtml } from '#shared/escape-html';
import { environment } from '../boot/environment';
import { highlightCode } from './highlight-code';

/** No raw HTML, and no picture from a host that could learn from it who is reading. */
export const safeMarkdownRenderer = new Renderer();

safeMarkdownRenderer.html = () => '';

safeMarkdownRenderer.link = function (this: Renderer, { href, title, tokens }) {
  return `<a href="${escapeHtml(href)}" title="${escapeHtml(title ?? '')}" rel="nofollow">${this.parser.parseInline(tokens)}</a>`;
};

safeMarkdownRenderer.image = ({ href, title, text }) => {
  if (!URL.canParse(href)) return '<span>Invalid image URL.</span>';
  const { hostname } = new URL(href);
  if (!environment.markdownImageHosts.includes(hostname))
    return `<span>Image from ${escapeHtml(hostname)} is not allowed.</span>`;
  return `<img src="${escapeHtml(href)}" alt="${escapeHtml(text)}" title="${escapeHtml(title ?? '')}">`;
};

// The sanitizer would drop the usual input element, and with it whether the task is done.
safeMarkdownRenderer.checkbox = ({ checked }) => (checked ? '☑ ' : '☐ ');

// Between raw <pre> or <script> tags the parser takes text for markup that is already escaped.
safeMarkdownRenderer.text = function (this: Renderer, token) {
  return Renderer.prototype.text.call(this, token.type === 'text' ? { ...token, escaped: false } : token);
};

safeMarkdownRenderer.code = ({ text, lang = '' }) =>
  `<pre tabindex="0"><code class="language-${escapeHtml(lang)}">${highlightCode(text, lang)}</code></pre>`;
