// CSQ entries of the size and kind that VEP writes with its usual options.

export const VEP_FORMAT =
  'Allele|Consequence|IMPACT|SYMBOL|Gene|Feature_type|Feature|BIOTYPE|EXON|INTRON|HGVSc|HGVSp|cDNA_position|CDS_position|' +
  'Protein_position|Amino_acids|Codons|Existing_variation|DISTANCE|STRAND|FLAGS|VARIANT_CLASS|SYMBOL_SOURCE|HGNC_ID|' +
  'CANONICAL|MANE_SELECT|TSL|ENSP|SIFT|PolyPhen|AF|gnomADe_AF|gnomADg_AF|MAX_AF|CLIN_SIG|CADD_PHRED';

/**
 * The plain intron variant stands here twice, so it comes up twice as often when entries go
 * through the list in turn.
 */
const NON_CODING = [
  'intron_variant',
  'intron_variant',
  'intron_variant&non_coding_transcript_variant',
  'intron_variant&NMD_transcript_variant',
  'upstream_gene_variant',
  'downstream_gene_variant',
];
/**
 * Each fills two columns, the consequence and its impact. The list above leaves the impact to the
 * code that reads it.
 */
const CODING = ['missense_variant|MODERATE', 'synonymous_variant|LOW', 'stop_gained|HIGH'];

/** Genes are called GENE0, GENE1 ... along the chromosome. The last two entries are of the next one. */
export function vepEntries(
  allele: string,
  changeText: string,
  position: number,
  count: number,
  random: () => number,
): string[] {
  const below = (limit: number) => Math.floor(random() * limit);
  // The sixth power makes most frequencies small: a draw of 0.5 gives about 0.016.
  const frequency = (random() ** 6).toPrecision(4);
  // Drawn once for each call, so all its entries share them. The order of the draws decides what a
  // repeatable random function yields.
  const [rsNumber, place, cadd, isCoding] = [`rs${below(1e9)}`, below(4000), below(40_000) / 1000, random() < 0.02];
  const change = `${place}+${below(9000)}`;

  return Array.from({ length: count }, (_, entry) => {
    // With ten entries at position 9000, the first eight are of GENE2 and the last two of GENE3.
    const gene = Math.floor(position / 4000) + (entry < count - 2 ? 0 : 1);
    const id = (prefix: string, number: number) => prefix + String(number).padStart(11, '0');
    const [transcript, protein] = [id('ENST', 10 * gene + entry), id('ENSP', 10 * gene + entry)];
    // In a coding call only the entries 1, 4, 7 and so on are coding.
    const coding = isCoding && entry % 3 === 1;
    const codon = Math.ceil(place / 3);
    // Several items fill more than one column. Both branches must come to the same number of bars,
    // so that each entry has the 36 columns of VEP_FORMAT.
    return [
      allele,
      coding ? CODING[place % CODING.length] : `${NON_CODING[(gene + entry) % NON_CODING.length]}|MODIFIER`,
      `GENE${gene}|${id('ENSG', gene)}|Transcript|${transcript}|${entry % 3 === 2 ? 'retained_intron' : 'protein_coding'}`,
      coding
        ? `4/21||${transcript}.5:c.${place}${changeText}|${protein}.3:p.Leu${codon}Pro|${place + 90}|${place}|${codon}|${changeText.includes('>') ? 'L/P|cTg/cCg' : '|'}`
        : `|${1 + entry}/20|${transcript}.5:c.${change}${changeText}||||||`,
      `${rsNumber}||1||SNV|HGNC|HGNC:${gene}`,
      entry === 1 ? `YES|NM_${gene}.4|1` : '||2',
      protein,
      coding ? `deleterious(0.0${below(5)})|probably_damaging(0.9${below(99)})` : '|',
      `${frequency}|${frequency}|${frequency}|${frequency}|${coding ? 'uncertain_significance' : ''}|${cadd}`,
    ].join('|');
  });
}
