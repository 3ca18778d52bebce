// Rows on the clipboard, in both forms that spreadsheets and documents read.
import { escapeHtml } from '#shared/escape-html';

/**
 * The headings are the first line, and the only one when there are no rows.
 */
function tableAsText(headings: readonly string[], rows: readonly string[][]): string {
  return [headings, ...rows].map((texts) => texts.join('\t')).join('\n');
}

export function tableAsHtml(headings: readonly string[], rows: readonly string[][]): string {
  // Escaping matters for cells such as "<DEL>", which would otherwise be read as a tag and vanish
  // from the pasted table.
  const line = (tag: string, texts: readonly string[]) =>
    `<tr>${texts.map((text) => `<${tag}>${escapeHtml(text)}</${tag}>`).join('')}</tr>`;
  const body = rows.map((texts) => line('td', texts)).join('');
  return `<table><thead>${line('th', headings)}</thead><tbody>${body}</tbody></table>`;
}

/** Rejects when the clipboard refuses. */
export async function copyTable(headings: readonly string[], rows: readonly string[][]): Promise<void> {
  // One item with two types, not two items: the program that pastes picks the form it can read.
  const item = new ClipboardItem({
    'text/plain': new Blob([tableAsText(headings, rows)], { type: 'text/plain' }),
    'text/html': new Blob([tableAsHtml(headings, rows)], { type: 'text/html' }),
  });
  await navigator.clipboard.write([item]);
}
