// Which genes and regions tolerate no loss and which no gain, as ClinGen judged it.
import { DosageSensitivityEvidence, memberFor } from '#shared/enumerations';
import type { GenomicRange } from '#shared/genome-records';
import { lazily } from '#shared/lazily';
import type { Disease } from './diseases.ts';
import type { Gene } from './genes.ts';
import { readTable } from './reference-data.ts';
import { contains, indexByPlace } from './span-index.ts';

/** A score that ClinGen never gave is absent, which is not the same as its "no evidence". */
export interface Dosage {
  /** What the loss of one copy does. */
  haploinsufficiency?: DosageScore;
  /** What a third copy does. */
  triplosensitivity?: DosageScore;
}

export interface DosageScore {
  evidence: DosageSensitivityEvidence;
  /** The one that it is about. */
  disease?: Disease;
}

/** On hg38. */
export interface DosageRegion extends Dosage, GenomicRange {
  /** Like "ISCA-37446". */
  id: string;
  name: string;
}

const ENSEMBL_ID = 0;

function dosageFrom([loss, lossId, lossName, gain, gainId, gainName]: string[]): Dosage {
  return {
    haploinsufficiency: scoreFrom(loss, lossId, lossName),
    triplosensitivity: scoreFrom(gain, gainId, gainName),
  };
}

function scoreFrom(text: string | undefined, id = '', name = ''): DosageScore | undefined {
  const evidence = memberFor(DosageSensitivityEvidence, text);
  return evidence && { evidence, disease: id ? { id, name } : undefined };
}

const genes = lazily(() => readTable('clingen/genes', ([, ...scores]) => dosageFrom(scores)));

export async function dosageOf({ ensemblId }: Pick<Gene, 'ensemblId'>): Promise<Dosage> {
  return (await genes()).where(ENSEMBL_ID, ensemblId)[0] ?? {};
}

/** Where X and Y have the same sequence: on X, and how far from there it lies on Y. */
const PSEUDOAUTOSOMAL = [
  { start: 10_001, end: 2_781_479, toY: 0 },
  { start: 155_701_383, end: 156_030_895, toY: -98_813_480 },
];

function withCopyOnY(region: DosageRegion): DosageRegion[] {
  const shared = region.chr === 'X' ? PSEUDOAUTOSOMAL.filter((part) => contains(part, region)) : [];
  const copies = shared.map(({ toY }) => ({ ...region, chr: 'Y', start: region.start + toY, end: region.end + toY }));
  return [region, ...copies];
}

const regions = lazily(async () => {
  const table = await readTable(
    'clingen/regions',
    ([id = '', name = '', chr = '', start, end, ...scores]): DosageRegion => {
      return { id, name, chr, start: Number(start), end: Number(end), ...dosageFrom(scores) };
    },
  );
  return indexByPlace(table.all().flatMap(withCopyOnY), (region) => region);
});

/** All that the range touches. */
export const dosageRegionsIn = async (range: GenomicRange) => (await regions())(range);
