/*
 * Answers questions about a range of the genome: what a copy-number variant there means, which
 * calls in the sample files match or overlap it, and which variants the samples hold within it.
 * Each handler passes its range through `checkedRange` before any search, so a bad name or order
 * ends in a 400. Only the annotation takes its build from the query; the other routes are checked
 * against hg38.
 */
import { annotateCnv, findCnvs, findOverlappingCnvs, listVariantsInSamples } from '#shared/api/cnv';
import { chromosomeLength } from '#shared/genome-build';
import type { GenomicRange } from '#shared/genome-records';
import type { GenomeBuild } from '#shared/local-import';
import type { Imports } from '../files/imports/imports.ts';
import { sequenceNamed } from '../genes/notations/read-notation.ts';
import type { Caller } from '../http/caller.ts';
import { HttpError } from '../http/http-error.ts';
import { route, type Route } from '../http/route.ts';
import { sampleFiles } from '../samples/open-sample-files.ts';
import type { Samples } from '../samples/samples.ts';
import { cnvAnnotation } from './cnv-annotation.ts';
import { cnvCalls } from './own-calls.ts';
import { buildNamed } from './variant-record.ts';
import { variantsInSamples } from './variants-in-samples.ts';

/** Anyone may ask. Files count only as far as the asker may read them. */
export function cnvRoutes(imports: Imports, samples: Samples): Route[] {
  const filesOf = (caller: Caller | undefined) => sampleFiles(imports, samples, caller);

  return [
    route(annotateCnv, 'anyone', ({ query }) => {
      const build = buildNamed(query.genome);
      return cnvAnnotation(checkedRange(query, build), build, query.svtype);
    }),
    route(findCnvs, 'anyone', ({ caller, query, signal }) =>
      cnvCalls(filesOf(caller), checkedRange(query), { svtype: query.svtype, signal }),
    ),
    route(findOverlappingCnvs, 'anyone', ({ caller, query, signal }) =>
      cnvCalls(filesOf(caller), checkedRange(query), { svtype: query.svtype, overlapping: true, signal }),
    ),
    route(listVariantsInSamples, 'anyone', ({ caller, query, signal }) => {
      const range = checkedRange(query);
      // The search gets an end one lower: 100 to 200 becomes 100 to 199, and an empty 100 to 100
      // becomes 100 to 99.
      return variantsInSamples(imports, samples, caller, { ...range, end: range.end - 1 }, signal);
    }),
  ];
}

/** The end may lie beyond the chromosome's: arrays and read-depth callers round theirs up. */
function checkedRange({ chr: name, start, end }: GenomicRange, build: GenomeBuild = 'hg38'): GenomicRange {
  // An unknown name leaves `chr` empty and `named` equal to `build`, so only the length can refuse
  // it below.
  const { chr = '', build: named = build } = sequenceNamed(name, build) ?? {};
  // Infinity lets any start on the mitochondrion pass the later check.
  const length = /^MT?$/.test(chr) ? Infinity : chromosomeLength(build, chr);
  if (!length || named !== build)
    throw new HttpError(400, `"${name}" is not one of the chromosomes 1 to 22, X, Y and M.`);
  if (end < start) throw new HttpError(400, `The end (${end}) lies before the start (${start}).`);
  if (start > length) throw new HttpError(400, `The range lies beyond the end of chromosome ${chr} in ${build}.`);
  return { chr, start, end };
}
