import { DefaultUrlSerializer, type UrlTree } from '@angular/router';

/** Parentheses in a path belong to variant names such as p.(Arg97Ter), never to the router's secondary outlets. */
export class AppUrlSerializer extends DefaultUrlSerializer {
  override parse(url: string): UrlTree {
    const [path = '', query] = url.split('?');
    return super.parse(path.replaceAll('(', '%28').replaceAll(')', '%29') + (query ? `?${query}` : ''));
  }
}
