// The criteria of the guidelines, each with its default strength, its bound in points and its meaning.
import type { AcmgStrength } from '#shared/enumerations';

/**
 * One criterion as it is offered for a variant, not the outcome of assessing it: an assessment
 * names the criterion by its id in `rule` and carries a strength of its own. The entries below are
 * made through `pathogenic` and `benign`, which keep the significance and the signs of the two
 * bounds in step.
 */
export interface CriterionDefinition {
  /**
   * Letter case counts: acmg.test.ts expects "pvs1" to score 0 where "PVS1" scores. No id occurs
   * twice, not even in two different trees, and a new one should keep to that, since an assessment
   * is scored by its rule and strength without naming a tree. Renaming an id would leave
   * assessments that hold the old one without a known rule, and so without points.
   */
  id: string;
  /**
   * The side on which the criterion counts, and with it the sign of its points: a met STRONG gives
   * 4 on the pathogenic side and -4 on the benign one. The oncogenicity trees use the same two
   * values, so there "Pathogenic" stands for evidence of an oncogenic effect.
   */
  significance: 'Pathogenic' | 'Benign';
  /**
   * The strength that the guideline gives the criterion at first. Scoring does not fall back on
   * it: a met BS1 without a level scores 0, although its default is STRONG. Whoever creates an
   * assessment has to write the strength into it.
   */
  defaultLevel: AcmgStrength;
  /** The bounds decide which strengths are offered. They never limit a score. */
  minPoints: number;
  /**
   * Zero for each benign criterion, as `minPoints` is for each pathogenic one. The bound may reach
   * beyond the default strength: PP3 starts as SUPPORTING but goes up to 4, the points of STRONG.
   * It does not hold back the score either: PP1 is bounded at 1, yet a met PP1 with STRONG scores
   * 4.
   */
  maxPoints: number;
  /**
   * A sentence or phrase for people to read. OS4 also uses it to ask for an entry in the comment,
   * so the text can carry an instruction besides the meaning.
   */
  description: string;
}

/**
 * One guideline as a flat list of criteria. The verdict is not part of it: its borders are the
 * same whatever the tree, as `verdictPoints` takes nothing but a total.
 */
export interface ClassificationTree {
  /**
   * The key to tell trees apart. The type does not suffice, since two of the trees are of type
   * ONCOGENICITY.
   */
  treeId: string;
  /**
   * A year written as text, to be compared as a string. It need not match the year in `guideline`:
   * the germline tree has version 2019 and follows a guideline of 2015, so neither can be derived
   * from the other.
   */
  version: string;
  /**
   * The kind of question that the tree answers. A search by type alone would stop at the first
   * match, so for ONCOGENICITY it would find "oncogenicity" and never reach "acgs-uk-onco".
   */
  treeType: 'GERMLINE' | 'ONCOGENICITY';
  /** With its year. The `version` is that of the tree. */
  guideline: string;
  /**
   * The list is readonly to the compiler only, and the fields of its entries are not even that.
   * The objects are shared by all importers, so a change made to one of them would be seen
   * everywhere; copy an entry before altering it.
   */
  criteria: readonly CriterionDefinition[];
}

/**
 * Makes a criterion that counts towards a harmful effect. The caller gives just the upper bound,
 * since the lower one is fixed at 0. The type allows any number, so the sign is up to the caller:
 * with -4 the range would run from 0 down to -4 and hold no value at all.
 */
function pathogenic(
  id: string,
  defaultLevel: AcmgStrength,
  maxPoints: number,
  description: string,
): CriterionDefinition {
  // For PM2 this yields MODERATE with bounds 0 and 2. CIVIC_NOTES passes 0, so both of its bounds
  // are 0: it sits in the list to carry notes and leaves no room for points.
  return { id, significance: 'Pathogenic', defaultLevel, minPoints: 0, maxPoints, description };
}

/**
 * The mirror image of `pathogenic`: the third argument is the lower bound and has to be negative
 * or 0. Because both functions take the same types in the same order, moving a criterion from one
 * to the other compiles without its sign being changed, so that has to be done by hand.
 */
function benign(id: string, defaultLevel: AcmgStrength, minPoints: number, description: string): CriterionDefinition {
  // For BP4 this yields SUPPORTING with bounds -4 and 0, so a strength of up to STRONG fits, which
  // counts -4 on this side.
  return { id, significance: 'Benign', defaultLevel, minPoints, maxPoints: 0, description };
}

/**
 * Built once, when the module is first loaded. A criterion belongs to one tree only, and similar
 * ones are written out again under another id with their own strength and bound: a null variant is
 * PVS1, OVS1 or O2, depending on the tree. O2 and O2_RNA, like B4 and B4_RNA, are separate entries
 * with equal strength and bound that differ in whether the effect was shown on RNA. To add a tree,
 * give it a new `treeId` and ids that no other tree uses.
 */
export const CLASSIFICATION_TREES: readonly ClassificationTree[] = [
  {
    treeId: 'germline',
    version: '2019',
    treeType: 'GERMLINE',
    guideline: 'ACMG/AMP 2015',
    criteria: [
      pathogenic(
        'PVS1',
        'VERY_STRONG',
        8,
        'Null variant (nonsense, frameshift, canonical ±1 or 2 splice site, start codon, deletion of one or more exons) in a gene where loss of function is a known mechanism of the disease.',
      ),
      pathogenic(
        'PS1',
        'STRONG',
        8,
        'Gives the same amino acid change as an established pathogenic variant, whatever the nucleotide change.',
      ),
      pathogenic(
        'PS2',
        'STRONG',
        4,
        'Arose de novo in an affected patient without family history, with both maternity and paternity confirmed.',
      ),
      pathogenic(
        'PS3',
        'STRONG',
        4,
        'Well-established functional studies, in vitro or in vivo, show a damaging effect on the gene or its product.',
      ),
      pathogenic('PS4', 'STRONG', 4, 'Significantly more frequent in affected individuals than in controls.'),
      pathogenic(
        'PM1',
        'MODERATE',
        2,
        'Lies in a mutational hotspot or in a critical, well-established functional domain that has no benign variation.',
      ),
      pathogenic(
        'PM2',
        'MODERATE',
        2,
        'Absent from population controls, or extremely rare in them if the disorder is recessive.',
      ),
      pathogenic('PM3', 'MODERATE', 2, 'In a recessive disorder, found in trans with a pathogenic variant.'),
      pathogenic(
        'PM4',
        'MODERATE',
        2,
        'Changes the length of the protein: an in-frame deletion or insertion outside a repeat region, or the loss of the stop codon.',
      ),
      pathogenic(
        'PM5',
        'MODERATE',
        2,
        'New missense change at a residue where a different missense change is known to be pathogenic.',
      ),
      pathogenic(
        'PM6',
        'MODERATE',
        2,
        'Assumed to have arisen de novo, without confirmation of maternity and paternity.',
      ),
      pathogenic(
        'PP1',
        'SUPPORTING',
        1,
        'Segregates with the disease in several affected family members, in a gene that is known to cause that disease.',
      ),
      pathogenic(
        'PP2',
        'SUPPORTING',
        1,
        'Missense variant in a gene with little benign missense variation, in which missense variants are a common cause of the disease.',
      ),
      pathogenic(
        'PP3',
        'SUPPORTING',
        4,
        'Several lines of computational evidence (conservation, evolution, splicing) point to a harmful effect on the gene or its product.',
      ),
      pathogenic(
        'PP4',
        'SUPPORTING',
        1,
        "The patient's phenotype or family history is highly specific for a disease with a single genetic cause.",
      ),
      pathogenic(
        'PP5',
        'SUPPORTING',
        8,
        'A reputable source has recently reported the variant as pathogenic, but its evidence is not available for an independent evaluation.',
      ),
      benign(
        'BP1',
        'SUPPORTING',
        -1,
        'Missense variant in a gene in which mainly truncating variants cause the disease.',
      ),
      benign(
        'BP2',
        'SUPPORTING',
        -1,
        'Seen in trans with a pathogenic variant in a fully penetrant dominant disorder, or in cis with a pathogenic variant in any mode of inheritance.',
      ),
      benign(
        'BP3',
        'SUPPORTING',
        -1,
        'In-frame deletion or insertion in a repetitive region without a known function.',
      ),
      benign(
        'BP4',
        'SUPPORTING',
        -4,
        'Several lines of computational evidence (conservation, evolution, splicing) suggest no effect on the gene or its product.',
      ),
      benign('BP5', 'SUPPORTING', -1, 'Found in a case whose disease has another molecular cause.'),
      benign(
        'BP6',
        'SUPPORTING',
        -8,
        'A reputable source has recently reported the variant as benign, but its evidence is not available for an independent evaluation.',
      ),
      benign(
        'BP7',
        'SUPPORTING',
        -1,
        'Synonymous variant at a nucleotide that is not highly conserved, predicted neither to affect a splice site nor to create a new one.',
      ),
      benign('BS1', 'STRONG', -4, 'The allele is more frequent than the disorder would allow.'),
      benign(
        'BS2',
        'STRONG',
        -4,
        'Seen in a healthy adult (homozygous if recessive, heterozygous if dominant, hemizygous if X-linked) although full penetrance is expected at an early age.',
      ),
      benign(
        'BS3',
        'STRONG',
        -4,
        'Well-established functional studies, in vitro or in vivo, show no damaging effect on protein function or splicing.',
      ),
      benign('BS4', 'STRONG', -4, 'Does not segregate with the disease in the affected members of a family.'),
      benign('BA1', 'STAND_ALONE', -8, 'The allele frequency is above 5% in a large population database.'),
    ],
  },
  {
    treeId: 'oncogenicity',
    version: '2022',
    treeType: 'ONCOGENICITY',
    guideline: 'ClinGen/CGC/VICC 2022',
    criteria: [
      pathogenic(
        'OVS1',
        'VERY_STRONG',
        8,
        'Null variant (nonsense, frameshift, canonical ±1 or 2 splice site, start codon, deletion of one or more exons) in an established tumour suppressor gene.',
      ),
      pathogenic(
        'OS1',
        'STRONG',
        4,
        'Gives the same amino acid change as an established oncogenic variant, whatever the nucleotide change.',
      ),
      pathogenic(
        'OS2',
        'STRONG',
        4,
        'Well-established, reproducible functional studies, in vitro or in vivo, show an oncogenic effect.',
      ),
      pathogenic(
        'OS3',
        'STRONG',
        4,
        'Lies in a cancer hotspot with at least 50 samples that have a somatic change at this residue, at least 10 of them with this very amino acid change.',
      ),
      pathogenic(
        'OS4',
        'STRONG',
        8,
        'Further strong evidence of oncogenicity that no other criterion covers. Name it in the comment.',
      ),
      pathogenic(
        'OM1',
        'MODERATE',
        2,
        'Lies in a critical, well-established part of a functional domain, such as the active site of an enzyme.',
      ),
      pathogenic(
        'OM2',
        'MODERATE',
        2,
        'Changes the length of the protein: an in-frame deletion or insertion in a known oncogene or tumour suppressor gene, or the loss of the stop codon in a known tumour suppressor gene.',
      ),
      pathogenic(
        'OM3',
        'MODERATE',
        2,
        'Lies in a cancer hotspot with fewer than 50 samples that have a somatic change at this residue, at least 10 of them with this very amino acid change.',
      ),
      pathogenic(
        'OM4',
        'MODERATE',
        2,
        'Missense change at a residue where a different missense change is known to be oncogenic. The new amino acid differs from the reference at least as much as the known one does.',
      ),
      pathogenic(
        'OP1',
        'SUPPORTING',
        1,
        'All computational evidence that was used (conservation, evolution, splicing) supports an oncogenic effect.',
      ),
      pathogenic('OP2', 'SUPPORTING', 1, 'Somatic variant in a gene, in a malignancy that has a single genetic cause.'),
      pathogenic(
        'OP3',
        'SUPPORTING',
        1,
        'Lies in a cancer hotspot, but fewer than 10 samples have this very amino acid change.',
      ),
      pathogenic('OP4', 'SUPPORTING', 1, 'Absent from population controls, or extremely rare in them.'),
      benign(
        'SBVS1',
        'VERY_STRONG',
        -8,
        'The minor allele frequency is above 5% in one of the five general continental populations of gnomAD.',
      ),
      benign(
        'SBS1',
        'STRONG',
        -4,
        'The minor allele frequency is above 1% in one of the five general continental populations of gnomAD.',
      ),
      benign(
        'SBS2',
        'STRONG',
        -4,
        'Well-established functional studies, in vitro or in vivo, show no oncogenic effect.',
      ),
      benign(
        'SBP1',
        'SUPPORTING',
        -1,
        'All computational evidence that was used (conservation, evolution, splicing) suggests no effect on the gene or its product.',
      ),
      benign(
        'SBP2',
        'SUPPORTING',
        -1,
        'Synonymous variant at a nucleotide that is not highly conserved, predicted neither to affect a splice site nor to create a new one.',
      ),
      pathogenic(
        'CIVIC_NOTES',
        'SUPPORTING',
        0,
        "Carries the clinical notes (actionability, therapy, prognosis) of the CIViC knowledge base for the variant's position. It is no evidence of its own.",
      ),
    ],
  },
  {
    treeId: 'acgs-uk-onco',
    version: '2025',
    treeType: 'ONCOGENICITY',
    guideline: 'ACGS 2025',
    criteria: [
      pathogenic('O1', 'STAND_ALONE', 16, 'On the national list of canonical somatic variants.'),
      pathogenic('O2', 'VERY_STRONG', 8, 'Null variant in a tumour suppressor gene.'),
      pathogenic('O2_RNA', 'VERY_STRONG', 8, 'Null variant in a tumour suppressor gene, with the effect shown on RNA.'),
      pathogenic('O3', 'MODERATE', 2, 'Absent from the population, or very rare in it.'),
      pathogenic('O4', 'STRONG', 4, 'Frequent in databases of somatic variants.'),
      pathogenic('O5', 'MODERATE', 2, 'Affects the same residue or splice site as a known oncogenic variant.'),
      pathogenic('O6', 'SUPPORTING', 1, 'Computational evidence points to a damaging effect.'),
      pathogenic('O7', 'STRONG', 4, 'Lies in a mutational hotspot or in a critical functional domain.'),
      pathogenic(
        'O8',
        'SUPPORTING',
        1,
        'Missense change in a gene or region where few missense changes are tolerated.',
      ),
      pathogenic('O9', 'MODERATE', 2, 'Changes the length of the protein.'),
      pathogenic('O10', 'VERY_STRONG', 8, 'Functional studies show an abnormal result.'),
      pathogenic('O11', 'MODERATE', 2, 'Tumour phenotype'),
      benign('B1', 'STAND_ALONE', -4, 'Frequent in the population.'),
      benign('B2', 'STRONG', -4, 'Does not fit the way in which the gene acts in this cancer.'),
      benign('B3', 'SUPPORTING', -1, 'Computational evidence speaks against a damaging effect.'),
      benign('B4', 'STRONG', -4, 'Synonymous or deep intronic variant without an effect on splicing.'),
      benign(
        'B4_RNA',
        'STRONG',
        -4,
        'Synonymous or deep intronic variant without an effect on splicing, as shown on RNA.',
      ),
      benign('B5', 'SUPPORTING', -1, 'In-frame change in a repetitive region.'),
      benign('B6', 'STRONG', -4, 'Functional studies show a normal result.'),
      benign('B7', 'MODERATE', -2, 'Tumour phenotype'),
    ],
  },
];
