/*
 * Shows the icon and name as a link to the start page; the image's alt is empty because the text
 * already names it.
 */
import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';

@Component({
  selector: 'app-wordmark',
  imports: [RouterLink],
  host: { class: 'shrink-0' },
  template: `
    <a routerLink="/" class="flex items-center gap-2 text-base font-semibold tracking-tight">
      <img src="icon.svg" alt="" width="20" height="20" />Mirevo
    </a>
  `,
})
export class Wordmark {}
