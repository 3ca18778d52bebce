// Who carries what in a region, among the open hg38 files.
import type { RegionVariantRow } from '#shared/api/cnv';
import type { CnvMatchGroup } from '#shared/cnv-record';
import type { GenomicRange } from '#shared/genome-records';
import { variantText } from '#shared/saved-classification';
import { type FileVariant, textOf, variantsInRegion } from '../genome/file-variants.ts';
import type { SampleFiles } from '../samples/open-sample-files.ts';

/** Also those that begin before the range and reach into it. One that nobody carries is left out. */
export async function variantsInSamples(
  files: SampleFiles,
  range: GenomicRange,
  signal: AbortSignal,
): Promise<RegionVariantRow[]> {
  const found = await variantsInRegion([...files.keys()], range, { overlapping: true, signal });
  const rows = new Map<string, RegionVariantRow>();
  for (const { file, chr, pos, end, ref, alt, carriers } of found) {
    const sample = files.get(file);
    if (!sample || carriers.length === 0) continue;
    // Two "<DEL>" of one position differ in their ends.
    const key = `${variantText({ chr, pos, ref, alt })}-${end}`;
    const row = rows.get(key) ?? { chr, pos, ref, alt, myHomSamples: [], myHetSamples: [] };
    rows.set(key, row);
    for (const { sample: name, isHomozygous } of carriers)
      (isHomozygous ? row.myHomSamples : row.myHetSamples).push({ id: sample.id, name });
  }
  return [...rows.values()];
}

interface CnvSearch {
  /** Without one, structural variants of any type. */
  svtype?: string;
  overlapping?: boolean;
  signal: AbortSignal;
}

/** A group for each type and pair of bounds, with a call for each carrier. */
export async function cnvCalls(
  files: SampleFiles,
  range: GenomicRange,
  { svtype, overlapping, signal }: CnvSearch,
): Promise<CnvMatchGroup[]> {
  const searched = overlapping ? range : { ...range, end: range.start };
  const found = await variantsInRegion([...files.keys()], searched, {
    roles: ['SV_TYPE', 'SV_LENGTH'],
    overlapping,
    signal,
  });
  const calls = found.flatMap((variant) => {
    const { type, end } = structureOf(variant);
    if (!type || (svtype && type !== svtype) || (!overlapping && end !== range.end)) return [];
    const sample = files.get(variant.file);
    // A file without genotypes is all about one sample.
    const hasGenotypes = variant.file.opened.sampleNames.length > 0;
    const names = hasGenotypes ? variant.carriers.map((carrier) => carrier.sample) : [sample?.name ?? ''];
    const id = `${type} chr${range.chr}:${variant.pos}-${end}`;
    return names.map((name) => ({ id, call: { type, sample: sample && { id: sample.id, name } } }));
  });
  return [...Map.groupBy(calls, ({ id }) => id)].map(([id, group]) => ({ id, cnvs: group.map(({ call }) => call) }));
}

/** Read as the table reads a row for its page: the type is empty for a small variant, and SVLEN stands in for END. */
function structureOf({ pos, end, alt, cells }: FileVariant): { type: string; end: number } {
  const named = textOf(cells.SV_TYPE) || (/^<(.+)>$/.exec(alt)?.[1] ?? '');
  const type = /^(DEL|DUP|INV|CNV)/i.exec(named)?.[0].toUpperCase();
  const length = Math.abs(Number(textOf(cells.SV_LENGTH)));
  return { type: type ?? named, end: type && cells.END == null && length > 0 ? pos + length : end };
}
