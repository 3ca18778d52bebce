import type { QcReport, QcRule } from '#shared/qc-report';
import type { FileImport } from '../../files/imports/file-import.ts';
import { MAY_BE_CUT } from '../../files/imports/record-format.ts';
import { NO_RECORD } from '../../files/vcf/vcf-records.ts';
import { variantFigures } from './variant-figures.ts';

const COMPLETE = {
  ruleTypeId: 'complete',
  name: 'Completeness',
  severity: 'ERROR',
  description: 'Whether every record could be read, from the first to the end of the file.',
} as const;

/** The warnings of a loaded file that may lack records. */
const LOSSES = [MAY_BE_CUT, ...Object.values(NO_RECORD)];

/** Whose file it is the caller knows: its name alone may not tell. */
type Findings = Omit<QcReport, 'reportTypeId' | 'title'>;

/** Costs nothing: the figures were counted while the file was loaded. */
export function variantFileFindings(fileId: string, open: FileImport): Findings {
  const { counts, partial } = open.tally;
  const figures = variantFigures(counts, open.opened.sampleNames);
  if (!partial) {
    const { warnings = [] } = open.status(fileId);
    const losses = warnings.filter((warning) => LOSSES.some((loss) => warning.startsWith(loss))).join(' ');
    const complete: QcRule = losses
      ? { ...COMPLETE, severity: 'WARNING', passed: false, message: losses }
      : { ...COMPLETE, passed: true, message: 'Every record was read.' };
    return { status: losses ? 'WARNING' : 'INFO', rules: [complete, ...figures] };
  }

  // On each rule too, since a filter or the export takes it out of its report.
  const rules = figures.map((rule): QcRule => ({ ...rule, message: 'Of the first records only.' }));
  const description = 'These figures count only the first records of the file.';
  if (open.loadFailure) return { ...failure(open.loadFailure, rules), description };
  const next =
    open.status(fileId).state === 'CACHING'
      ? 'The rest is being read.'
      : 'Load the full file in its table to count all.';
  return { status: 'WARNING', description: `${description} ${next}`, rules };
}

export const STILL_COUNTING: Findings = {
  status: 'WARNING',
  description: 'The records of this file are being counted.',
};

export function failure(reason: string, figures: QcRule[] = []): Findings {
  return { status: 'ERROR', rules: [{ ...COMPLETE, passed: false, message: reason }, ...figures] };
}
