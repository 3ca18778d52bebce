import highlighter from 'highlight.js/lib/core';
import bash from 'highlight.js/lib/languages/bash';
import json from 'highlight.js/lib/languages/json';
import python from 'highlight.js/lib/languages/python';
import { escapeHtml } from '#shared/escape-html';

for (const [language, grammar] of Object.entries({ bash, json, python }))
  highlighter.registerLanguage(language, grammar);

/** Code as HTML; in a language we have no grammar for, without colours. */
export function highlightCode(code: string, language = ''): string {
  return highlighter.getLanguage(language) ? highlighter.highlight(code, { language }).value : escapeHtml(code);
}
