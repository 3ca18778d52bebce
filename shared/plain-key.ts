import type { VariantKey } from '#shared/workspace';

/**
 * A stored key as a VCF's row has it today. Earlier versions kept the small letters of a masked reference, and a
 * spreadsheet's quotation marks.
 */
export const plainKey = (key: VariantKey): VariantKey =>
  key.replace(
    /"(alt|ref)":"((?:\\"|[a-z,*])+)"/gi,
    (_, name: string, bases: string) => `"${name}":"${bases.replaceAll('\\"', '').toUpperCase()}"`,
  );
