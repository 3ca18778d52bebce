// Who carries a structural variant, among the open hg38 files.
import type { CnvMatchGroup } from '#shared/cnv-record';
import { firstChangedBase } from '#shared/first-changed-base';
import type { GenomicRange } from '#shared/genome-records';
import { structuralType } from '#shared/structural-type';
import { type FileVariant, textOf, variantsInRegion } from '../genome/file-variants.ts';
import type { SampleFiles } from '../samples/open-sample-files.ts';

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
  // A file gives the position of the base before, and that may have been typed.
  const searched = overlapping ? range : { ...range, start: range.start - 1, end: range.start };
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
    const id = `${type} chr${variant.chr}:${firstChangedBase(variant.pos, end)}-${end}`;
    return names.map((name) => ({ id, call: { type, sample: sample && { id: sample.id, name } } }));
  });
  return [...Map.groupBy(calls, ({ id }) => id)].map(([id, group]) => ({ id, cnvs: group.map(({ call }) => call) }));
}

/** Read as the table reads a row for its page: the type is empty for a small variant, and SVLEN stands in for END. */
function structureOf({ pos, end, alt, cells }: FileVariant): { type: string; end: number } {
  const named = structuralType(textOf(cells.SV_TYPE), /^<(.+)>$/.exec(alt)?.[1]);
  const type = /^(DEL|DUP|INV|CNV)/i.exec(named)?.[0].toUpperCase();
  const length = Math.abs(Number(textOf(cells.SV_LENGTH)));
  return { type: type ?? named, end: type && cells.END == null && length > 0 ? pos + length : end };
}
