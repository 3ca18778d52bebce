import { inject, Injectable } from '@angular/core';
import type { Workspace } from '#shared/workspace';
import { isUnsent, type TextSignal, UnsentTexts } from '../../frame/loading/unsent-texts';

/** "comment" is the report's on a variant, "note" the next one of the overview's thread. */
type DraftKind = 'summary' | 'comment' | 'hypothesis' | 'note';

/** What is being written into notebooks. It outlasts its tab: a notebook is also archived from outside it. */
@Injectable({ providedIn: 'root' })
export class NotebookDrafts {
  private readonly texts = inject(UnsentTexts);

  of(workspaceId: string, kind: DraftKind, variantId = ''): TextSignal {
    return this.texts.of('notebook', workspaceId, kind, variantId);
  }

  /** Why the notebook cannot be locked now: that would keep the stored texts for good, and lose what is being written. */
  lockRefusal({ id: workspaceId, variants = [] }: Workspace): string | undefined {
    const kinds: DraftKind[] = ['comment', 'hypothesis', 'note'];
    const places = variants.flatMap(({ id, variantSnapshot }) => {
      const name = variantSnapshot?.gene?.symbol ?? variantSnapshot?.variantDisplay ?? 'a variant';
      return kinds.map((kind) => ({ name: `the ${kind} on ${name}`, draft: this.of(workspaceId, kind, id) }));
    });
    const unsaved = [{ name: 'the summary', draft: this.of(workspaceId, 'summary') }, ...places]
      .filter(({ draft }) => isUnsent(draft()) && !draft()?.isSending)
      .map(({ name }) => name);
    if (unsaved.length === 0) return undefined;
    return `Save or cancel the unsaved changes in the notebook first: ${unsaved.join(', ')}.`;
  }
}
