/** UTF-8 wherever the bytes allow it: many reports name no encoding, and a browser would read those as Latin-1. */
export function decodeHtml(bytes: Uint8Array): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return namedDecoder(bytes).decode(bytes);
  }
}

function namedDecoder(bytes: Uint8Array): TextDecoder {
  const latin = new TextDecoder('latin1');
  const start = latin.decode(bytes.subarray(0, 1024));
  const name = start.startsWith('\xff\xfe') ? 'utf-16le' : /charset=["']?([\w-]+)/i.exec(start)?.[1];
  try {
    return name ? new TextDecoder(name) : latin;
  } catch {
    return latin;
  }
}
