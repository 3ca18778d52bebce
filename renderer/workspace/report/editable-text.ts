/*
 * Switches between a report text and its editor, depending on whether the draft holds something
 * written. Opening the editor fills the draft, typing updates it through write, and saving and
 * closing are left to the draft itself. The component therefore has no output: the saved text
 * comes back through the text input. While the editor is open, print still shows the stored text
 * and not the draft.
 */
import { afterNextRender, Component, type ElementRef, inject, Injector, input, viewChild } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucidePencil } from '@ng-icons/lucide';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { write } from '../../frame/loading/unsent-texts';
import { TheirText } from './their-text';
import type { TextDraft } from './text-draft';

/** A text of the report and its editor. The draft is the host's, so it survives a change of view. */
@Component({
  selector: 'app-editable-text',
  imports: [NgIcon, TheirText],
  viewProviders: [provideIcons({ lucidePencil })],
  hostDirectives: [KeepFocus],
  host: { class: 'group/text block' },
  template: `
    @let editor = draft();
    @if (editor.written(); as written) {
      <!-- An open draft outlasts the locking of the report, so that its text can still be copied. -->
      @let isFrozen = written.isSending || isReadOnly();
      <p class="wrap-anywhere whitespace-pre-wrap not-print:hidden" [textContent]="text()"></p>
      <textarea
        #box
        class="textarea w-full print:hidden"
        [rows]="rows()"
        [placeholder]="placeholder()"
        [attr.aria-label]="placeholder()"
        [readOnly]="isFrozen"
        [value]="written.text"
        (input)="write(editor.written, box.value)"
      ></textarea>
      <app-their-text class="mt-2 print:hidden" [text]="written.theirs" />
      <div class="mt-2 flex justify-end gap-2">
        <button type="button" class="btn btn-ghost btn-sm" [disabled]="written.isSending" (click)="editor.close()">
          Cancel
        </button>
        <button type="button" class="btn btn-primary btn-sm" [disabled]="isFrozen" (click)="editor.save()">
          {{ saveLabel() }}
        </button>
      </div>
    } @else {
      <div class="flex min-h-6 items-start gap-2">
        @if (text()) {
          <p class="min-w-0 flex-1 wrap-anywhere whitespace-pre-wrap" [textContent]="text()"></p>
        } @else {
          <div class="min-w-0 flex-1">
            <p class="text-faint italic">{{ emptyText() }}</p>
            @if (noted() && !isReadOnly()) {
              <p class="mt-1 line-clamp-4 text-xs wrap-anywhere text-muted print:hidden">
                In the notebook: {{ noted() }}
              </p>
              <button type="button" class="link text-xs link-primary" (click)="edit(noted())">Use this text</button>
            }
          </div>
        }
        @if (!isReadOnly()) {
          <button
            type="button"
            class="icon-button group-hover/text:opacity-100! focus-visible:opacity-100!"
            [class]="text() ? 'pointer-fine:opacity-0' : ''"
            [title]="editTitle()"
            (click)="edit(text())"
          >
            <ng-icon name="lucidePencil" />
          </button>
        }
      </div>
    }
  `,
})
export class EditableText {
  /**
   * The stored text. It is not changed here, and an empty one makes the template show emptyText
   * and, if there is one, the noted text.
   */
  readonly text = input.required<string>();
  /** What was written on it elsewhere, to begin with while the text is empty. */
  readonly noted = input('');
  /**
   * Its written signal is the only sign that the editor is open, so a draft that was begun
   * elsewhere opens it on the first render.
   */
  readonly draft = input.required<TextDraft>();
  /**
   * Hides the ways into the editor and freezes one that is already open. Cancel stays usable
   * unless a save is being sent.
   */
  readonly isReadOnly = input(false);
  readonly rows = input(3);
  readonly emptyText = input.required<string>();
  readonly placeholder = input.required<string>();
  readonly editTitle = input.required<string>();
  readonly saveLabel = input('Save');

  /**
   * Undefined while the text is only shown, because the textarea exists just in the editing
   * branch.
   */
  private readonly box = viewChild<ElementRef<HTMLTextAreaElement>>('box');
  /**
   * Kept for edit, which runs from a click and so outside any injection context.
   */
  private readonly injector = inject(Injector);

  /**
   * Handed on so that the template can call the imported function.
   */
  protected readonly write = write;

  /**
   * Starts from either the stored text or the noted one, depending on the button pressed.
   */
  protected edit(text: string): void {
    // What goes into seen is the stored text, whatever the editor starts with. Taking over a noted
    // text while the report has none gives that text as the draft and the empty stored text as
    // seen.
    this.draft().written.set({ text, seen: this.text() });
    // The textarea is created by the render that follows the change of the draft, so focusing it
    // right away would find no element.
    afterNextRender(() => this.box()?.nativeElement.focus(), { injector: this.injector });
  }
}
