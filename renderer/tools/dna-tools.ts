// What the converter's screen says in each of its modes.
import type { ToolMode } from './dna-conversion';

/**
 * The wording of one mode, kept as plain data apart from the conversion itself. No field is
 * optional, so a mode that lacks one of its texts does not compile. Nothing here is computed: a
 * text that describes what the converter does has to be changed by hand together with convertDna.
 */
export interface DnaTool {
  /**
   * Starts at the root of the site, and differs for each of the four modes.
   */
  path: string;
  name: string;
  heading: string;
  subtitle: string;
  action: string;
  outputTitle: string;
  /**
   * Separate from heading: the two are worded differently in each mode, so a change to one does
   * not carry over to the other.
   */
  pageTitle: string;
  description: string;
  paragraphs: string[];
  /**
   * The order of the array is the order in which the entries are written below; each mode ends
   * with the one on long sequences.
   */
  questions: { question: string; answer: string }[];
}

/**
 * One answer for all four modes, so a change to it reaches each of them. Three modes hold this
 * very object, and changing it at run time would change them together. Translation spreads it into
 * a copy and replaces the question, but keeps the answer. The claim rests on convertDna doing its
 * work locally, without a request.
 */
const LONG_SEQUENCES = {
  question: 'Does it work with long sequences?',
  answer: 'Yes. The conversion runs in your browser, and a sequence of millions of bases takes a moment at most.',
};

/**
 * The Record type demands an entry for each ToolMode, so a new mode does not compile until its
 * texts exist. Several texts state what the code does and must stay in step with it: translation
 * begins at the first codon and is cut at the first stop, a length that is no multiple of three is
 * refused, and the mitochondrial code differs in ATA, TGA, AGA and AGG. The examples are results
 * of convertDna as well: ATGC gives CGTA reversed, TACG as the complement and GCAT as the reverse
 * complement.
 */
export const DNA_TOOLS: Record<ToolMode, DnaTool> = {
  translate: {
    path: '/tools/dna-translate-to-protein',
    name: 'Translate',
    heading: 'DNA to Protein Translator',
    subtitle:
      'Translate a DNA coding sequence into its amino acid sequence using the standard or mitochondrial genetic code.',
    action: 'Translate Sequence',
    outputTitle: 'Amino Acid Sequence:',
    pageTitle: 'DNA to Protein Translator – Codon Table & Amino Acid Sequence | Mirevo',
    description:
      'Translate a DNA sequence into a protein sequence using the genetic codon table. Free online DNA to amino acid translator for bioinformatics and molecular biology.',
    paragraphs: [
      'This tool reads a DNA coding sequence three bases at a time and writes the amino acid that each codon stands for.',
      'Translation begins at the first codon and stops at the first stop codon. The standard vertebrate code and the vertebrate mitochondrial code are available.',
      'Paste your sequence above to see its protein.',
    ],
    questions: [
      {
        question: 'What is DNA translation?',
        answer:
          'The step in which a cell builds a protein: each codon, a group of three bases, adds one amino acid to the chain.',
      },
      {
        question: 'How does the mitochondrial code differ?',
        answer: 'In four codons: ATA is methionine, TGA is tryptophan, and AGA and AGG are stops.',
      },
      {
        question: 'Why must the length be a multiple of three?',
        answer:
          'A codon has three bases. One or two left over mean that the sequence is incomplete or out of frame, and its protein would be wrong.',
      },
      { ...LONG_SEQUENCES, question: 'Are long coding sequences supported?' },
    ],
  },
  reverse: {
    path: '/tools/reverse-dna-sequence',
    name: 'Reverse',
    heading: 'Reverse DNA Sequence',
    subtitle: 'Instantly reverse any DNA nucleotide sequence online.',
    action: 'Reverse Sequence',
    outputTitle: 'Reversed Sequence:',
    pageTitle: 'Reverse DNA Sequence – Free Online DNA Reverse Tool | Mirevo',
    description:
      'Reverse a DNA sequence instantly. Paste your nucleotide sequence and generate the reversed DNA sequence online for bioinformatics or molecular biology workflows.',
    paragraphs: [
      'Reversing writes a sequence from its last base to its first, so that it reads 3′ to 5′.',
      'It is used to check the orientation of primers, to look for palindromes and to prepare input for other programs.',
      'Paste your sequence above to reverse it.',
    ],
    questions: [
      { question: 'What does reversing mean?', answer: 'The order of the bases is turned round: ATGC becomes CGTA.' },
      {
        question: 'When is a reversed sequence used?',
        answer: 'When reverse primers are designed or checked, and when palindromic sites are looked for.',
      },
      {
        question: 'How does it differ from the complement and the reverse complement?',
        answer:
          'Reversing changes only the order of the bases. The complement changes only the bases, and the reverse complement changes both.',
      },
      LONG_SEQUENCES,
    ],
  },
  complement: {
    path: '/tools/dna-complement',
    name: 'Complement',
    heading: 'DNA Complement Generator',
    subtitle: 'Generate the complementary DNA strand for any nucleotide sequence (A↔T, C↔G).',
    action: 'Get Complement',
    outputTitle: 'Complementary Sequence:',
    pageTitle: 'DNA Complement Generator – Complementary DNA Sequence Tool | Mirevo',
    description:
      'Generate the complementary DNA sequence from any nucleotide sequence. Instantly compute DNA complements (A↔T, C↔G) with this free online bioinformatics tool.',
    paragraphs: [
      'The two strands of DNA pair by the Watson-Crick rule: A with T, and G with C.',
      'This pairing underlies replication and hybridisation, and primers are designed by it.',
      'Paste your sequence above to get its complement.',
    ],
    questions: [
      {
        question: 'What is a DNA complement?',
        answer: 'The sequence of the bases that pair with yours, in the same order: ATGC becomes TACG.',
      },
      {
        question: 'How does it differ from the reverse complement?',
        answer: 'The complement keeps the order of the bases. The reverse complement is the same strand read 5′ to 3′.',
      },
      {
        question: 'When is it used?',
        answer: 'When probes and primers are designed, and to see what a sequence hybridises with.',
      },
      LONG_SEQUENCES,
    ],
  },
  reverseComplement: {
    path: '/tools/reverse-complement-dna',
    name: 'Reverse & Complement',
    heading: 'Reverse Complement DNA Sequence',
    subtitle:
      'Generate the reverse complement of a DNA sequence — essential for PCR primer design and genome analysis.',
    action: 'Get Reverse Complement',
    outputTitle: 'Reverse Complement Sequence:',
    pageTitle: 'Reverse Complement DNA Sequence – Online Tool | Mirevo',
    description:
      'Generate the reverse complement of a DNA sequence instantly. Useful for PCR primer design, sequence analysis, and bioinformatics workflows.',
    paragraphs: [
      'The reverse complement is the opposite strand, read in its own direction: every base is replaced by its partner, and the order is turned round.',
      'It is used in PCR primer design, in alignment and in genome analysis, wherever a sequence may lie on either strand.',
      'Paste your sequence above to get its reverse complement.',
    ],
    questions: [
      {
        question: 'What is a reverse complement?',
        answer: 'The sequence of the opposite strand from 5′ to 3′: ATGC becomes GCAT.',
      },
      {
        question: 'When is it needed?',
        answer: 'For primer design, alignments and similarity searches, and to order a reverse primer.',
      },
      {
        question: 'How does it differ from the complement?',
        answer: 'The complement keeps the order of the bases, so it reads 3′ to 5′.',
      },
      LONG_SEQUENCES,
    ],
  },
};

/**
 * Lists the modes in the order of the entries above. The const assertion keeps the literal types,
 * so an element is a mode name and not just any string. Unlike the Record, this array is not
 * checked for completeness: a mode added to ToolMode has to be added here by hand.
 */
export const DNA_TOOL_MODES = ['translate', 'reverse', 'complement', 'reverseComplement'] as const;

/**
 * Sorts the 20 amino acids and the stop into classes, each member in exactly one: 7, 5, 3, 3 and 2
 * letters, then STOP. The members are spelled like the aminoAcid values of codonTable, which turns
 * the asterisk into STOP, so a lookup by that value finds its class. The cell has the colour of
 * the dot at 20 percent opacity. Both class names are written out in full because Tailwind finds
 * classes by scanning the source text; names put together at run time would get no styles.
 */
export const AMINO_ACID_CLASSES = [
  {
    name: 'Nonpolar, aliphatic',
    members: ['A', 'G', 'I', 'L', 'M', 'P', 'V'],
    dot: 'bg-track-green',
    cell: 'bg-track-green/20',
  },
  { name: 'Polar, uncharged', members: ['C', 'N', 'Q', 'S', 'T'], dot: 'bg-series-cyan', cell: 'bg-series-cyan/20' },
  { name: 'Aromatic', members: ['F', 'W', 'Y'], dot: 'bg-series-violet', cell: 'bg-series-violet/20' },
  { name: 'Positively charged', members: ['H', 'K', 'R'], dot: 'bg-series-blue', cell: 'bg-series-blue/20' },
  { name: 'Negatively charged', members: ['D', 'E'], dot: 'bg-series-red', cell: 'bg-series-red/20' },
  { name: 'Stop Codon', members: ['STOP'], dot: 'bg-track-grey', cell: 'bg-track-grey/20' },
];
