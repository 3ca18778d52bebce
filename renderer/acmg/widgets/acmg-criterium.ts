/*
 * Draws a criterion as a compact row: a switch, a list of strengths, a help icon with the
 * description, and the comment. The class body is empty because state and reporting come from
 * CriterionRow. Each control calls report(), which reads all the controls from the DOM and emits
 * one complete assessment.
 */
import { Component } from '@angular/core';
import { TextareaAutoresizeDirective } from '../../frame/directives/textarea-autoresize';
import { HelpIconComponent } from '../../frame/widgets/help-icon';
import { CriterionRow } from './criterion-row';

@Component({
  selector: 'app-acmg-criterium',
  imports: [HelpIconComponent, TextareaAutoresizeDirective],
  host: { class: 'flex min-w-0 flex-col gap-1.5 rounded-field border px-2 py-1.5' },
  template: `
    @let rule = criterium().rule;
    <div class="flex items-center gap-2">
      <label class="flex grow cursor-pointer items-center gap-2 text-xs font-semibold">
        <input
          #toggle
          type="checkbox"
          class="toggle bg-base-100 toggle-sm"
          [id]="'toggle-' + rule"
          [checked]="isMet()"
          (change)="report()"
        />
        {{ rule }}
      </label>
      <select
        #strength
        class="select w-36 select-sm"
        [attr.aria-label]="'Strength of ' + rule"
        [disabled]="!isMet()"
        (change)="report()"
      >
        @for (one of levels(); track one) {
          <option [value]="one" [selected]="one === level()">{{ one + (one === criterium().level ? '*' : '') }}</option>
        }
      </select>
      <app-help-icon><b>{{ rule }}</b> - {{ criterium().description }}</app-help-icon>
    </div>
    @if (editable()) {
      <textarea
        #commentArea
        appTextareaAutoresize
        rows="1"
        class="textarea min-h-0 w-full resize-none py-1"
        [attr.aria-label]="'Comment on ' + rule"
        [value]="comment()"
        (change)="report()"
      ></textarea>
    } @else if (comment()) {
      <p class="wrap-anywhere whitespace-pre-line" [textContent]="comment()"></p>
    }
  `,
})
export class AcmgCriteriumComponent extends CriterionRow {}
