import { Component, ViewEncapsulation } from '@angular/core';

/** Styles the demonstrations on a page, so that no other page has to load their classes. */
@Component({
  selector: 'app-mockup-styles',
  template: '',
  styleUrl: '../../styles/mockups.css',
  encapsulation: ViewEncapsulation.None,
})
export class MockupStyles {}
