// The INFO fields CSQ and ANN: for each allele and transcript an entry, whose parts the header names.
import type { ColumnSemantic } from '#shared/enumerations';
import type { Declaration } from './vcf-header.ts';
import { ALT, BAR, COMMA, find, Ranges, REF, sameBytes, wholeNumber, type VcfLine } from './vcf-line.ts';

const DASH = Buffer.from('-');
const STAR = 42;

/** The names that have each role, the preferred one first. */
export const PART_ROLES: [ColumnSemantic, string[]][] = [
  ['GENE_SYMBOL', ['SYMBOL', 'Gene_Name']],
  ['CONSEQUENCE', ['Consequence', 'Annotation']],
  ['FUNCTIONAL_CLASS', ['IMPACT', 'Annotation_Impact']],
  ['HGVS_C', ['HGVSc', 'HGVS.c']],
  ['HGVS_P', ['HGVSp', 'HGVS.p']],
  ['TRANSCRIPT_ID', ['Feature', 'Feature_ID']],
  // The notebook stores this role as the gnomAD frequency.
  ['ALLELE_FREQUENCY', ['gnomAD_AF', 'gnomADe_AF', 'gnomADg_AF']],
  ['CLINICAL_SIGNIFICANCE', ['ClinVar_CLNSIG', 'CLIN_SIG']],
  ['GENE_ID', ['Gene', 'Gene_ID']],
  ['GENE_HGNC_ID', ['HGNC_ID']],
  ['EXON_NUMBER', ['EXON']],
  ['INTRON_NUMBER', ['INTRON']],
  ['HGVS_G', ['HGVSg']],
];

/** The header gives no types for the parts, so only well-known names are more than text. */
export function partKind(name: string): 'list' | 'frequency' | 'score' | 'integer' | 'text' {
  if (['Consequence', 'Annotation', 'Existing_variation'].includes(name)) return 'list';
  if (/(^|_)AF$|^gnomAD[eg]?_AF_(?!.*pops?$)/i.test(name)) return 'frequency';
  if (/^(CADD_(PHRED|RAW)|REVEL(_score)?|SpliceAI_pred_DS_\w+|am_pathogenicity)$/i.test(name)) return 'score';
  return /^(DISTANCE|STRAND|ALLELE_NUM)$/i.test(name) ? 'integer' : 'text';
}

/** The names of the parts; none for an ordinary INFO field. */
export function partNames({ id, values }: Declaration): string[] {
  const description = values['Description'] ?? '';
  const format = /Format:\s*(.*\|.*)/is.exec(description) ?? /'(.*\|.*)'/s.exec(description);
  if (!['CSQ', 'ANN'].includes(id) || !format?.[1]) return [];
  return format[1].split('|').map((name) => name.replace(/^[\s'"]+|[\s'"]+$/g, ''));
}

/** Picks the first entry of a row's own allele: the first of all would give it another allele's consequence. */
export class TranscriptAnnotation {
  /** Of the entry that was picked. */
  readonly parts = new Ranges(32);
  readonly #slot: number;
  readonly #allelePart: number;
  readonly #numberPart: number;
  readonly #trimsAlleles: boolean;

  constructor(slot: number, names: string[]) {
    this.#slot = slot;
    this.#allelePart = names.indexOf('Allele');
    this.#numberPart = names.indexOf('ALLELE_NUM');
    this.#trimsAlleles = names.includes('Consequence');
  }

  pick(line: VcfLine, allele: number): void {
    if (!this.#findOwn(line, allele)) this.parts.count = 0;
  }

  #findOwn(line: VcfLine, allele: number): boolean {
    const { text, alleles } = line;
    const start = alleles.start(allele);
    const end = alleles.end(allele);
    const named = (name: Buffer, nameStart: number, nameEnd: number) =>
      this.#find(line, this.#allelePart, (from, to) => sameBytes(text, from, to, name, nameStart, nameEnd));

    // The numbers on a line that was split after it was annotated are those of the old line.
    const numbered = (from: number, to: number) => wholeNumber(text, from, to) === allele + 1;
    if (alleles.count > 1 && this.#find(line, this.#numberPart, numbered)) return true;

    const trimmed = this.#trimsAlleles && text[start] !== STAR && losesFirstBase(line);
    if (trimmed && (end > start + 1 ? named(text, start + 1, end) : named(DASH, 0, 1))) return true;
    if (named(text, start, end)) return true;
    const spelledOtherwise = alleles.count === 1 && hasOtherSpellings(line) && this.#namesOneAllele(line);
    return (spelledOtherwise || this.#allelePart < 0) && this.#find(line, 0, () => true);
  }

  /** A line that was split after it was annotated still has the entries of all the old line's alleles. */
  #namesOneAllele(line: VcfLine): boolean {
    const names = new Set<string>();
    const isSecondName = (from: number, to: number) => names.add(line.text.toString('latin1', from, to)).size > 1;
    return !this.#find(line, this.#allelePart, isSecondName);
  }

  /** Leaves `parts` on the first entry whose given part fits. */
  #find({ text, values }: VcfLine, part: number, fits: (start: number, end: number) => boolean): boolean {
    if (part < 0) return false;
    const { parts } = this;
    for (let from = values.start(this.#slot), end = values.end(this.#slot), to; from < end; from = to + 1) {
      to = find(text, COMMA, from, end);
      parts.split(text, BAR, from, to);
      if (part < parts.count && fits(parts.start(part), parts.end(part))) return true;
    }
    return false;
  }
}

/** "<DEL>" is also written "deletion", an indel trimmed further, "g" as "G". A plain base and "*" have one name. */
function hasOtherSpellings({ text, fields }: VcfLine): boolean {
  const [ref, alt] = [fields.text(text, REF), fields.text(text, ALT)];
  return alt !== '*' && !(ref.length === 1 && /^[ACGT]$/.test(alt));
}

/** CSQ writes the alleles of an indel without the first base when all but "*" share it. "<NON_REF>" never does. */
function losesFirstBase({ text, fields, alleles }: VcfLine): boolean {
  let indel = false;
  for (let allele = 0; allele < alleles.count; allele++) {
    const first = text[alleles.start(allele)];
    if (first !== STAR && first !== text[fields.start(REF)]) return false;
    indel ||= alleles.end(allele) - alleles.start(allele) !== fields.end(REF) - fields.start(REF);
  }
  return indel;
}
