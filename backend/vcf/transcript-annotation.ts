// The INFO fields CSQ and ANN: for each allele and transcript an entry, whose parts the header names.
import type { ColumnSemantic } from '#shared/enumerations';
import type { Declaration } from './vcf-header.ts';
import { BAR, COMMA, find, Ranges, REF, sameBytes, wholeNumber, type VcfLine } from './vcf-line.ts';

const DASH = Buffer.from('-');
const [STAR, ANGLE] = [42, 60];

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
    const { text, alleles } = line;
    const [start, end] = [alleles.start(allele), alleles.end(allele)];
    const named = (source: Buffer, from: number, to: number) =>
      this.#first(
        line,
        () =>
          this.#has(this.#allelePart) &&
          sameBytes(text, this.parts.start(this.#allelePart), this.parts.end(this.#allelePart), source, from, to),
      );
    const numbered = () =>
      this.#first(
        line,
        () =>
          this.#has(this.#numberPart) &&
          wholeNumber(text, this.parts.start(this.#numberPart), this.parts.end(this.#numberPart)) === allele + 1,
      );

    // The numbers of a line that was split after it was annotated are those of the old line.
    const picked =
      (alleles.count > 1 && this.#numberPart >= 0 && numbered()) ||
      (this.#trimsAlleles &&
        losesFirstBase(line) &&
        (end > start + 1 ? named(text, start + 1, end) : named(DASH, 0, 1))) ||
      named(text, start, end) ||
      ((alleles.count === 1 || this.#allelePart < 0) && this.#first(line, () => true));
    if (!picked) this.parts.count = 0;
  }

  #has(part: number): boolean {
    return part >= 0 && part < this.parts.count;
  }

  #first({ text, values }: VcfLine, fits: () => boolean): boolean {
    for (let from = values.start(this.#slot), end = values.end(this.#slot), to; from < end; from = to + 1) {
      to = find(text, COMMA, from, end);
      this.parts.split(text, BAR, from, to);
      if (fits()) return true;
    }
    return false;
  }
}

/** CSQ writes the alleles of an indel without the first base when they all share it. */
function losesFirstBase({ text, fields, alleles }: VcfLine): boolean {
  let indel = false;
  for (let allele = 0; allele < alleles.count; allele++) {
    const first = text[alleles.start(allele)];
    if (first === STAR || first === ANGLE) continue;
    if (first !== text[fields.start(REF)]) return false;
    indel ||= alleles.end(allele) - alleles.start(allele) !== fields.end(REF) - fields.start(REF);
  }
  return indel;
}
