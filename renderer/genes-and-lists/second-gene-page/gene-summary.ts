/*
 * Boils a gene's search result down to short facts for the page: a transcript order, grouped
 * ClinVar counts, a top phenotype and the modes of inheritance. The functions are pure and leave
 * their input unchanged, so computed signals can call them freely. Absent parts of the record lead
 * to an empty list or undefined.
 */
import type { ClinvarGeneSummary, GeneSearchResult, GeneTranscript, SignificanceCounts } from '#shared/gene-page';

/** MANE Select first, then RefSeq's coding transcripts, and otherwise by name. Of equals, the record's first one leads. */
export function sortTranscripts(transcripts: readonly GeneTranscript[]): GeneTranscript[] {
  // MANE weighs 2 and the NM_ prefix 1, so a MANE ENST id (1) still goes before an unmarked NM_ id
  // (2).
  const rank = ({ id, maneSelect }: GeneTranscript) => (maneSelect ? 0 : 2) + (id.startsWith('NM_') ? 0 : 1);
  // The leader is picked before names are compared: the sort is stable, so among equal ranks the
  // record's own order decides.
  const leader = transcripts.toSorted((a, b) => rank(a) - rank(b))[0];
  const others = transcripts.filter((one) => one !== leader);
  others.sort((a, b) => rank(a) - rank(b) || a.id.localeCompare(b.id));
  return leader ? [leader, ...others] : [];
}

/** None when nothing is counted. */
export function clinvarGroupedCount(summary: ClinvarGeneSummary = {}) {
  const { synonymous, missense, nonsense, startLoss, frameshift, splice } = summary;
  const total = (member: keyof SignificanceCounts) =>
    [synonymous, missense, nonsense, startLoss, frameshift, splice].reduce(
      (sum, counts) => sum + (counts?.[member] ?? 0),
      0,
    );
  const grouped = { pathogenic: total('p') + total('lp'), uncertain: total('u'), benign: total('lb') + total('b') };
  return Object.values(grouped).some(Boolean) ? grouped : undefined;
}

/** The most often named first. Ties keep their order. */
export function phenotypesByCount(summary: ClinvarGeneSummary | undefined) {
  return (summary?.phenotypes ?? []).toSorted((a, b) => b.count - a.count);
}

const ESTABLISHED = ['DEFINITIVE', 'STRONG', 'SUPPORTIVE'];

/** What curators say goes before what is most often submitted to ClinVar. */
export function clinvarTopPhenotype({ gene, genCcData }: Partial<GeneSearchResult> = {}): string | undefined {
  // Mapping over the codes, not the entries, lets STRONG beat SUPPORTIVE even when the record
  // lists SUPPORTIVE first.
  const curated = ESTABLISHED.map(
    (code) => genCcData?.entries?.find(({ classificationTitle }) => classificationTitle === code)?.diseaseTitle,
  );
  // Underscores must go before the filter runs, or "not_provided" would slip past it.
  const submitted = phenotypesByCount(gene?.clinvarGeneSummary)
    .map(({ phenotype }) => phenotype.replaceAll('_', ' '))
    .filter((phenotype) => !/^not (provided|specified)$/i.test(phenotype));
  // An empty string counts as no answer, so an empty CGD condition falls through to GenCC and then
  // to ClinVar.
  return [gene?.geneCgdData?.condition, ...curated, ...submitted].find(Boolean);
}

export function inheritanceModes({ gene, genCcData }: Partial<GeneSearchResult> = {}): string[] {
  const ofGenCc = (genCcData?.entries ?? []).flatMap(({ inheritanceMode: mode }) =>
    mode && mode !== 'Unknown' ? mode : [],
  );
  // "AD/AR; Digenic," gives AD, AR and Digenic: the blank piece after the last comma becomes an
  // empty array, which flatMap drops.
  const ofCgd = (gene?.geneCgdData?.inheritance ?? '').split(/[/;,]/).flatMap((mode) => mode.trim() || []);
  // A Set keeps the order of first insertion, so GenCC's modes stand before those that CGD adds.
  return [...new Set([...ofGenCc, ...ofCgd])];
}
