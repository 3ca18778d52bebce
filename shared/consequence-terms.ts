// What annotators call a variant's effect on a transcript, and how severe each effect is.

export const IMPACTS = ['HIGH', 'MODERATE', 'LOW', 'MODIFIER'] as const;

/** The most severe first: Ensembl's order, with SnpEff's own terms among them. After "=" stands bcftools' spelling. */
const TERMS: Record<(typeof IMPACTS)[number], string> = {
  HIGH: `chromosome_number_variation transcript_ablation exon_loss_variant gene_fusion bidirectional_gene_fusion
    splice_acceptor_variant=splice_acceptor splice_donor_variant=splice_donor stop_gained frameshift_variant=frameshift
    stop_lost start_lost transcript_amplification feature_ablation`,
  MODERATE: `disruptive_inframe_insertion disruptive_inframe_deletion inframe_insertion conservative_inframe_insertion
    inframe_deletion conservative_inframe_deletion missense_variant=missense protein_altering_variant=inframe_altering`,
  LOW: `initiator_codon_variant splice_donor_5th_base_variant splice_region_variant=splice_region
    splice_donor_region_variant splice_polypyrimidine_tract_variant incomplete_terminal_codon_variant
    start_retained_variant=start_retained stop_retained_variant=stop_retained synonymous_variant=synonymous
    5_prime_UTR_premature_start_codon_gain_variant`,
  MODIFIER: `coding_sequence_variant=coding_sequence mature_miRNA_variant 5_prime_UTR_variant=5_prime_utr
    3_prime_UTR_variant=3_prime_utr non_coding_transcript_exon_variant non_coding_exon_variant intron_variant=intron
    NMD_transcript_variant=NMD_transcript non_coding_transcript_variant=non_coding coding_transcript_variant
    intragenic_variant upstream_gene_variant downstream_gene_variant TFBS_ablation TFBS_amplification
    TF_binding_site_variant regulatory_region_ablation regulatory_region_amplification feature_elongation
    regulatory_region_variant feature_truncation intergenic_variant=intergenic intergenic_region sequence_variant`,
};

/** The most severe first; `impact` is a place in `IMPACTS`. */
export const CONSEQUENCE_TERMS = IMPACTS.flatMap((name, impact) =>
  TERMS[name].split(/\s+/).map((term) => ({ spellings: term.split('='), impact })),
);

/** So that "missense_variant" also finds the "missense" of bcftools, and the other way round. */
export function termSpellings(term: string): string[] {
  const isMeant = (spelling: string) => spelling.toLowerCase() === term.toLowerCase();
  return CONSEQUENCE_TERMS.find(({ spellings }) => spellings.some(isMeant))?.spellings ?? [term.toLowerCase()];
}
