import { Pipe, type PipeTransform } from '@angular/core';
import { getRelativeTime } from './relative-time';

/** "5m ago", as of when it is drawn. */
@Pipe({ name: 'appRelativeTime', pure: false })
export class RelativeTimePipe implements PipeTransform {
  transform(timestamp: string): string {
    return getRelativeTime(timestamp, Date.now());
  }
}
