// The INFO fields of VEP, SnpEff and bcftools csq: for each allele and transcript an entry, whose parts the header names.
import { withoutEnd } from '#shared/without-end';
import { knownColumns, type KnownColumn } from '../../tables/known-columns.ts';
import { declared, type Declaration, type ParsedHeader } from './vcf-header.ts';
import { infoSlot } from './vcf-line.ts';

/** The one that tells most about a transcript first. */
const ANNOTATORS = ['vep', 'snpeff', 'bcftools'] as const;

export interface AnnotationField {
  id: string;
  slot: number;
  annotator: (typeof ANNOTATORS)[number];
  parts: string[];
  /** What each part holds. */
  known: KnownColumn[];
}

/** Each annotator's name for the parts that decide which entry is shown. */
export const CONSEQUENCE_PARTS = ['Consequence', 'Annotation'];
export const IMPACT_PARTS = ['IMPACT', 'Annotation_Impact'];

/** In the order of `ANNOTATORS`. */
export function annotationFields(header: ParsedHeader): AnnotationField[] {
  return declared(header, 'INFO')
    .flatMap((declaration, index): AnnotationField[] => {
      const { id } = declaration;
      const parts = partNames(declaration);
      const isAnnotation = ['CSQ', 'ANN'].includes(id) ? parts.length > 0 : partIndex(parts, CONSEQUENCE_PARTS) >= 0;
      const annotator = parts.includes('dna_change') ? 'bcftools' : parts.includes('Consequence') ? 'vep' : 'snpeff';
      return isAnnotation
        ? [{ id, slot: infoSlot(index), annotator, parts, known: knownColumns(parts, 'entries') }]
        : [];
    })
    .toSorted((a, b) => ANNOTATORS.indexOf(a.annotator) - ANNOTATORS.indexOf(b.annotator));
}

/** Of the first of the names that is among the parts; -1 for none. */
export function partIndex(parts: readonly string[], names: readonly string[]): number {
  return names.map((name) => parts.indexOf(name)).find((index) => index >= 0) ?? -1;
}

function partNames({ values }: Declaration): string[] {
  const description = values['Description'] ?? '';
  // Older versions of bcftools mark the optional parts, and go on in prose.
  const early = /'\[\*\]consequence(\|[^']*)'/.exec(description)?.[1];
  const format = early
    ? `Consequence${early.replace(/[[\]]/g, '')}`
    : (afterFormat(description) ?? quoted(description));
  if (!format?.includes('|')) return [];
  return format.split('|').map((name) => withoutEnd(name.replace(/^[\s'"]+/, ''), /[\s'"]/));
}

function afterFormat(description: string): string | undefined {
  const at = description.search(/Format:/i);
  const format = at < 0 ? '' : description.slice(at + 'Format:'.length);
  return format.includes('|') ? format : undefined;
}

function quoted(description: string): string {
  return description.slice(description.indexOf("'") + 1, Math.max(description.lastIndexOf("'"), 0));
}
