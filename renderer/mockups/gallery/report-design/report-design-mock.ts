/*
 * Lets a demonstration report be edited, exported and viewed as cards, a table or text, with
 * everything kept in memory. The `workspace` signal is the one source: the tier groups, the text,
 * the status colour and the read-only state are computed from it, and edits reach it through
 * `change`. Comments are first written in a `TextDraft`, which stores them in the workspace
 * through the function it was given.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCopy, lucideDownload, lucideFileSpreadsheet, lucideFileText, lucideLock } from '@ng-icons/lucide';
import { CopyService } from '../../../frame/browser/copy-service';
import type { UnsentText } from '../../../frame/loading/unsent-texts';
import { Section } from '../../../frame/widgets/section';
import { EditableText } from '../../../workspace/report/editable-text';
import { shortPercent } from '../../../workspace/report/fraction-percent';
import { PhenotypeCard } from '../../../workspace/report/phenotype-card';
import { ReportRow } from '../../../workspace/report/report-row';
import { STATUS_COLORS, VIEW_STATUSES, type ViewStatus } from '../../../workspace/report/report-status';
import { TextDraft } from '../../../workspace/report/text-draft';
import { tierColor } from '../../../workspace/report/tier-groups';
import { typeColor } from '../../../workspace/report/type-color';
import { BriefNotice, briefNotices } from '../../parts/brief-notice';
import { createMockWorkspace, type MockWorkspace, textModeContent, tierGroups, toPosition } from './report-text';

/** How a workspace's report could be reviewed. */
@Component({
  selector: 'app-report-design-mock',
  imports: [BriefNotice, EditableText, NgIcon, PhenotypeCard, ReportRow, Section],
  viewProviders: [provideIcons({ lucideCopy, lucideDownload, lucideFileSpreadsheet, lucideFileText, lucideLock })],
  host: { class: 'block' },
  templateUrl: './report-design-mock.component.html',
})
export class ReportDesignMockComponent {
  private readonly copyService = inject(CopyService);

  protected readonly statuses = VIEW_STATUSES;
  protected readonly viewModes = [
    { mode: 'CARDS', label: 'Cards' },
    { mode: 'TABLE', label: 'Table' },
    { mode: 'TEXT', label: 'Text' },
  ] as const;

  /**
   * Must stand above `draftVariants`, which reads the variants while the fields are being
   * initialised, in their written order.
   */
  protected readonly workspace = signal(createMockWorkspace());
  protected readonly viewMode = signal<'CARDS' | 'TABLE' | 'TEXT'>('CARDS');
  protected readonly notices = briefNotices('any notice');

  protected readonly isReadOnly = computed(() => ['FINAL', 'ARCHIVE'].includes(this.workspace().status));
  protected readonly tierGroups = computed(() => tierGroups(this.workspace()));
  /**
   * Built from the groups and not from the workspace, so a variant that no group holds is missing
   * from the text as well.
   */
  protected readonly textModeContent = computed(() => textModeContent(this.tierGroups()));
  protected readonly statusColorClass = computed(() => STATUS_COLORS[this.workspace().status]);

  protected readonly draftGlobal = this.draft((globalComment) => {
    this.change({ globalComment });
    this.notices.show('Global summary saved');
  });
  /** By variant. They outlast a change of view. */
  protected readonly draftVariants = new Map(
    this.workspace().variants.map(({ id }) => [id, this.draft((comment) => this.comment(id, comment))]),
  );

  protected updateStatus(status: ViewStatus | undefined): void {
    if (!status) return;
    this.change({ status });
    // `isReadOnly` is computed afresh when read after the change, so it already reflects the new
    // status. On FINAL or ARCHIVE, the global draft and those of the variants are closed; going
    // back to another status does not reopen them here.
    if (this.isReadOnly()) for (const draft of [this.draftGlobal, ...this.draftVariants.values()]) draft.close();
    this.notices.show(`Workspace status changed to ${status}`);
  }

  protected removeVariant(id: string): void {
    this.change({ variants: this.workspace().variants.filter((variant) => variant.id !== id) });
    this.notices.show('Variant removed from report');
  }

  protected exportJson(): void {
    // Writes the whole workspace, including variants that the tier groups leave out.
    console.log(JSON.stringify(this.workspace(), null, 2));
    this.notices.show('JSON Payload exported to Console');
  }

  protected async copyText(): Promise<void> {
    const copied = await this.copyService.copyToClipboard(this.textModeContent());
    // A copy that did not succeed shows no notice here.
    if (copied) this.notices.show('Text content copied to clipboard');
  }

  /**
   * Each call makes its own `written` signal, so one draft's unsent text can't appear in another.
   */
  private draft(store: (text: string) => void): TextDraft {
    const written = signal<UnsentText | null>(null);
    return new TextDraft(written, (text) => {
      store(text);
      // Cleared only after `store` has returned, so the text is still held if storing throws.
      written.set(null);
    });
  }

  /**
   * Copies only the variant with this id and keeps the others as they are. An id no longer in the
   * list changes no comment.
   */
  private comment(id: string, comment: string): void {
    this.change({
      variants: this.workspace().variants.map((variant) => (variant.id === id ? { ...variant, comment } : variant)),
    });
  }

  private change(changes: Partial<MockWorkspace>): void {
    // The merge is shallow: fields not named are kept, but a given `variants` replaces the whole
    // list. The new object is what makes the computed values update.
    this.workspace.update((workspace) => ({ ...workspace, ...changes }));
  }

  protected readonly shortPercent = shortPercent;
  protected readonly tierColor = tierColor;
  protected readonly typeColor = typeColor;
  protected readonly toPosition = toPosition;
}
