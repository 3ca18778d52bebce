/*
 * Writes a page's title, description, robots rule and canonical link into the document, and the
 * status code onto a server's response. The tags are changed in place and not removed here, so a
 * value stays until another call replaces it.
 */
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { Meta, Title } from '@angular/platform-browser';
import { RESPONSE } from '../api/ip-service';

/** What a page says about itself to browsers and search engines. */
@Injectable({ providedIn: 'root' })
export class SeoTagsService {
  private readonly title = inject(Title);
  private readonly meta = inject(Meta);
  private readonly document = inject(DOCUMENT);
  /**
   * Without `optional`, creating the service would throw wherever no response is provided.
   */
  private readonly response = inject(RESPONSE, { optional: true });

  setTitle(title: string): void {
    this.title.setTitle(title);
  }

  setDescription(content: string): void {
    // `updateTag` looks for a tag with this `name` and changes it, or adds one if there is none.
    this.meta.updateTag({ name: 'description', content });
  }

  noindexFollow(): void {
    this.meta.updateTag({ name: 'robots', content: 'noindex,follow' });
  }

  noindexNofollow(): void {
    this.meta.updateTag({ name: 'robots', content: 'noindex,nofollow' });
  }

  createLinkForCanonicalURL(address: string): void {
    const { head } = this.document;
    // An existing link is used again, so moving between pages does not pile up canonical links.
    const link = head.querySelector('link[rel=canonical]') ?? head.appendChild(this.document.createElement('link'));
    link.setAttribute('rel', 'canonical');
    link.setAttribute('href', address);
  }

  /** The status of a server render's response; nothing in a browser. */
  status(code: number): void {
    if (this.response) this.response.statusCode = code;
  }
}
