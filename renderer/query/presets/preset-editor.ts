/*
 * Holds the state behind a preset dialog: list or form, the draft, the loaded presets and the save
 * and delete actions. The caller supplies the requests and the form functions, so filters and
 * views share one flow. Creating, editing, cancelling and a finished save in the form all pass
 * through `switchTo`, which keeps form, failures and mode in step. It injects, so it must be
 * called in an injection context.
 */
import { computed, DestroyRef, inject, linkedSignal, type Signal, signal, untracked } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { action } from '../../frame/loading/action';
import { reloadAfresh } from '../../frame/loading/reload-afresh';
import { presetList } from './preset-list';
import { PresetSaving, savingFailed } from './preset-saving';

export interface SavedPreset {
  id?: string;
  name: string;
  fullName: string;
}

interface EditedPresets<Preset, Draft> {
  kind: 'filter' | 'view';
  /** How the dialog was opened. */
  mode: () => 'browse' | 'save';
  editPreset: () => Preset | null | undefined;

  read: () => Observable<Preset[]>;
  /**
   * `seen` is the stored preset that the user knows of, or null if they know of none.
   */
  store: (preset: Preset & { seen: object | null }) => Observable<unknown>;
  remove: (id: string) => Observable<unknown>;
  saved: (name: string) => void;
  deleted: () => void;

  newDraft: () => Draft;
  draftOf: (preset: Preset) => Draft;
  /** Nothing while the form is invalid. */
  presetOf: (draft: Draft) => Preset | undefined;
  /** Fills the form, or empties it. */
  reset: (draft?: Draft) => void;
  /** Takes over what is still being typed. False where that can't be read. */
  finishTyping?: () => boolean | undefined;
}

/** For `<app-preset-dialog>`: the list of one kind of presets and the preset in the form. Make it as a member. */
export function presetEditor<Preset extends SavedPreset, Draft extends { edited?: Preset }>(
  of: EditedPresets<Preset, Draft>,
) {
  const owner = inject(DestroyRef);
  const saving = new PresetSaving(of.store);
  // Follows the inputs, yet `switchTo` can override it until one of them changes.
  const isEditing = linkedSignal(() => of.mode() === 'save' || Boolean(of.editPreset()));
  // `newDraft` runs untracked, so later changes to signals that it reads don't wipe what the user
  // has typed.
  const draft = linkedSignal(() => {
    const preset = of.editPreset();
    return preset ? of.draftOf(preset) : untracked(of.newDraft);
  });
  const record = computed(() => of.presetOf(draft()));
  const presets = presetList(of.read, () => !isEditing(), `Error loading ${of.kind}s:`);
  const deleting = signal<Preset | null>(null);

  const save = action(
    async () => {
      // Must come before `record` is read, since it may still change the draft.
      if (of.finishTyping?.() === false) return;
      const preset = record();
      if (!preset) return;
      await saving.save(preset, draft().edited);
      // The dialog may have been closed during the request. Its callbacks are then left alone.
      if (owner.destroyed) return;
      of.saved(preset.name);
      // Showing the list again fetches it by itself. A list already in view needs the explicit
      // reload.
      if (isEditing()) switchTo(undefined);
      else reloadAfresh(presets);
    },
    savingFailed(`Error saving ${of.kind}:`),
  );
  const remove = action(async ({ id }: Preset) => {
    if (!id) return;
    // The question closes after a failure too, and the error still reaches the action.
    await firstValueFrom(of.remove(id)).finally(() => deleting.set(null));
    if (owner.destroyed) return;
    reloadAfresh(presets);
    of.deleted();
  }, `Error deleting ${of.kind}:`);

  // Undefined leads to the list, a draft to the form. Forgetting the refusals keeps an answer
  // about one preset from permitting a replacement later.
  function switchTo(next: Draft | undefined): void {
    save.clearFailure();
    remove.clearFailure();
    saving.forget();
    of.reset(next);
    isEditing.set(next !== undefined);
  }

  return {
    kind: of.kind,
    isEditing: isEditing.asReadonly(),
    draft,
    record,
    presets,
    /** The preset whose deletion awaits confirmation. */
    deleting,
    save,
    remove,
    create: () => switchTo(of.newDraft()),
    edit: (preset: Preset) => switchTo(of.draftOf(preset)),
    /** Back to the list. */
    cancel: () => switchTo(undefined),
    change: (change: Partial<Draft>) => draft.update((current) => ({ ...current, ...change })),
  };
}

/**
 * `draft` becomes read-only and `change` is dropped, because both accept the concrete draft type.
 * With them, an editor with a richer draft would not be assignable here.
 */
export type PresetEditor<Preset extends SavedPreset> = Omit<
  ReturnType<typeof presetEditor<Preset, { edited?: Preset }>>,
  'change' | 'draft'
> & { draft: Signal<{ edited?: Preset }> };
