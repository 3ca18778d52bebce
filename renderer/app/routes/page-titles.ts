import { inject, Injectable } from '@angular/core';
import { Title } from '@angular/platform-browser';
import { type RouterStateSnapshot, TitleStrategy } from '@angular/router';

/** A route's `title` names its page until the page knows a better name, such as its gene's or its patient's. */
@Injectable({ providedIn: 'root' })
export class PageTitles extends TitleStrategy {
  private readonly title = inject(Title);

  /** Before the page is made. The router's own call comes later, and would write over what the page says of itself. */
  name(page: RouterStateSnapshot): void {
    const title = this.buildTitle(page);
    if (title) this.title.setTitle(title === 'Mirevo' ? title : `${title} | Mirevo`);
  }

  override updateTitle(): void {}
}
