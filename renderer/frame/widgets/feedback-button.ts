/*
 * A styled link to the contact page; going through the router, it changes screens without
 * reloading the app.
 */
import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';

@Component({
  selector: 'app-feedback-button',
  imports: [RouterLink],
  template: `<a
    routerLink="/contact"
    class="link rounded-field border border-likely-pathogenic px-2 py-0.5 link-primary link-hover"
    >Feedback</a
  >`,
})
export class FeedbackButtonComponent {}
