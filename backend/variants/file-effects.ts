// What VEP, SnpEff or bcftools wrote into a file about each transcript.
import { termSpellings } from '#shared/consequence-terms';
import { residueLetter, residueName } from '#shared/genetic-code';
import type { TranscriptEffect } from '#shared/variant-record';
import { CONSEQUENCE_PARTS, entriesKey, trustedParts, type AnnotationField } from '../files/vcf/annotation-fields.ts';
import { decoded } from '../files/vcf/vcf-values.ts';
import { residueChange } from '../genes/codon-change.ts';
import { withoutVersion } from '../genes/transcripts.ts';
import { ALLELE_PARTS, partKey, textOfKey, textOfRole, type FileRow } from './file-row.ts';

/** The filled parts of one entry, by the annotator's names. */
export type Entry = ReadonlyMap<string, string>;

export interface FileEffect {
  effect: TranscriptEffect;
  entry: Entry;
}

const partOf = (entry: Entry, ...names: string[]) => names.map((name) => entry.get(name)).find(Boolean);

/** The entries of the row's own allele. The one that the table shows comes first, so that page and row agree. */
export function ownEntries(row: FileRow): Entry[] {
  const [transcript, consequence] = [textOfRole(row, 'TRANSCRIPT_ID'), textOfRole(row, 'CONSEQUENCE')];
  const rank = (entry: Entry) => {
    if (transcriptOf(entry) === transcript && partOf(entry, ...CONSEQUENCE_PARTS) === consequence) return 0;
    return isCanonical(entry) ? 1 : 2;
  };
  return row.fields.flatMap((field) => entriesOf(row, field)).sort((a, b) => rank(a) - rank(b));
}

/** The table has already worked out what the annotator calls the row's allele, and shows nothing where that is in doubt. */
function entriesOf(row: FileRow, field: AnnotationField): Entry[] {
  if (!CONSEQUENCE_PARTS.some((part) => textOfKey(row, partKey(field, part)))) return [];
  const entries = (textOfKey(row, entriesKey(field))?.split(',') ?? []).map((text) => {
    const values = text.split('|').slice(0, trustedParts(field, text));
    const parts = field.parts.map((name, index) => [name, decoded(values[index] ?? '')] as const);
    return new Map(parts.filter(([, value]) => value !== '' && value !== '.'));
  });
  return entries.filter(
    (entry) =>
      entry.size > 0 &&
      ALLELE_PARTS.every((part) => !entry.has(part) || entry.get(part) === textOfKey(row, partKey(field, part))),
  );
}

/** One for each transcript, however many annotators name it. Entries about motifs, domains and the like give none. */
export function fileEffects(entries: readonly Entry[]): FileEffect[] {
  // Of an intron, bcftools names only the gene.
  const nameOf = (entry: Entry) => transcriptOf(entry) ?? entry.get('gene') ?? '';
  const isOfTranscript = (entry: Entry) =>
    /^transcript$/i.test(partOf(entry, 'Feature_type', 'Feature_Type') ?? 'transcript');
  const named = entries.filter((entry) => nameOf(entry) && isOfTranscript(entry));
  const byTranscript = Map.groupBy(named, (entry) => withoutVersion(nameOf(entry)));
  return [...byTranscript.values()].flatMap(([entry]) => (entry ? { entry, effect: effectOf(entry) } : []));
}

const transcriptOf = (entry: Entry) => partOf(entry, 'Feature', 'Feature_ID', 'transcript');

const isCanonical = (entry: Entry) => entry.has('MANE_SELECT') || entry.has('MANE') || entry.has('CANONICAL');

function effectOf(entry: Entry): TranscriptEffect {
  const part = (...names: string[]) => partOf(entry, ...names);
  const change = (...names: string[]) => part(...names)?.replace(/^.*:/, '');
  const terms = part(...CONSEQUENCE_PARTS)?.split('&');
  const effectTypes = terms?.map((term) => ontologyTerm(term.replace(/^\*/, '')));
  const hgvsCoding = change('HGVSc', 'HGVS.c');
  const residues = residuesOf(entry, change('HGVSp', 'HGVS.p'));
  // SnpEff's rank counts introns too.
  const exon = part('EXON') ?? (/^[cn]\.[-*]?\d+[+-]/.test(hgvsCoding ?? '') ? undefined : part('Rank'));
  const [, exonRank, exonsInTranscript] = /^(\d+)(?:-\d+)?\/(\d+)$/.exec(exon ?? '') ?? [];
  return {
    transcript: transcriptOf(entry),
    canonical: isCanonical(entry) || undefined,
    geneSymbol: part('SYMBOL', 'Gene_Name', 'gene'),
    hgncId: numberIn(part('HGNC_ID')),
    hgvsCoding,
    hgvsProtein: change('HGVSp', 'HGVS.p') ?? proteinNameOf(residues),
    effectTypes,
    exonRank: numberIn(exonRank),
    exonsInTranscript: numberIn(exonsInTranscript),
    maneSelect: part('MANE_SELECT'),
    manePlusClinical: part('MANE_PLUS_CLINICAL'),
    proteinId: part('ENSP') ?? /^(.+):/.exec(part('HGVSp') ?? '')?.[1],
    uniprot: part('SWISSPROT')?.split('&').map(withoutVersion),
    tsl: part('TSL'),
    appris: part('APPRIS'),
    ...residues,
  };
}

type Residues = Pick<TranscriptEffect, 'aaRef' | 'aaAlt' | 'proteinStart'>;

/** For bcftools, which writes "141T>141A". Without a first residue it is not known what the protein begins with. */
function proteinNameOf({ aaRef = '', aaAlt = '', proteinStart = 0 }: Residues): string | undefined {
  const isOne = residueName(aaRef) && residueName(aaAlt);
  return isOne && proteinStart > 1 ? residueChange(aaRef, aaAlt, proteinStart).hgvsProtein : undefined;
}

function residuesOf(entry: Entry, hgvsProtein = ''): Residues {
  // VEP names the residue once where it stays the same.
  const [aaRef, aaAlt = aaRef] = entry.get('Amino_acids')?.split('/') ?? [];
  if (aaRef) return { aaRef, aaAlt, proteinStart: numberIn(entry.get('Protein_position')?.split('/')[0]) };
  const [, start, ref, alt] = /^(\d+)(\D)>\1(\D)$/.exec(entry.get('amino_acid_change') ?? '') ?? [];
  if (ref) return { aaRef: ref, aaAlt: alt, proteinStart: Number(start) };
  const [, from, position, to = 'Ter'] = /^p\.([a-z]{3})(\d+)(?:([a-z]{3})|\*)$/i.exec(hgvsProtein) ?? [];
  const [before, after] = [residueLetter(from ?? ''), residueLetter(to)];
  return before && after ? { aaRef: before, aaAlt: after, proteinStart: Number(position) } : {};
}

/** Of a term that bcftools shortens, the full one. */
function ontologyTerm(term: string): string {
  const [full, short] = termSpellings(term);
  return (short && full) ?? term;
}

function numberIn(text = ''): number | undefined {
  const digits = /\d+/.exec(text)?.[0];
  return digits ? Number(digits) : undefined;
}
