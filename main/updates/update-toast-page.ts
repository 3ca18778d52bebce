/*
 * Builds the update toast as a single URL that carries its own markup, style and script. A click
 * goes from a button's `data-action` to the method of that name on `window.mirevoUpdateToast`, the
 * bridge to the host.
 */
import { escapeHtml } from '#shared/escape-html';
import { inlinePageUrl } from '../windows/inline-page.ts';

/**
 * The heading's right padding and ellipsis keep a long version clear of the close button, which is
 * placed over the corner.
 */
const style = `
  body { background: transparent; }
  main { position: relative; display: flex; flex-direction: column; gap: 5px; height: 100%; padding: 12px 14px; border: 1px solid var(--line); border-radius: 8px; background: var(--surface); }
  h1 { padding-right: 20px; overflow: hidden; font-size: 13px; white-space: nowrap; text-overflow: ellipsis; }
  p { flex: 1; margin-top: -5px; color: var(--muted); }
  button { height: 30px; }
  .close { position: absolute; top: 6px; right: 6px; width: 24px; height: 24px; padding: 0; border-color: transparent; background: none; color: var(--muted); }
`;

/**
 * Each `data-action` has to match a bridge method by name. Because of the optional calls, a name
 * that does not match makes the click do nothing, without an error.
 */
const script = `
  for (const button of document.querySelectorAll('button')) {
    button.addEventListener('click', () => window.mirevoUpdateToast?.[button.dataset.action]?.());
  }
`;

/**
 * The version comes from the release feed, so it is escaped to appear as text even if it contains
 * markup.
 */
export function updateToastPageUrl(version: string): string {
  const body = `
    <main>
      <h1>Mirevo Desktop ${escapeHtml(version)} is available</h1>
      <p>Choose whether to update, and when.</p>
      <button class="close" data-action="later" title="Ask me later" aria-label="Ask me later">✕</button>
      <button class="primary" data-action="installOnQuit">Update after quit</button>
      <button data-action="later">Update later</button>
      <button data-action="skip">Skip this version</button>
    </main>`;
  return inlinePageUrl({ title: 'Update available', style, body, script });
}
