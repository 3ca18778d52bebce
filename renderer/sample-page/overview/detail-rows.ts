import { formatCalendarDate } from '#shared/calendar-date';
import type { SampleDetails } from '#shared/sample';
import { AppDatePipe } from '../../frame/format/app-date-pipe';

export interface DetailRow {
  label: string;
  text: string;
  /** The list of samples can be filtered by the text, under this parameter. */
  filter?: 'sequencingId' | 'target' | 'projectName';
}

/** A row without a text is left out. One whose text is empty stays. */
export function detailRows(details: SampleDetails): DetailRow[] {
  const { summary, sex, affected, dateOfBirth, dateOfCollection, reportedGeographicOrigin: origin } = details;
  const day = (date?: string) => (date ? formatCalendarDate(date) : undefined);
  const rows: (Omit<DetailRow, 'text'> & { text?: string })[] = [
    { label: 'Sequencing ID', text: summary.sequencingId ?? '', filter: 'sequencingId' },
    { label: 'Experiment', text: summary.experimentType ?? '' },
    { label: 'Sex', text: sex?.replace(/\b\w/g, (letter) => letter.toUpperCase()) },
    { label: 'Affected', text: affected == null ? undefined : affected ? 'Yes' : 'No' },
    { label: 'Date of Birth', text: details.dateOfBirthNotApplicable ? 'Not applicable' : day(dateOfBirth) },
    { label: 'Date of Collection', text: day(dateOfCollection) },
    {
      label: 'Reported Origin',
      text: origin && [...new Set([origin.canonicalName || '—', origin.countryName])].filter(Boolean).join(', '),
    },
    { label: 'Target', text: details.target ?? '', filter: 'target' },
    {
      label: 'Target file',
      text: details.targetManagedFileId ? details.targetManagedFileName || details.targetManagedFileId : undefined,
    },
    { label: 'Project', text: summary.project ?? '', filter: 'projectName' },
    { label: 'Public id', text: summary.publicId },
    { label: 'Created', text: new AppDatePipe().transform(details.createdDate) || undefined },
  ];
  return rows.flatMap(({ text, ...row }) => (text == null ? [] : { ...row, text }));
}
