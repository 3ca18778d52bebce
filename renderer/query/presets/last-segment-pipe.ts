/*
 * Takes what follows the last separator: 'ana/rare' gives 'rare', and null gives ''.
 */
import { Pipe, type PipeTransform } from '@angular/core';

@Pipe({ name: 'appLastSegment' })
export class LastSegmentPipe implements PipeTransform {
  transform(text: string | null | undefined, separator = '/'): string {
    return text?.split(separator).at(-1) ?? '';
  }
}
