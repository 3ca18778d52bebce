// The INFO fields of VEP, SnpEff and bcftools csq: for each allele and transcript an entry, whose parts the header names.
import { CONSEQUENCE_TERMS, IMPACTS } from '#shared/consequence-terms';
import { withoutEnd } from '#shared/without-end';
import { knownColumns, type KnownColumn } from '../../tables/known-columns.ts';
import { declared, type Declaration, type RecordsHeader } from './vcf-header.ts';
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

/** The column that keeps the entries as they stand in the file. */
export const entriesKey = ({ id }: AnnotationField) => `info_${id}`.replace(/\W/g, '_');

const TERMS = new Set(CONSEQUENCE_TERMS.flatMap(({ spellings }) => spellings));

/** In VEP's entries, what comes before it is always the same, and what follows depends on its options. */
const FIRST_OPTION = 'Existing_variation';
/** The same for a header without it. SnpEff's entries begin alike. */
const SETTLED_PARTS = `
  Allele Consequence IMPACT SYMBOL Gene Feature_type Feature BIOTYPE EXON INTRON HGVSc HGVSp
  Annotation Annotation_Impact Gene_Name Gene_ID Feature_Type Feature_ID Transcript_BioType Rank HGVS.c HGVS.p`
  .trim()
  .split(/\s+/);

/** Each annotator's name for the parts that decide which entry is shown. */
export const CONSEQUENCE_PARTS = ['Consequence', 'Annotation'];
export const IMPACT_PARTS = ['IMPACT', 'Annotation_Impact'];

/** The allele's number in the line, from 1 on. */
export const ALLELE_NUMBER_PARTS = ['ALLELE_NUM', 'GenotypeIndex'];

/** In the order of `ANNOTATORS`. */
export function annotationFields(header: RecordsHeader): AnnotationField[] {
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

/**
 * How many of an entry's parts surely stand under their headings; 0 when not even its beginning can be recognised. With a
 * part too many or too few all that follow it are moved, and a frequency passes for ClinVar's word.
 */
export function trustedParts(field: AnnotationField, entry: string): number {
  const { parts } = field;
  const values = entry.split('|');
  if (hasFittingLength(field, values.length)) return values.length;

  const settled = parts.includes(FIRST_OPTION)
    ? parts.indexOf(FIRST_OPTION)
    : parts.findIndex((part) => !SETTLED_PARTS.includes(part));
  const own = values.slice(0, settled < 0 ? values.length : settled);
  const terms = own[partIndex(parts, CONSEQUENCE_PARTS)]?.split('&') ?? [];
  const impact = own[partIndex(parts, IMPACT_PARTS)];
  const isKnown = terms.length > 0 && terms.every((term) => TERMS.has(term)) && IMPACTS.some((name) => name === impact);
  return isKnown ? own.length : 0;
}

/** bcftools leaves out the parts that an entry doesn't need. */
export function hasFittingLength({ parts, annotator }: AnnotationField, count: number): boolean {
  return count === parts.length || (annotator === 'bcftools' && count < parts.length);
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
