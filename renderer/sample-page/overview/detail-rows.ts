/*
 * Turns a sample's details into labelled texts for display. `detailRows` first gathers one value
 * for each fact, then lets `ROW_FACTS` decide which are shown, in which order and under which
 * caption. Rows without a value fall out at the end, when the rest become text.
 */
import { ROW_FACTS } from '#shared/api/sample-facts';
import { calendarDate } from '#shared/calendar-date';
import type { SampleDetails } from '#shared/sample';
import { AppDatePipe } from '../../frame/format/app-date-pipe';

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

/** Like "05 Mar 2010". A text that names no day stays as it is. */
export function formatCalendarDate(text: string): string {
  // "2010-03-05" gives month "03", so index 2, "Mar". Without a calendar date `day` is undefined
  // and the text goes back unchanged.
  const [year, month, day] = calendarDate(text)?.split('-') ?? [];
  return day ? `${day} ${MONTHS[Number(month) - 1]} ${year}` : text;
}

export interface DetailRow {
  label: string;
  text: string;
  /** The list of samples can be filtered by the text, under this parameter. */
  filter?: string;
}

const FILTERS: Record<string, string> = { sequencingId: 'sequencingId', target: 'target', project: 'projectName' };

/** A row without a text is left out. One whose text is empty stays. */
export function detailRows(details: SampleDetails): DetailRow[] {
  const { summary, sex, reportedGeographicOrigin: origin, targetManagedFileId: fileId } = details;
  const day = (date?: string) => (date ? formatCalendarDate(date) : undefined);
  // Later keys win: the summary overrides the details, and the named keys override both. A
  // fallback of '' keeps a row in place, while undefined drops it. In the origin the Set merges
  // equal names: "Poland" twice gives "Poland", but a missing canonical name gives "—, Poland".
  const values: Record<string, unknown> = {
    ...details,
    ...summary,
    sequencingId: summary.sequencingId ?? '',
    experimentType: summary.experimentType ?? '',
    target: details.target ?? '',
    project: summary.project ?? '',
    sex: sex?.replace(/\b\w/g, (letter) => letter.toUpperCase()),
    dateOfBirth: details.dateOfBirthNotApplicable ? 'Not applicable' : day(details.dateOfBirth),
    dateOfCollection: day(details.dateOfCollection),
    reportedGeographicOrigin:
      origin && [...new Set([origin.canonicalName || '—', origin.countryName])].filter(Boolean).join(', '),
    targetManagedFileId: fileId ? details.targetManagedFileName || fileId : undefined,
  };
  const rows = [
    ...Object.entries(ROW_FACTS).map(([fact, { caption }]) => ({
      label: caption,
      value: values[fact],
      filter: FILTERS[fact],
    })),
    { label: 'Public id', value: summary.publicId },
    { label: 'Created', value: new AppDatePipe().transform(details.createdDate) || undefined },
  ];
  // Only null and undefined drop a row, so `affected: false` still becomes "No".
  return rows.flatMap(({ value, ...row }) => (value == null ? [] : { ...row, text: textOf(value) }));
}

function textOf(value: unknown): string {
  return typeof value === 'boolean' ? (value ? 'Yes' : 'No') : String(value);
}
