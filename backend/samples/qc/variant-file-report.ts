import type { QcReport, QcRule } from '#shared/qc-report';
import type { FileImport } from '../../files/imports/file-import.ts';
import { MAY_BE_CUT } from '../../files/imports/record-format.ts';
import { NO_PLACE } from '../../files/vcf/vcf-records.ts';
import { nameOf } from '../file-places.ts';
import type { SampleFile } from '../samples.ts';
import { variantFigures } from './variant-figures.ts';

const COMPLETE = {
  ruleTypeId: 'complete',
  name: 'Completeness',
  severity: 'ERROR',
  description: 'Whether every record could be read, from the first to the end of the file.',
} as const;

/** The warnings of a loaded file that may lack records. */
const LOSSES = [MAY_BE_CUT, NO_PLACE];

/** Costs nothing: the figures were counted while the file was loaded. */
export function variantFileReport(file: SampleFile, open: FileImport): QcReport {
  const { counts, partial } = open.tally;
  const figures = variantFigures(counts, open.opened.sampleNames);
  if (!partial) {
    const { warnings = [] } = open.status(file.id);
    const losses = warnings.filter((warning) => LOSSES.some((loss) => warning.startsWith(loss))).join(' ');
    const complete: QcRule = losses
      ? { ...COMPLETE, severity: 'WARNING', passed: false, message: losses }
      : { ...COMPLETE, passed: true, message: 'Every record was read.' };
    return { ...headOf(file), status: losses ? 'WARNING' : 'INFO', rules: [complete, ...figures] };
  }

  // On each rule too, since a filter or the export takes it out of its report.
  const rules = figures.map((rule): QcRule => ({ ...rule, message: 'Of the first records only.' }));
  const description = 'These figures count only the first records of the file.';
  if (open.loadFailure) return { ...failedReport(file, open.loadFailure, rules), description };
  const next =
    open.status(file.id).state === 'CACHING'
      ? 'The rest is being read.'
      : 'Load the full file in its table to count all.';
  return { ...headOf(file), status: 'WARNING', description: `${description} ${next}`, rules };
}

export function countingReport(file: SampleFile): QcReport {
  return { ...headOf(file), status: 'WARNING', description: 'The records of this file are being counted.' };
}

export function failedReport(file: SampleFile, reason: string, figures: QcRule[] = []): QcReport {
  return { ...headOf(file), status: 'ERROR', rules: [{ ...COMPLETE, passed: false, message: reason }, ...figures] };
}

function headOf(file: SampleFile): QcReport {
  return { reportTypeId: `variant-file:${file.id}`, title: nameOf(file) };
}
