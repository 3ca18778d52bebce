// What the user's samples carry in a region of hg38.
import type { RegionVariantRow } from '#shared/api/cnv';
import type { GenomicRange } from '#shared/genome-records';
import { variantText } from '#shared/variant-text';
import type { FileImport } from '../files/imports/file-import.ts';
import type { Imports } from '../files/imports/imports.ts';
import { hg38Files, variantsInRegion } from '../genome/file-variants.ts';
import { hasSamples } from '../genome/files-note.ts';
import type { Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import type { Samples } from '../samples/samples.ts';
import { variantFilesOf } from '../samples/variant-files.ts';

/** Also those that begin before the range and reach into it. One that nobody carries is left out. */
export async function variantsInSamples(
  imports: Imports,
  samples: Samples,
  caller: Caller | undefined,
  range: GenomicRange,
  signal: AbortSignal,
): Promise<RegionVariantRow[]> {
  const rows = new Map<string, RegionVariantRow>();
  let searchedFiles = 0;

  async function search(file: FileImport, id: number): Promise<void> {
    if (!hasSamples(file) || hg38Files([file]).complete.length === 0) return;
    searchedFiles++;
    const found = range.end < range.start ? [] : await variantsInRegion([file], range, { overlapping: true, signal });
    for (const { chr, pos, end, ref, alt, carriers } of found.filter(({ carriers }) => carriers.length > 0)) {
      // Two "<DEL>" of one position differ in their ends.
      const key = `${variantText({ chr, pos, ref, alt })}-${end}`;
      const row = rows.get(key) ?? {
        chr,
        pos,
        ref,
        alt,
        ...(alt.startsWith('<') && { end }),
        myHomSamples: [],
        myHetSamples: [],
      };
      rows.set(key, row);
      for (const { sample: name, isHomozygous } of carriers)
        (isHomozygous ? row.myHomSamples : row.myHetSamples).push({ id, name });
    }
  }

  // Leaving a workspace closes its files, so those that were once read whole are opened again, one at a time.
  if (caller) {
    for (const [fileId, sampleId] of samplesByFile(samples, caller)) {
      signal.throwIfAborted();
      const open = imports.readableBy(caller).find((file) => file.fileId === fileId);
      if (open) await search(open, sampleId);
      else if (await imports.cachedCounts(caller, fileId))
        await imports.withFile(caller, fileId, (file) => search(file, sampleId));
    }
  }
  // An empty list would read as "nobody carries one".
  if (searchedFiles === 0) throw new HttpError(501, 'None of your samples has a fully loaded hg38 VCF with genotypes.');
  return [...rows.values()].sort((a, b) => a.pos - b.pos);
}

/** A file that was opened alone and with its folder counts once, for the newer sample. */
function samplesByFile(samples: Samples, caller: Caller): Map<string, number> {
  const oldestFirst = samples.all(caller).reverse();
  return new Map(oldestFirst.flatMap((sample) => variantFilesOf(sample).map(({ id }) => [id, sample.id] as const)));
}
