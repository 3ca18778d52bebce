import { setTimeout } from 'node:timers/promises';
import { getQcReports } from '#shared/api/samples';
import type { QcReport } from '#shared/qc-report';
import type { FileImport } from '../../files/imports/file-import.ts';
import type { Imports } from '../../files/imports/imports.ts';
import type { Caller } from '../../http/caller.ts';
import { HttpError } from '../../http/http-error.ts';
import { route, type Route } from '../../http/route.ts';
import type { SampleFile, Samples } from '../samples.ts';
import { variantFilesOf } from '../variant-files.ts';
import { countingReport, failedReport, variantFileReport } from './variant-file-report.ts';

/** A file that is counted within this time spares the user the page's pause before it asks again. */
const QUICK_COUNT_MS = 1000;

export function qcRoutes(samples: Samples, imports: Imports): Route[] {
  async function check(caller: Caller, file: SampleFile): Promise<{ report: QcReport; warnings: string[] }> {
    try {
      const open = await imports.get(caller, file.id);
      if (await isStillCounting(open)) return { report: countingReport(file), warnings: [] };
      const warnings = open.status(file.id).warnings?.filter((warning) => warning !== open.loadFailure) ?? [];
      return { report: variantFileReport(file, open), warnings };
    } catch (error) {
      // One file that is gone or damaged must not hide the reports of the others.
      if (error instanceof HttpError) return { report: failedReport(file, error.message), warnings: [] };
      throw error;
    }
  }

  return [
    route(getQcReports, 'signed-in', async ({ caller, params }) => {
      const files = variantFilesOf(samples.get(caller, params.id));
      if (files.length === 0) {
        return { reports: [], warnings: ['This sample has no variant file (VCF or BCF), so nothing was checked.'] };
      }
      const checks = await Promise.all(files.map((file) => check(caller, file)));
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
  return Promise.race([counting.then(() => false), setTimeout(QUICK_COUNT_MS, true, { ref: false })]);
}
