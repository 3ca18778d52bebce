// Narrowing for values that come from outside: stored text, request bodies, answers.

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** As `JSON.parse`. Python writes numbers that are none as "NaN" and "Infinity", which no JSON has: they count as null. */
export function parsePythonJson(text: string): unknown {
  return JSON.parse(text.replace(/(?<=[:,[]\s*)-?(NaN|Infinity)(?=\s*[,\]}])/g, 'null'));
}

/** The parsed value, or undefined for a text that is not JSON. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
