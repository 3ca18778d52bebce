/*
 * Finds who carries a variant in the VCF files that the caller may read. Both routes bring the
 * variant into hg38 form, search the files through findCalls and turn the resulting calls into
 * groups. A person is known by sample and name together, so people of one name in two samples stay
 * two.
 */
import {
  type CarrierSample,
  findSamplesByTwoVariants,
  findSamplesByVariant,
  type SamplesGroup,
} from '#shared/api/carriers';
import type { GenomicVariant } from '#shared/genome-records';
import type { Imports } from '../files/imports/imports.ts';
import { variantsInRegion } from '../genome/file-variants.ts';
import { hasSamples, samplesNote } from '../genome/files-note.ts';
import type { BrowserData } from '../genes/browser-data/browser-data.ts';
import { acrossRepeat } from '../genes/notations/left-align.ts';
import { isSameChange, placesOf } from '../genes/variant-alleles.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import { nameOf, placeIn } from '../samples/file-places.ts';
import { sampleFiles, type SampleFiles } from '../samples/open-sample-files.ts';
import type { LocalSample } from '../samples/local-sample.ts';
import type { Samples } from '../samples/samples.ts';

interface Call {
  /** Equal for one person in all files of a sample. */
  person: string;
  sample: CarrierSample;
  isHomozygous: boolean;
  passes: boolean;
}

/** Anyone may ask. Files count only as far as the asker may read them. */
export function carrierRoutes(imports: Imports, samples: Samples, browserData: BrowserData): Route[] {
  // A variant on another build is refused by inHg38 before any file is searched.
  const callsOf = async (variant: GenomicVariant, files: SampleFiles, signal: AbortSignal) =>
    findCalls(await acrossRepeat(inHg38(variant), await browserData.sequenceIfUsable()), files, signal);

  return [
    route(findSamplesByVariant, 'anyone', async ({ caller, body, signal }) => {
      const files = sampleFiles(imports, samples, caller);
      const calls = await callsOf(body, files, signal);
      // Each call falls into just one of the four groups, since findCalls leaves one call for each
      // person.
      const group = (isHomozygous: boolean, passes: boolean) =>
        groupOf(calls.filter((call) => call.isHomozygous === isHomozygous && call.passes === passes));
      return {
        othHomHq: group(true, true),
        othHetHq: group(false, true),
        othHomLq: group(true, false),
        othHetLq: group(false, false),
        withoutReference: true,
        note: samplesNote([...files.keys()].filter(hasSamples)),
      };
    }),

    route(findSamplesByTwoVariants, 'anyone', async ({ caller, body, signal }) => {
      const files = sampleFiles(imports, samples, caller);
      const [first, second] = await Promise.all([callsOf(body.vpc1, files, signal), callsOf(body.vpc2, files, signal)]);
      const withFirst = new Set(first.map(({ person }) => person));
      // The lists are not symmetrical: samplesVar1 keeps those who carry both, while samplesVar2
      // leaves them out.
      return {
        samplesVar1: groupOf(first),
        samplesBoth: groupOf(second.filter(({ person }) => withFirst.has(person))),
        samplesVar2: groupOf(second.filter(({ person }) => !withFirst.has(person))),
      };
    }),
  ];
}

/**
 * No genome given means hg38. Alleles are put in upper case, so that g>t finds G>T.
 */
function inHg38({ genome = 'hg38', chr, pos, ref, alt }: GenomicVariant): GenomicVariant {
  if (genome !== 'hg38') throw new HttpError(501, `Samples are only searched on hg38, not on ${genome}.`);
  return { chr, pos, ref: ref.toUpperCase(), alt: alt.toUpperCase() };
}

/** One for each person: the passing one, if there is one. */
async function findCalls(variant: GenomicVariant, files: SampleFiles, signal: AbortSignal): Promise<Call[]> {
  const rows = await variantsInRegion([...files.keys()], placesOf(variant), { signal });
  // Rows that do not pass come first, because the Map below keeps the last call for each person.
  // Someone with a LowQual and a PASS row is thus counted as passing, with the genotype of the
  // PASS row. Sorting the other way round would let the poor row win.
  const calls = rows
    .filter((row) => isSameChange(row, variant))
    .sort((a, b) => Number(a.passes) - Number(b.passes))
    .flatMap(({ file, passes, carriers }) => {
      const opened = files.get(file);
      if (!opened) return [];
      return carriers.map(({ sample: name, isHomozygous }) => ({
        person: `${opened.id} ${name}`,
        sample: { id: opened.id, name, project: opened.name, alignment: alignmentOf(name, opened) },
        isHomozygous,
        passes,
      }));
    });
  return [...new Map(calls.map((call) => [call.person, call])).values()];
}

/** By whom a file's header names, else by the file's name. Never a guess: the reads might be a relative's. */
function alignmentOf(person: string, sample: LocalSample): string | null {
  // Several names in a header are joined by commas and so match no single person. Gus.hg38.bam
  // without names gives the stem Gus. Files that are neither bam nor cram give no stem and are
  // passed over.
  const own = sample.files.find((file) => {
    const [, stem] = /^(.*?)(?:\.hg38)?\.(?:bam|cram)$/.exec(nameOf(file)) ?? [];
    return stem && (file.sampleNames.join() || stem) === person;
  });
  return own ? placeIn(sample, own) : null;
}

/**
 * The whole list goes out at once, so size is its full length and there is never more to fetch.
 */
function groupOf(calls: Call[]): SamplesGroup {
  return { samples: calls.map(({ sample }) => sample), size: calls.length, userListSize: calls.length, hasMore: false };
}
