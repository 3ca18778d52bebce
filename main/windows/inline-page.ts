// The host's own small pages travel whole in a data URL: they must show even when nothing else loads.
import { createHash } from 'node:crypto';
import { escapeHtml } from '#shared/escape-html';

export const LOGO = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32" aria-hidden="true" stroke-width="3" stroke-linecap="round"><rect width="32" height="32" rx="7" fill="#1f5bc4"/><path d="M8 9v14M13.3 13v6M24 9v14" stroke="#fff"/><path d="M18.7 13v6" stroke="#ffd166"/></svg>`;

/**
 * Put before the page's own style, so that at equal weight the page's rules win. The hidden rule
 * needs its !important: a page that gives an id display: flex would otherwise show that element in
 * spite of its hidden attribute.
 */
const BASE_STYLE = `
  :root {
    color-scheme: light dark;
    --surface: light-dark(#ffffff, #16191f);
    --panel: light-dark(#f5f6f8, #1c2027);
    --line: light-dark(#dadee5, #333945);
    --text: light-dark(#1a202b, #e2e6ec);
    --muted: light-dark(#586272, #9ca6b4);
    --primary: light-dark(#1f5bc4, #82b1ff);
    --error: light-dark(#b8222b, #ff8d8d);
  }
  * { box-sizing: border-box; margin: 0; scrollbar-width: thin; }
  [hidden] { display: none !important; }
  body { height: 100vh; overflow: hidden; color: var(--text); font: 13px/20px system-ui, sans-serif; }
  button { border: 1px solid var(--line); border-radius: 5px; background: var(--panel); color: inherit; font: inherit; cursor: pointer; }
  button:hover { border-color: var(--muted); }
  button:disabled { opacity: 0.5; }
  button.primary { border-color: var(--primary); background: var(--primary); color: var(--surface); font-weight: 600; }
  :focus-visible { outline: 2px solid var(--primary); outline-offset: 1px; }
`;

/**
 * Only the title is escaped. Style, body and script go in as they stand, so they must be the
 * host's own text.
 */
export function inlinePageUrl({
  title,
  style,
  body,
  script,
}: Record<'title' | 'style' | 'body' | 'script', string>): string {
  // The policy admits a script by the hash of its exact text. Even one space added between the
  // script tags below would change that hash, and the browser would not run it.
  const scriptHash = createHash('sha256').update(script).digest('base64');
  const html = `<!doctype html>
    <html lang="en">
    <meta charset="utf-8">
    <meta http-equiv="Content-Security-Policy" content="default-src 'none'; img-src data:; style-src 'unsafe-inline'; script-src 'sha256-${scriptHash}'">
    <title>${escapeHtml(title)}</title>
    <link rel="icon" href="data:image/svg+xml,${encodeURIComponent(LOGO)}">
    <style>${BASE_STYLE}${style}</style>
    <body>${body}<script>${script}</script>`;
  // Encoding is needed for more than spaces: a bare # from a colour would start the fragment and
  // cut the page off there.
  return `data:text/html;charset=utf-8,${encodeURIComponent(html)}`;
}
