import { declaredValues, type ParsedHeader } from './vcf-header.ts';

/**
 * The one sample that the ##PEDIGREE lines name as a child and as nobody's parent. Of two siblings the header does not
 * say which is the patient, so neither is taken for it.
 */
export function pedigreeChild({ lines, samples }: ParsedHeader): string | undefined {
  const families = lines.flatMap((line) => {
    const content = /^##PEDIGREE=<(.*)>\s*$/s.exec(line)?.[1] ?? '';
    const members = new Map(Object.entries(declaredValues(content)).map(([key, name]) => [key.toLowerCase(), name]));
    const parents = [members.get('father'), members.get('mother')].filter((name) => name && !/^[0.]$/.test(name));
    // "Child" up to VCF 4.2, "ID" since; a line with "ID" may also be about a founder or a tumour.
    const child = members.get('child') ?? (parents.length > 0 ? members.get('id') : undefined);
    return child ? [{ child, parents }] : [];
  });
  const children = samples.filter(
    (sample) =>
      families.some(({ child }) => child === sample) && !families.some(({ parents }) => parents.includes(sample)),
  );
  return children.length === 1 ? children[0] : undefined;
}
