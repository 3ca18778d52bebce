// What a copy-number variant touches, and what that says of it.
import type { CnvAnnotation, CnvOverlapData, CnvOverlapRegion, CnvRange } from '#shared/cnv-record';
import type { GenomicRange } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import type { RecordDataSet } from '#shared/variant-record';
import { absentSet, BUILT_IN } from '../genes/data-sets.ts';
import { dosageRegionsIn, type DosageRegion } from '../genes/dosage.ts';
import { liftRange, placedPart } from '../genes/lift-over.ts';
import { lossMechanismOf } from '../genes/loss-mechanism.ts';
import { lengthOf, sharedBases, touch, type Span } from '../genes/span-index.ts';
import { HttpError } from '../http/http-error.ts';
import { evidenceOf, sectionTwo, seemingLosses } from './cnv-criteria.ts';
import { cnvGenesIn, overlapWith, type CnvGene } from './cnv-genes.ts';
import { classifyCnv, type CnvFindings, isLost } from './cnv-verdict.ts';

const CLINGEN = { ...BUILT_IN.dosage, name: `ClinGen, ${BUILT_IN.dosage.version}` };

/**
 * The set for structural variants stands in twice under different ids, one for each table it would
 * fill. Its own id must be overwritten, hence the id after the spread.
 */
const DATA_SETS: RecordDataSet[] = [
  {
    id: 'genes',
    name: `${BUILT_IN.genes.version} genes`,
    state: 'part',
    note: `Protein-coding genes of ${BUILT_IN.genes.version}, and the others that ClinGen has scored. Overlap and share of coding bases are those of a gene's MANE transcript, or else of its longest: "None" means that only another part of the gene is touched.`,
  },
  { id: 'constraint', ...BUILT_IN.constraint },
  { id: 'dosage', ...CLINGEN },
  absentSet('dosage-predictors'),
  absentSet('gene-disease'),
  { ...absentSet('structural-variants'), id: 'gnomad-cnvs' },
  { ...absentSet('structural-variants'), id: 'clinvar-cnvs' },
  { id: 'clingen-recurrent', ...CLINGEN },
  { id: 'clingen-regions', ...CLINGEN },
  {
    id: 'classification',
    name: 'Automated classification',
    state: 'part',
    note: 'Only sections 1 to 3 of the standard are evaluated.',
  },
];

/**
 * Everything is worked out in hg38: the range is lifted first if need be, then come the ClinGen
 * regions, the genes and the verdict. Just userQuery keeps the coordinates that were asked for.
 */
export async function cnvAnnotation(
  asked: GenomicRange,
  build: GenomeBuild,
  svType: CnvRange['svtype'],
): Promise<CnvAnnotation> {
  const range = build === 'hg38' ? asked : await liftRange(asked, 'hg38');
  // The error is built with await, since it looks for a part of the range that does have a place.
  if (!range) throw await unplaced(asked, svType);

  const regions = await dosageRegionsIn(range);
  // What a region holds beyond the CNV decides whether the CNV takes all that matters of it.
  const around = {
    chr: range.chr,
    start: Math.min(range.start, ...regions.map(({ start }) => start)),
    end: Math.max(range.end, ...regions.map(({ end }) => end)),
  };
  // Looks up genes in the wider stretch. For a CNV at 100-200 and a region at 150-400 that is
  // 100-400, so the genes of the region that the CNV leaves out are known as well. Without regions
  // it is the CNV itself.
  const genes = await cnvGenesIn(around, range);
  // Just these are listed and counted as touched. The wider list goes to findingsOn untouched, as
  // filter makes a new array before the sort.
  const touched = genes
    .filter((gene) => touch(gene, range) || touch(gene.record, range))
    .sort((a, b) => a.record.start - b.record.start);
  return {
    userQuery: nameOf(asked, svType),
    liftedFrom: build === 'hg38' ? undefined : build,
    cnvChange: { ...range, svType },
    acmg: classifyCnv(svType, range, touched, await findingsOn(svType, range, touched, genes, regions)),
    annotations: {
      start: range.start,
      end: range.end,
      svType,
      overlappedGenes: await Promise.all(touched.map((gene) => overlapWith(gene, range))),
      ...regionTables(svType, range, regions),
      dataSets: DATA_SETS,
    },
  };
}

async function findingsOn(
  svType: CnvRange['svtype'],
  range: Span,
  touched: readonly CnvGene[],
  genes: readonly CnvGene[],
  regions: readonly DosageRegion[],
): Promise<CnvFindings> {
  // Without a type, neither loss nor gain can be judged, so there are no findings, though genes
  // and regions are still listed.
  if (!svType) return { seeming: [], harmless: [], shownByClinvar: [] };
  // Loss is a matter of deletions. For a duplication the list is empty and no loss mechanism is
  // looked up.
  const lost = svType === 'DEL' ? touched.filter((gene) => isLost(gene, range)) : [];
  // Gives the symbol or an empty array, which flat() below drops.
  const shown = lost.map(async ({ main, symbol }) =>
    (await lossMechanismOf(main)).shownBy === 'ClinVar' ? symbol : [],
  );
  return {
    dosage: sectionTwo(svType, range, genes, regions),
    seeming: seemingLosses(svType, range, touched),
    harmless: regions.filter((region) => evidenceOf(svType, region) === 'DOSAGE_SENSITIVITY_UNLIKELY'),
    shownByClinvar: (await Promise.all(shown)).flat(),
  };
}

/**
 * Without a type the text would begin with a space, hence the trim.
 */
const nameOf = ({ chr, start, end }: GenomicRange, svType = '') => `${svType} chr${chr}:${start}-${end}`.trim();

/** Recurrent CNVs end in repeats, which is just where lift-over has its gaps. Whether a part will do, the user decides. */
async function unplaced(asked: GenomicRange, svType: CnvRange['svtype']): Promise<HttpError> {
  const refusal = `${nameOf(asked, svType)} has no known place in hg38.`;
  // The part is in the coordinates that were asked for, not in hg38, or the subtraction below
  // would make no sense.
  const part = await placedPart(asked, 'hg38');
  if (!part) return new HttpError(400, `${refusal} ${BUILT_IN['lift-over'].note}`);

  // Names just the ends that are cut off. For 100-500 with a part at 120-500, the first 20 bp are
  // lost and the last 0 are left out, which gives "its first 20 bp".
  const lost = Object.entries({ first: part.start - asked.start, last: asked.end - part.end })
    .filter(([, bases]) => bases > 0)
    .map(([side, bases]) => `its ${side} ${bases.toLocaleString('en-US')} bp`);
  const advice = `It has one without ${lost.join(' and ')}. A verdict on that part leaves out the rest.`;
  // The part also goes along in the form of a query, with its type, apart from the message.
  return new HttpError(400, `${refusal} ${advice}`, { placedPart: nameOf(part, svType) });
}

/** "Full" only where the page, which rounds the share, has "100%" beside it. */
function coverage(range: Span, region: Span): Pick<CnvOverlapRegion, 'overlapType' | 'coveredFraction'> {
  // The share is of the region, not of the CNV. For a region of 10,000 bases, 9,995 covered give
  // 0.9995 and FULL, while 9,994 give PARTIAL.
  const coveredFraction = sharedBases(range, region) / lengthOf(region);
  return { overlapType: coveredFraction >= 0.9995 ? 'FULL' : 'PARTIAL', coveredFraction };
}

/** The two ClinGen tables: the regions that cause disease in this type of CNV first, then by place. */
function regionTables(
  svType: CnvRange['svtype'],
  range: Span,
  regions: readonly DosageRegion[],
): Pick<CnvOverlapData, 'clingenRecurrentCurations' | 'clingenRegionCurations'> {
  // A CNV without a type is ordered as a deletion would be. This touches just the order of the
  // rows, not the verdict.
  const isEstablished = (region: DosageRegion) => evidenceOf(svType ?? 'DEL', region) === 'SUFFICIENT_EVIDENCE';
  // Subtracting a from b puts the established regions first, and the start decides among equals.
  // The copy leaves the caller's list in its order.
  const sorted = regions.toSorted((a, b) => Number(isEstablished(b)) - Number(isEstablished(a)) || a.start - b.start);
  // Without its number, so that a table shows its name.
  const overlaps = sorted.map(({ name, chr, start, end, haploinsufficiency, triplosensitivity }) => ({
    region: { name, chr, start, end, ...coverage(range, { start, end }) },
    scores: {
      haploinsufficiencyScore: haploinsufficiency?.evidence ?? null,
      triplosensitivityScore: triplosensitivity?.evidence ?? null,
      haploinsufficiencyDiseaseId: haploinsufficiency?.disease?.id,
      triplosensitivityDiseaseId: triplosensitivity?.disease?.id,
    },
  }));
  // The recurrent table is picked by the word in the region's name and has no scores. The other
  // table holds all regions, the recurrent ones included.
  return {
    clingenRecurrentCurations: overlaps.map(({ region }) => region).filter(({ name }) => /recurrent/i.test(name)),
    clingenRegionCurations: overlaps.map(({ region, scores }) => ({ ...region, ...scores })),
  };
}
