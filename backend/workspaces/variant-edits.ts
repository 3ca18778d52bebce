// Changes of one variant of the notebook. Asking for what is already so changes nothing and leaves no history.
import { randomUUID } from 'node:crypto';
import type { VariantTier } from '#shared/enumerations';
import type { WorkspaceVariant } from '#shared/workspace';
import { found, HttpError } from '../http/http-error.ts';
import type { WorkspaceEdit } from './workspace-edit.ts';

export interface VariantEdit extends WorkspaceEdit {
  variant: WorkspaceVariant;
}

export type NewVariant = Pick<WorkspaceVariant, 'id' | 'variantRef' | 'variantSnapshot' | 'involvedRoles'>;

/** Narrows an edit to one variant, whose name then leads every line of history. */
export function variantEdit(edit: WorkspaceEdit, variantId: string): VariantEdit {
  const held = edit.workspace.variants.find(({ id, isRemoved }) => id === variantId && !isRemoved);
  const variant = found(held, 'The variant');
  const { gene, variantDisplay } = variant.variantSnapshot ?? {};
  const title = [gene?.symbol, variantDisplay ?? variant.variantRef.variantId].filter(Boolean).join(' ');
  return { ...edit, variant, log: (type, detail) => edit.log(type, detail ? `${title}: ${detail}` : title) };
}

export function addVariant(edit: WorkspaceEdit, added: NewVariant, tier?: VariantTier, comment?: string): void {
  const { variants } = edit.workspace;
  const { sourceId, variantId: key } = added.variantRef;
  const held = variants.find(
    ({ variantRef, isRemoved }) => !isRemoved && variantRef.sourceId === sourceId && variantRef.variantId === key,
  );
  if (!held) {
    if (variants.some(({ id }) => id === added.id)) throw new HttpError(409, 'Another variant already has this id.');
    variants.push({
      ...added,
      currentTier: 'TIER_NA',
      comments: [],
      status: 'ACTIVE',
      variantOfInterest: false,
      isRemoved: false,
    });
  }

  // A second add of the same row must not lose the tier and comment that came with it.
  const onVariant = variantEdit(edit, (held ?? added).id);
  if (!held) onVariant.log('VARIANT_ADDED', '');
  if (tier) changeTier(onVariant, tier);
  if (comment?.trim()) addComment(onVariant, comment);
}

export function removeVariant(edit: VariantEdit, hardDelete: boolean): void {
  const { workspace, variant, log } = edit;
  removeFromReport(edit);
  variant.isRemoved = true;
  variant.status = 'REMOVED';
  if (hardDelete) workspace.variants = workspace.variants.filter((other) => other !== variant);
  log('VARIANT_REMOVED', '');
}

export function changeTier({ variant, log }: VariantEdit, tier: VariantTier, reason?: string): void {
  if (variant.currentTier === tier) return;
  log('TIER_CHANGE', `${tierName(variant.currentTier)} → ${tierName(tier)}${reason ? ` (${reason})` : ''}`);
  variant.currentTier = tier;
}

function tierName(tier: VariantTier = 'TIER_NA'): string {
  return tier === 'TIER_NA' ? 'no tier' : tier.replace('TIER_', 'Tier ');
}

export function addComment({ variant, actor, now, log }: VariantEdit, text: string): void {
  const author = { id: actor.userPublicId, displayName: actor.displayName };
  variant.comments = [...(variant.comments ?? []), { id: randomUUID(), author, createdAt: now, text }];
  log('COMMENT_ADDED', text);
}

export function setInterest({ variant, log }: VariantEdit, ofInterest = !variant.variantOfInterest): void {
  if (variant.variantOfInterest === ofInterest) return;
  variant.variantOfInterest = ofInterest;
  log('VARIANT_INTEREST_CHANGED', ofInterest ? 'of interest' : 'no longer of interest');
}

export function setHypothesis({ variant, actor, log }: VariantEdit, summary: string): void {
  variant.hypothesis = { summary, actor };
  log('HYPOTHESIS_SET', summary);
}

export function removeHypothesis({ variant, log }: VariantEdit): void {
  if (variant.hypothesis) log('HYPOTHESIS_REMOVED', variant.hypothesis.summary);
  variant.hypothesis = undefined;
}

export function addToReport({ workspace: { report }, variant, log }: VariantEdit): void {
  if (report.variants.some(({ variantId }) => variantId === variant.id)) return;
  report.variants.push({ variantId: variant.id });
  log('REPORT_VARIANT_ADDED', '');
}

export function removeFromReport({ workspace: { report }, variant, log }: VariantEdit): void {
  const others = report.variants.filter(({ variantId }) => variantId !== variant.id);
  if (others.length < report.variants.length) log('REPORT_VARIANT_REMOVED', '');
  report.variants = others;
}

export function setReportComment({ variant, log }: VariantEdit, text: string): void {
  if ((variant.reportComment?.text ?? '') === text) return;
  variant.reportComment = text ? { text } : undefined;
  log('REPORT_COMMENT_UPDATED', text);
}
