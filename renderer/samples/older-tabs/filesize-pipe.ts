import { Pipe, type PipeTransform } from '@angular/core';

/** Always in megabytes: the unit is only their label. */
@Pipe({ name: 'filesize' })
export class FilesizePipe implements PipeTransform {
  transform(bytes: number, unit = 'MB'): string {
    return (bytes / 1024 ** 2).toFixed(2) + unit;
  }
}
