/*
 * Lays out the facts, the hypothesis, the notes and optionally the actions of one variant. Data
 * comes in through entry and goes out through three outputs. The sheet itself changes neither the
 * variant nor its notes: a new note appears once the parent passes in an entry that has it.
 * Submitting the note form first stops the browser's own submit, which would reload the page, then
 * sends the text, and empties the field last, since clearing it earlier would send nothing. The
 * text is sent as typed, neither trimmed nor checked for being blank.
 */
import { DatePipe } from '@angular/common';
import { Component, input, output } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideLightbulb, lucideMessageSquare } from '@ng-icons/lucide';
import { ReviewActions } from '../../../workspace/overview/review-actions';
import { ReviewFacts } from '../../../workspace/overview/review-facts';
import type { TriageRequest } from '../../../workspace/overview/triage-entry';
import type { toTriageFacts } from './triage-variants';

/** An expanded variant. What is typed into the hypothesis is stored at every letter. */
@Component({
  selector: 'app-triage-sheet-mockup',
  imports: [DatePipe, NgIcon, ReviewActions, ReviewFacts],
  viewProviders: [provideIcons({ lucideLightbulb, lucideMessageSquare })],
  host: { class: '@container block' },
  template: `
    @let variant = entry().variant;
    <div class="flex flex-col gap-4 p-4 @3xl:flex-row">
      <div class="grid min-w-0 flex-1 grid-cols-1 content-start gap-x-6 gap-y-5 @2xl:grid-cols-2">
        <app-review-facts class="col-span-full" [entry]="entry()" />

        <section class="flex flex-col gap-2">
          <div class="flex items-baseline justify-between gap-2">
            <h3 class="flex shrink-0 items-center gap-1.5 text-section">
              <ng-icon name="lucideLightbulb" />Review Hypothesis
            </h3>
            <span class="truncate text-xs text-muted">Author: {{ variant.hypothesisAuthor }}</span>
          </div>
          <textarea
            #hypothesis
            rows="4"
            class="textarea w-full"
            aria-label="Review Hypothesis"
            placeholder="How might this variant explain the phenotype?"
            [value]="variant.hypothesis"
            (input)="hypothesisTyped.emit(hypothesis.value)"
          ></textarea>
        </section>

        <section class="flex min-w-0 flex-col gap-2">
          <h3 class="flex items-center gap-1.5 text-section">
            <ng-icon name="lucideMessageSquare" />Clinical Interpretation Notes
          </h3>
          @for (note of variant.comments; track note.id) {
            <article class="rounded-field bg-base-200 px-3 py-1.5 wrap-anywhere">
              <p class="flex justify-between gap-2 text-xs">
                <span class="font-semibold">{{ note.author }}</span>
                <time class="shrink-0 text-muted">{{
                  note.timestamp | date: 'MMM d, h:mm a' : undefined : 'en-US'
                }}</time>
              </p>
              <p>{{ note.text }}</p>
            </article>
          } @empty {
            <p class="text-muted">No reviewer entries logged for this variant.</p>
          }
          <form class="flex gap-2" (submit)="$event.preventDefault(); noteAdded.emit(note.value); note.value = ''">
            <input #note class="input min-w-0 flex-1" aria-label="New note" placeholder="Write a note..." />
            <button class="btn">Add Note</button>
          </form>
        </section>
      </div>

      @if (showActions()) {
        <app-review-actions [entry]="entry()" (asked)="asked.emit($event)" />
      }
    </div>
  `,
})
export class TriageSheet {
  /**
   * Takes its type from what toTriageFacts returns, because the template needs the full variant
   * beside the facts: the hypothesis, its author and the comments are read from there.
   */
  readonly entry = input.required<ReturnType<typeof toTriageFacts>>();
  /** A card has the tier buttons and the actions already. */
  readonly showActions = input(true);
  /**
   * Carries the whole text of the field, not the letter that was added, so the receiver can
   * replace what it holds.
   */
  readonly hypothesisTyped = output<string>();
  /**
   * Carries the text alone. The id, author and time that a TriageComment needs have to come from
   * the receiver.
   */
  readonly noteAdded = output<string>();
  /**
   * Passes on unchanged what the review actions ask for. With showActions off they are not
   * rendered, and this stays silent.
   */
  readonly asked = output<TriageRequest>();
}
