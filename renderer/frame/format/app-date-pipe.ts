/*
 * Shows a moment as text through one formatter that is built on load and shared by all uses of the
 * pipe.
 */
import { Pipe, type PipeTransform } from '@angular/core';

const FORMAT = new Intl.DateTimeFormat('en-GB', {
  day: '2-digit',
  month: 'short',
  year: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
  second: '2-digit',
  hourCycle: 'h23',
  timeZoneName: 'short',
});

/** "05 Mar 2024, 14:07:09 UTC", in the user's time zone, whatever format is named. */
@Pipe({ name: 'appDate' })
export class AppDatePipe implements PipeTransform {
  transform(value: Date | number | string | null | undefined, _format?: string): string {
    // 0 counts as no value too, and gives an empty text without a warning.
    if (!value) return '';
    const date = new Date(value);
    // `format` throws on an invalid date, so this check has to come first.
    if (!Number.isNaN(date.getTime())) return FORMAT.format(date);
    console.warn(`appDate pipe: invalid date value "${String(value)}"`);
    return '';
  }
}
