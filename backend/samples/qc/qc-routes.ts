/*
 * Answers a request for the QC reports of a sample with one report for each of its variant files.
 * The files are checked at the same time: an import is fetched, its count gets a short while to
 * end, and the findings are then made from its tally. An HttpError becomes the failed report of
 * its own file, while another error fails the whole request. The warnings of all files end up in
 * one list, each led by the title of its file.
 */
import { setTimeout } from 'node:timers/promises';
import { getQcReports } from '#shared/api/samples';
import type { QcReport } from '#shared/qc-report';
import type { FileImport } from '../../files/imports/file-import.ts';
import type { Imports } from '../../files/imports/imports.ts';
import type { Caller } from '../../http/caller.ts';
import { HttpError } from '../../http/http-error.ts';
import { route, type Route } from '../../http/route.ts';
import { labelsIn } from '../file-places.ts';
import type { Samples } from '../samples.ts';
import { variantFilesOf } from '../variant-files.ts';
import { failure, STILL_COUNTING, variantFileFindings } from './variant-file-report.ts';

/** A file that is counted within this time spares the user the page's pause before it asks again. */
const QUICK_COUNT_MS = 1000;

interface Check {
  report: QcReport;
  warnings: string[];
}

export function qcRoutes(samples: Samples, imports: Imports): Route[] {
  async function check(caller: Caller, fileId: string, title: string): Promise<Check> {
    const head = { reportTypeId: `variant-file:${fileId}`, title };
    try {
      const open = await imports.get(caller, fileId);
      if (await isStillCounting(open)) return { report: { ...head, ...STILL_COUNTING }, warnings: [] };
      // The load failure is left out, since the findings of a partly read file already carry it as
      // the message of their Completeness rule.
      const warnings = open.status(fileId).warnings?.filter((warning) => warning !== open.loadFailure) ?? [];
      return { report: { ...head, ...variantFileFindings(fileId, open) }, warnings };
    } catch (error) {
      // One file that is gone or damaged must not hide the reports of the others.
      if (error instanceof HttpError) return { report: { ...head, ...failure(error.message) }, warnings: [] };
      throw error;
    }
  }

  return [
    route(getQcReports, 'signed-in', async ({ caller, params }) => {
      const sample = samples.get(caller, params.id);
      const files = variantFilesOf(sample);
      if (files.length === 0) {
        return { reports: [], warnings: ['This sample has no variant file (VCF or BCF), so nothing was checked.'] };
      }
      const labelOf = labelsIn(sample);
      // The results keep the order of the files, whichever check ends first.
      const checks = await Promise.all(files.map((file) => check(caller, file.id, labelOf(file))));
      return {
        reports: checks.map(({ report }) => report),
        warnings: checks.flatMap(({ report, warnings }) => warnings.map((warning) => `${report.title}: ${warning}`)),
        provisional: checks.some(({ report }) => report.status === 'WARNING'),
      };
    }),
  ];
}

async function isStillCounting(open: FileImport): Promise<boolean> {
  const counting = open.recount();
  if (!counting) return false;
  // Gives false if the count ends first and true after 1000 ms. The race does not stop the count,
  // so a later request can find it done. A count that fails in time rejects here, inside the try
  // of check. Without ref: false the timer would keep the process alive.
  return Promise.race([counting.then(() => false), setTimeout(QUICK_COUNT_MS, true, { ref: false })]);
}
