import { inject, Pipe, type PipeTransform, SecurityContext } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { commentToHtml } from './comment-markdown';

/** A comment as HTML, to bind as `innerHTML` of an element with the class "rich-text". */
@Pipe({ name: 'snarkdown' })
export class SnarkdownPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(text: string | null | undefined): string {
    return this.sanitizer.sanitize(SecurityContext.HTML, commentToHtml(text ?? '')) ?? '';
  }
}
