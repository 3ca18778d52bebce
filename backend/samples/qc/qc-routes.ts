import { getQcReports } from '#shared/api/samples';
import type { QcReport } from '#shared/qc-report';
import type { Imports } from '../../files/imports/imports.ts';
import type { Caller } from '../../http/caller.ts';
import { HttpError } from '../../http/http-error.ts';
import { route, type Route } from '../../http/route.ts';
import type { SampleFile, Samples } from '../samples.ts';
import { variantFilesOf } from '../variant-files.ts';
import { failedReport, variantFileReport } from './variant-file-report.ts';

export function qcRoutes(samples: Samples, imports: Imports): Route[] {
  async function check(caller: Caller, file: SampleFile): Promise<{ report: QcReport; warnings: string[] }> {
    try {
      const open = await imports.get(caller, file.id);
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
