// The criteria of the ACMG/ClinGen standard for constitutional copy-number variants (Riggs et al. 2020), in our words.
// The standard does not number the steps within 2E of a loss, and within 2H and 2I of a gain: their texts
// therefore name no strength of evidence.

export interface CnvCriterion {
  /**
   * Kind and code joined, as in LOSS_2D_3; the same string is its key in the catalog.
   */
  name: string;
  description: string;
  /**
   * 1 to 5, the digit that opens the code.
   */
  section: number;
  /** The criterion whose description this one continues. */
  parent?: CnvCriterion;
}

const CONTENT = 'Holds protein-coding genes or other elements known to be functionally important.';
const NO_CONTENT = 'Holds no protein-coding gene and no other element known to be functionally important.';
/**
 * Takes the range as words, because the limits differ by kind: 35 genes fall under 3C for a loss
 * but under 3B for a gain.
 */
const geneCount = (count: string) => `The interval holds ${count} protein-coding genes, whole or in part.`;

/**
 * This phrase and the four after it end without a full stop, since the entries go on in different
 * ways: with a stop, with a stop and a refinement, or with a further condition. A stop here would
 * be doubled in 2C.
 */
const FIVE_PRIME = "Overlaps the 5' end of an established haploinsufficient gene, but not its 3' end";
const THREE_PRIME = "Overlaps the 3' end of an established haploinsufficient gene, but not its 5' end";
/**
 * Serves both kinds: 2E of a loss and 2I of a gain.
 */
const INTRAGENIC = 'Both breakpoints lie within the same established haploinsufficient gene';
const WHOLE_GENE = 'An established haploinsufficient gene lies wholly within the gain';
const BREAKPOINT = 'One breakpoint lies within an established haploinsufficient gene';

/**
 * Stands for 2E_1 to 2E_4 of a loss and 2I_1 of a gain. These entries read alike, so only the code
 * tells them apart.
 */
const BY_PVS1 = `${INTRAGENIC}. … It is weighed like a sequence variant of that gene; the points and details say how strongly.`;

/**
 * Starts in lower case and ends with a full stop, so it has to close a sentence that leads up to
 * it with 'and'. In 2H_1 it follows the words about a gene wholly within the gain.
 */
const fits = (what: string) =>
  `the patient's phenotype is highly specific and fits ${what} (PhenoGenius specificity "A", or an Exomiser gene-phenotype score of at least 0.7).`;
/**
 * The counterpart of the text above, with the limit on the other side: a score of exactly 0.7
 * fits, 0.69 does not. The numbers are wording only; nothing in this catalog compares a score with
 * them.
 */
const doesNotFit = (what: string) =>
  `the patient's phenotype is unknown or does not fit ${what} (an Exomiser gene-phenotype score below 0.7, or no phenotype information).`;
/**
 * Fills the gap in both texts above for 2J and 2K, where the phenotype is held against the loss of
 * function and not against the gene as such.
 */
const LOST_FUNCTION = "a loss of that gene's function";

/**
 * Breaks off before its object: 4A of each kind goes on with the variants that count for it, then
 * closes with the next phrase.
 */
const PROBAND = 'A proband reported in the literature, a public database or the laboratory has, de novo,';
const UNIQUE = 'the reported phenotype is highly specific and relatively unique to the gene or region.';
/**
 * The common ending of 5B and 5C, which differ only in how specific the phenotype is.
 */
const INHERITED = 'and no family history, and inherited the variant from an apparently unaffected parent.';
/**
 * A whole sentence, unlike its neighbours: it is all of 5F and opens 5G and 5H.
 */
const NO_INHERITANCE = 'Information on inheritance is unavailable or uninformative.';

/**
 * Only the criteria worded for losses, 24 of them; the 22 shared ones are added later. The codes
 * carry no kind here. A code that also stood in the shared list would lose its text to that list.
 */
const LOSS_SECTIONS = {
  '1A': CONTENT,
  '1B': NO_CONTENT,
  '2A': 'Wholly overlaps an established haploinsufficient gene or region.',
  '2B': 'Overlaps part of an established haploinsufficient region, and its causative gene or critical region is not included, is not clearly affected, or is not known.',
  '2C': `${FIVE_PRIME}.`,
  '2C_1': `${FIVE_PRIME}. … Coding sequence is involved.`,
  '2C_2': `${FIVE_PRIME}. … Only the 5' untranslated region is involved.`,
  '2D': `${THREE_PRIME}.`,
  '2D_1': `${THREE_PRIME}. … Only the 3' untranslated region is involved.`,
  '2D_2': `${THREE_PRIME}. … Only the last exon is involved, and other established pathogenic variants are reported in it.`,
  '2D_3': `${THREE_PRIME}. … Only the last exon is involved, and no other established pathogenic variant is reported in it.`,
  '2D_4': `${THREE_PRIME}. … Further exons besides the last are involved, and nonsense-mediated decay is expected.`,
  '2E': `${INTRAGENIC}.`,
  '2E_1': BY_PVS1,
  '2E_2': BY_PVS1,
  '2E_3': BY_PVS1,
  '2E_4': BY_PVS1,
  '2F': 'Lies wholly within an established benign copy-number region.',
  '2G': 'Overlaps an established benign copy-number variant, but includes further genomic material.',
  '2H': 'Two or more predictors suggest that at least one gene of the interval is haploinsufficient.',
  '3A': geneCount('0 to 24'),
  '3B': geneCount('25 to 34'),
  '3C': geneCount('35 or more'),
  '4A': `${PROBAND} a whole deletion or a loss-of-function variant of a gene within the loss, or an overlapping loss of similar content, and ${UNIQUE}`,
};

/**
 * The same code can mean something else than for a loss: 2C is about the 5' end of a gene there
 * and about a benign gain here. The 21 entries and the 22 shared ones make 43 criteria for gains.
 */
const GAIN_SECTIONS = {
  '1A': CONTENT,
  '1B': NO_CONTENT,
  '2A': 'An established triplosensitive gene or minimal critical region lies wholly within the gain.',
  '2B': 'Overlaps part of an established triplosensitive region, and its causative gene or critical region is not included, is not clearly affected, or is not known.',
  '2C': 'Holds the same genes as an established benign gain.',
  '2D': 'Is smaller than an established benign gain, and no breakpoint interrupts a protein-coding gene.',
  '2E': 'Is smaller than an established benign gain, and a breakpoint may interrupt a protein-coding gene.',
  '2F': 'Is larger than an established benign gain, but holds no further protein-coding genes.',
  '2G': 'Overlaps a benign gain, but includes further genomic material.',
  '2H_1': `${WHOLE_GENE} … and ${fits('that gene')}`,
  '2H_2': `${WHOLE_GENE} … and ${doesNotFit('that gene')}`,
  '2I_1': BY_PVS1,
  '2I_2': `${INTRAGENIC} … and ${fits('that gene')}`,
  '2I_3': `${INTRAGENIC} … and ${doesNotFit('that gene')}`,
  '2J': `${BREAKPOINT}, and ${doesNotFit(LOST_FUNCTION)}`,
  '2K': `${BREAKPOINT}, and ${fits(LOST_FUNCTION)}`,
  '2L': 'One or both breakpoints lie within genes of no established clinical significance.',
  '3A': geneCount('0 to 34'),
  '3B': geneCount('35 to 49'),
  '3C': geneCount('50 or more'),
  '4A': `${PROBAND} a whole duplication of a gene within the gain, or an overlapping gain of similar content, and ${UNIQUE}`,
};

/** What reads alike for losses and gains. */
const CASES_AND_FAMILY = {
  '4B': '… the reported phenotype fits the gene or region and is highly specific, but need not be unique to it.',
  '4C': '… the reported phenotype fits the gene or region, but is not highly specific or is genetically very heterogeneous.',
  '4D': '… the reported phenotype is not the one expected of the gene or region, or is inconsistent in general.',
  '4E': 'A reported proband has a highly specific phenotype that fits the gene or region, but how the variant was inherited is unknown.',
  '4F': '3 or 4 segregations were observed among similarly affected family members.',
  '4G': '5 or 6 segregations were observed among similarly affected family members.',
  '4H': '7 or more segregations were observed among similarly affected family members.',
  '4I': 'The variant is not found in a relative of the proband who is affected by a consistent, specific and well-defined phenotype without known phenocopies.',
  '4J': "The variant is found in a relative who is unaffected by the proband's specific, well-defined phenotype.",
  '4K': "The variant is found in a relative who is unaffected by the proband's nonspecific phenotype.",
  '4L': 'Is significantly more frequent among cases with a consistent, specific and well-defined phenotype than among controls.',
  '4M': 'Is significantly more frequent among cases than among controls, but their phenotype is inconsistent, nonspecific or unknown.',
  '4N': 'Its frequency does not differ significantly between cases and controls.',
  '4O': 'Overlaps variation that is common in the population.',
  '5A': "The patient's variant arose de novo. It is scored like the de novo occurrences of section 4.",
  '5B': `The patient has a specific, well-defined phenotype ${INHERITED}`,
  '5C': `The patient has a nonspecific phenotype ${INHERITED}`,
  '5D': "The variant segregates with a consistent phenotype in the patient's family.",
  '5E': "The variant does not segregate with the phenotype in the patient's family. It is scored like the non-segregations of section 4.",
  '5F': NO_INHERITANCE,
  '5G': `${NO_INHERITANCE} The patient's phenotype is nonspecific, but fits what is described in similar cases (PhenoGenius specificity "B", or an Exomiser gene-phenotype score above 0.5).`,
  '5H': `${NO_INHERITANCE} The patient's phenotype is highly specific and fits what is described in similar cases (PhenoGenius specificity "A", or an Exomiser gene-phenotype score above 0.7).`,
};

/**
 * Returns pairs of name and criterion, ready for a Map. It runs once for each kind, so the shared
 * texts enter the catalog twice, under different names.
 */
function criteriaOf(kind: 'LOSS' | 'GAIN', own: Record<string, string>): [string, CnvCriterion][] {
  // The kind's own criteria come first, then the shared ones. Keys such as '1A' are not whole
  // numbers, so they keep the order in which they are written.
  return Object.entries({ ...own, ...CASES_AND_FAMILY }).map(([code, description]) => {
    const name = `${kind}_${code}`;
    // Number.parseInt stops at the first character that is no digit, so '2D_3' gives 2. A code
    // must therefore begin with its section.
    return [name, { name, description, section: Number.parseInt(code) }];
  });
}

/**
 * The prefix of the kind keeps the two halves from overwriting each other. Lookups by code go
 * through this Map, because a plain object would also answer to inherited names such as
 * 'constructor'.
 */
const registry = new Map([...criteriaOf('LOSS', LOSS_SECTIONS), ...criteriaOf('GAIN', GAIN_SECTIONS)]);

/** Each criterion under its code, such as `LOSS_2D_3`. */
export const CnvCriterion: Readonly<Record<string, CnvCriterion>> = Object.fromEntries(registry);

/**
 * Finds a criterion by its exact, case-sensitive code, with or without one leading underscore; any
 * other code gives undefined and no error.
 */
export function getValueTyped(code: string): CnvCriterion | undefined {
  // The pattern is anchored and takes a single underscore: '_LOSS_2D_3' finds LOSS_2D_3, while
  // '__LOSS_1A' becomes '_LOSS_1A' and finds nothing.
  return registry.get(code.replace(/^_/, ''));
}

/**
 * A second name for the same function, so both give the same answer.
 */
export const getValue = getValueTyped;

/** Empty for a code that the catalog does not hold. */
export function cirteriumDescription(code = ''): string {
  // An absent code becomes an empty string, which no criterion has as its name.
  const entry = getValueTyped(code);
  // The filter drops whichever text is absent, so no stray space is left at the front. 'GAIN_3B'
  // gives 'The interval holds 35 to 49 protein-coding genes, whole or in part.'
  return [entry?.parent?.description, entry?.description].filter(Boolean).join(' ');
}
