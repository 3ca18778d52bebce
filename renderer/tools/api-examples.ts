import { type VariantParts, variantParts } from '#shared/variant-text';

export interface ApiExamples {
  curl: string;
  python: string;
  pymirevo: string;
}

/** Shown for a text that is no variant. */
const FALLBACK = { chr: '6', pos: '160585150', ref: 'T', alt: 'G' };

/** Each as it stands, for the request to be judged by the service. */
export function requestParts(text: string): VariantParts | undefined {
  const parts = variantParts(text);
  return parts && !parts.alt.includes('-') ? { ...parts, chr: parts.chr.replace('chr', '') } : undefined;
}

/** They are made to be copied and run, and the variant comes from an address that anyone can write. */
export function apiExamples(variant: string, genome: string, apiBase: string): ApiExamples {
  const parts = requestParts(variant);
  const address = `${apiBase}/api-public/v1/variant`;
  const fields = Object.entries({
    ...(parts ?? FALLBACK),
    genome: parts ? genome : 'hg38',
    allGenes: 'true',
  });
  const query = fields.map(([name, value]) => `${name}=${shellSafe(value)}`).join('&');
  return {
    curl: `curl "${address}?${query}"`,
    python: [
      'import requests',
      '',
      `url = ${pythonText(address)}`,
      'params = {',
      ...fields.map(([name, value]) => `    ${pythonText(name)}: ${pythonText(value)},`),
      '}',
      'response = requests.get(url, params=params)',
      'print(response.json())',
    ].join('\n'),
    pymirevo: parts && /^\d+$/.test(parts.pos) ? pymirevoScript(variant, parts) : 'set variant to see pymirevo example',
  };
}

function pymirevoScript(variant: string, { chr, pos, ref, alt }: VariantParts): string {
  const columns = [
    `"chr": [${pythonText(chr)}]`,
    `"pos": [${pos}]`,
    `"ref": [${pythonText(ref)}]`,
    `"alt": [${pythonText(alt)}]`,
  ];
  return [
    '# pip install pymirevo',
    'import pandas as pd',
    'import pymirevo as mirevo',
    '',
    `variants = pd.DataFrame({${columns.join(', ')}})`,
    '# The result is a data frame.',
    'annotated = mirevo.annotate(variants)',
    'print(annotated)',
    '',
    '# A list in gives a list of dictionaries out.',
    `print(mirevo.annotate([${pythonText(variant)}]))`,
  ].join('\n');
}

/** Percent-encodes whatever could mean something to a shell, or to an address. */
function shellSafe(text: string): string {
  return Array.from(new TextEncoder().encode(text), (byte) => {
    const sign = String.fromCharCode(byte);
    return /[\w.-]/.test(sign) ? sign : `%${byte.toString(16).toUpperCase().padStart(2, '0')}`;
  }).join('');
}

/** Python reads JSON's escapes as they are meant, but for characters that are written as two. */
function pythonText(text: string): string {
  return JSON.stringify(text).replace(/[^\x20-\x7e]/gu, (sign) => {
    const code = sign.codePointAt(0) ?? 0;
    return code > 0xffff ? `\\U${code.toString(16).padStart(8, '0')}` : `\\u${code.toString(16).padStart(4, '0')}`;
  });
}
