// A document begins with a block of "key: value" lines between two runs of three hyphens, if it has one.

export interface ParsedDocument {
  metadata: Partial<Record<string, string>>;
  text: string;
}

/** The very first characters decide, and the next three hyphens end the block, wherever they stand. */
export function parseFrontmatter(document: string): ParsedDocument {
  const [, block, text] = /^---\s*(.*?)\s*---\s*(.*)$/s.exec(document) ?? [];
  if (block === undefined || text === undefined) return { metadata: {}, text: document };
  const entries = block.split('\n').flatMap((line) => {
    const colon = line.indexOf(':');
    return colon > 0 ? [[line.slice(0, colon).trim(), line.slice(colon + 1).trim()]] : [];
  });
  return { metadata: Object.fromEntries(entries), text };
}

/** Those in code blocks too. One that does not end stays. */
export function removeComments(text: string): string {
  return text.replace(/<!--.*?-->/gs, '');
}
