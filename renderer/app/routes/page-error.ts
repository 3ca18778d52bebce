/*
 * Shows one fixed line of text at the `error` address.
 */
import { Component } from '@angular/core';

@Component({ selector: 'app-page-error', template: '<p class="p-4">page-error works!</p>' })
export class PageErrorComponent {}
