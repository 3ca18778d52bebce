import { Injectable } from '@angular/core';
import type { Workspace } from '#shared/workspace';
import { TabDrafts } from '../editors/tab-drafts';

/** The texts of reports that are being edited. They outlast their tab: a workspace is also archived from outside it. */
@Injectable({ providedIn: 'root' })
export class ReportDrafts {
  private readonly byWorkspace = new Map<string, TabDrafts>();

  of(workspaceId: string): TabDrafts {
    const drafts = this.byWorkspace.get(workspaceId) ?? new TabDrafts();
    this.byWorkspace.set(workspaceId, drafts);
    return drafts;
  }

  /** Why the report cannot be locked now: that would keep the stored texts for good, and lose their corrections. */
  lockRefusal({ id, report, variants = [] }: Workspace): string | undefined {
    const drafts = this.of(id);
    const reported = variants.filter((one) => report?.variants?.some(({ variantId }) => variantId === one.id));
    const unsaved = [
      { name: 'the summary', draft: drafts.of('summary')(), stored: report?.reportText },
      ...reported.map(({ id, variantSnapshot, reportComment }) => ({
        name: `the comment on ${variantSnapshot?.gene?.symbol ?? variantSnapshot?.variantDisplay ?? 'a variant'}`,
        draft: drafts.of('comment', id)(),
        stored: reportComment?.text,
      })),
    ].flatMap(({ name, draft, stored }) => (draft === null || draft === (stored ?? '') ? [] : name));
    if (unsaved.length === 0) return undefined;
    return `Save or cancel the unsaved changes in the report first: ${unsaved.join(', ')}.`;
  }
}
