/*
 * Turns the state of a preset editor into the heading, the button words and the button behaviour
 * of one dialog. Whether the editor is editing decides nearly everything: the same two buttons
 * save and cancel in the form, but create and close in the list. Saving, cancelling and creating
 * go to the editor, while closing and Escape are left to the parent through outputs. The parent
 * also projects a template that describes a single preset.
 */
import { CdkTrapFocus } from '@angular/cdk/a11y';
import { NgTemplateOutlet, TitleCasePipe } from '@angular/common';
import { Component, computed, contentChild, Directive, inject, input, output, TemplateRef } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideColumns3, lucideListFilter, lucidePencil, lucideTrash2, lucideX } from '@ng-icons/lucide';
import { InlineError } from '../../frame/loading/inline-error';
import { LoadState } from '../../frame/loading/load-state';
import { ScreenState } from '../../frame/widgets/screen-state';
import type { PresetEditor, SavedPreset } from './preset-editor';

/** What the list tells of a preset: `<div *appPresetFacts="let preset of editor">`. */
@Directive({ selector: '[appPresetFacts][appPresetFactsOf]' })
export class PresetFacts<Preset extends SavedPreset> {
  /**
   * Bound by the `of editor` part of the microsyntax. It lets the template compiler infer `Preset`
   * from the editor.
   */
  readonly appPresetFactsOf = input.required<PresetEditor<Preset>>();
  readonly template = inject<TemplateRef<{ $implicit: Preset }>>(TemplateRef);

  /**
   * Read by the template type checker alone. It gives `let preset` the editor's preset type, where
   * it would otherwise be `any`.
   */
  static ngTemplateContextGuard<Preset extends SavedPreset>(
    _directive: PresetFacts<Preset>,
    _context: unknown,
  ): _context is { $implicit: Preset } {
    return true;
  }
}

/**
 * In `buttons` the secondary button comes first and the primary one second. `creates` names the
 * one that starts a new preset, which differs: the primary for filters, the secondary for views.
 */
const WORDS = {
  filter: { icon: 'lucideListFilter', buttons: ['Close', 'Save New Filter'], creates: 'primary' },
  view: { icon: 'lucideColumns3', buttons: ['Create New View', 'Done'], creates: 'secondary' },
} as const;

/** The overlay of the filter and the view presets: their list, or the projected form. */
@Component({
  selector: 'app-preset-dialog',
  imports: [CdkTrapFocus, InlineError, LoadState, NgIcon, NgTemplateOutlet, ScreenState, TitleCasePipe],
  viewProviders: [provideIcons({ lucideColumns3, lucideListFilter, lucidePencil, lucideTrash2, lucideX })],
  host: {
    class: 'fixed inset-0 z-999 flex items-center justify-center p-3',
    '(document:keydown.escape)': 'onEscape($event)',
  },
  templateUrl: './preset-dialog.component.html',
})
export class PresetDialog<Preset extends SavedPreset> {
  readonly editor = input.required<PresetEditor<Preset>>();
  readonly loaded = output<Preset>();
  readonly closed = output();
  /** Escape, when nothing inside the dialog took it. It never reaches what lies underneath. */
  readonly escaped = output();

  /**
   * Reading this throws when the parent projects no `appPresetFacts` template.
   */
  protected readonly facts = contentChild.required<PresetFacts<Preset>>(PresetFacts);
  protected readonly words = computed(() => WORDS[this.editor().kind]);
  protected readonly heading = computed(() => {
    const { isEditing, draft, kind } = this.editor();
    // A filter editor gives "Manage Filter Presets" for the list, "Save Filter Preset" for a new
    // draft and "Update Filter Preset" once the draft has `edited`.
    const task = !isEditing() ? 'Manage' : draft().edited ? 'Update' : 'Save';
    return `${task} ${kind === 'filter' ? 'Filter' : 'View'} Preset${isEditing() ? '' : 's'}`;
  });

  protected press(button: 'primary' | 'secondary'): void {
    const editor = this.editor();
    // In the form the primary button saves and the other goes back to the list. In the list,
    // whichever button does not create closes the dialog.
    if (editor.isEditing()) void (button === 'primary' ? editor.save.run() : editor.cancel());
    else if (button === this.words().creates) editor.create();
    else this.closed.emit();
  }

  protected onEscape(event: Event): void {
    if (event.defaultPrevented) return;
    event.preventDefault();
    event.stopPropagation();
    const { deleting } = this.editor();
    // The question before deleting lies on top, so Escape dismisses it first and leaves the dialog
    // open.
    if (deleting()) deleting.set(null);
    else this.escaped.emit();
  }
}
