import { inject, Injectable } from '@angular/core';
import { Title } from '@angular/platform-browser';
import { type RouterStateSnapshot, TitleStrategy } from '@angular/router';

/** A route's `title` names its page until the page knows a better name, such as its gene's or its patient's. */
@Injectable({ providedIn: 'root' })
export class PageTitles extends TitleStrategy {
  private readonly title = inject(Title);
  private path?: string;

  /** Before the page is made. The router's own call comes later, and would write over what the page says of itself. */
  name(page: RouterStateSnapshot): void {
    const path = page.url.split(/[?#]/, 1)[0];
    // A page that only notes something in its own address doesn't name itself again.
    if (path === this.path) return;
    this.path = path;
    const title = this.buildTitle(page);
    if (title) this.title.setTitle(title === 'Mirevo' ? title : `${title} | Mirevo`);
  }

  override updateTitle(): void {}
}
