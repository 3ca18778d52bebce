import { Injectable } from '@angular/core';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';

/** What a gene's or a variant's page in a tab says of itself: the window keeps the patient's name. */
@Injectable()
export class PageInTab extends SeoTagsService {
  override setTitle(): void {}
}
