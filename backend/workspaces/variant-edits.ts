// Changes of one variant of the notebook. Asking for what is already so changes nothing and leaves no history.
import { randomUUID } from 'node:crypto';
import type { VariantTier } from '#shared/enumerations';
import { plainKey } from '#shared/plain-key';
import type { WorkspaceHistoryEvent, WorkspaceVariant } from '#shared/workspace';
import { found, HttpError } from '../http/http-error.ts';
import { nowReads, replaced } from '../http/replaced.ts';
import type { WorkspaceEdit } from './workspace-edit.ts';

export interface VariantEdit extends WorkspaceEdit {
  variant: WorkspaceVariant;
  /** What users know the variant by. */
  title: string;
}

export type NewVariant = Pick<WorkspaceVariant, 'id' | 'variantRef' | 'variantSnapshot' | 'involvedRoles'>;

export interface Addition {
  variant: NewVariant;
  initialTier?: VariantTier;
  initialComment?: string;
}

export function variantEdit(edit: WorkspaceEdit, variantId: string): VariantEdit {
  const variant = found(
    edit.workspace.variants.find(({ id }) => id === variantId),
    'The variant',
  );
  if (variant.isRemoved) throw new HttpError(404, 'The variant has been removed from the notebook.');
  return narrowed(edit, variant);
}

/** Narrows an edit to one variant, whose name then leads every line of history. */
function narrowed(edit: WorkspaceEdit, variant: WorkspaceVariant): VariantEdit {
  const { gene, variantDisplay } = variant.variantSnapshot ?? {};
  const title = [gene?.symbol, variantDisplay ?? variant.variantRef.variantId].filter(Boolean).join(' ');
  return { ...edit, variant, title, log: (type, detail) => edit.log(type, detail ? `${title}: ${detail}` : title) };
}

export function isAbout({ title }: VariantEdit, { description = '' }: WorkspaceHistoryEvent): boolean {
  return description === title || description.startsWith(`${title}: `);
}

export function addVariants(edit: WorkspaceEdit, additions: readonly Addition[]): void {
  const { variants } = edit.workspace;
  // Hundreds come at once into a notebook of thousands: going through all of these for each would take longest.
  const ids = new Set(variants.map(({ id }) => id));
  const entriesOfRow = Map.groupBy(variants, rowOf);
  for (const { variant: added, initialTier: tier, initialComment: comment } of additions) {
    const entries = entriesOfRow.get(rowOf(added)) ?? [];
    const held = entries.find(({ isRemoved }) => !isRemoved);
    // A variant that was removed by a slip comes back with what was written about it.
    const former = entries.at(-1);
    const hasTier = tier !== undefined && tier !== 'TIER_NA';
    const variant: WorkspaceVariant = held ?? {
      ...added,
      currentTier: hasTier ? 'TIER_NA' : (former?.currentTier ?? 'TIER_NA'),
      comments: former?.comments ?? [],
      hypothesis: former?.hypothesis,
      reportComment: former?.reportComment,
      status: 'ACTIVE',
      variantOfInterest: false,
      isRemoved: false,
    };
    const onVariant = narrowed(edit, variant);
    if (!held) {
      if (ids.has(added.id)) throw new HttpError(409, 'Another variant already has this id.');
      variants.push(variant);
      ids.add(added.id);
      entriesOfRow.set(rowOf(added), [...entries, variant]);
      onVariant.log('VARIANT_ADDED', former ? 'again, with its former notes' : '');
    }

    // A second add of the same row must not lose the tier and comment that came with it.
    // Who adds a variant has not seen that a colleague has already given it a tier, which therefore stays.
    if (tier && variant.currentTier === 'TIER_NA') changeTier(onVariant, tier);
    if (comment?.trim()) addComment(onVariant, comment);
  }
}

function rowOf({ variantRef: { sourceId, variantId } }: NewVariant): string {
  return JSON.stringify([sourceId, plainKey(variantId)]);
}

export function removeVariant(edit: VariantEdit, hardDelete: boolean): void {
  const { workspace, variant, log } = edit;
  removeFromReport(edit);
  variant.isRemoved = true;
  variant.status = 'REMOVED';
  if (hardDelete) workspace.variants = workspace.variants.filter((other) => other !== variant);
  log('VARIANT_REMOVED', '');
}

export function changeTier(
  { variant, title, log }: VariantEdit,
  wanted: VariantTier,
  seen?: { newTier?: VariantTier },
  reason?: string,
): void {
  const { currentTier: before = 'TIER_NA' } = variant;
  const { newTier } = replaced({ newTier: before }, { newTier: wanted }, seen, () =>
    nowReads(`Tier of ${title}`, tierName(before)),
  );
  if (newTier === before) return;
  log('TIER_CHANGE', `${tierName(before)} → ${tierName(newTier)}${reason ? ` (${reason})` : ''}`);
  variant.currentTier = newTier;
}

function tierName(tier: VariantTier): string {
  return tier === 'TIER_NA' ? 'no tier' : tier.replace('TIER_', 'Tier ');
}

/** By `attempt` its sender finds it again, whose answer may get lost. */
export function addComment({ variant, actor, now, log }: VariantEdit, text: string, attempt?: string): void {
  const isFree = attempt && !variant.comments?.some(({ id }) => id === attempt);
  const author = { id: actor.userPublicId, displayName: actor.displayName };
  variant.comments = [
    ...(variant.comments ?? []),
    { id: isFree ? attempt : randomUUID(), author, createdAt: now, text },
  ];
  log('COMMENT_ADDED', text);
}

export function setInterest({ variant, log }: VariantEdit, ofInterest = !variant.variantOfInterest): void {
  if (variant.variantOfInterest === ofInterest) return;
  variant.variantOfInterest = ofInterest;
  log('VARIANT_INTEREST_CHANGED', ofInterest ? 'of interest' : 'no longer of interest');
}

interface Hypothesis {
  hypothesis?: { summary: string };
}

/** Without a summary it is removed. */
export function setHypothesis(edit: VariantEdit, wanted: string | undefined, seen?: Hypothesis): void {
  const { variant, title, actor, log } = edit;
  const before = variant.hypothesis?.summary;
  // Whose it is doesn't count: the same words clash with nothing.
  const { hypothesis } = replaced(
    asHypothesis(before),
    asHypothesis(wanted),
    seen && asHypothesis(seen.hypothesis?.summary),
    () => nowReads(`Hypothesis of ${title}`, before),
  );
  if (hypothesis?.summary === before) return;
  if (hypothesis) log('HYPOTHESIS_SET', hypothesis.summary);
  else log('HYPOTHESIS_REMOVED', before ?? '');
  variant.hypothesis = hypothesis && { ...hypothesis, actor };
}

function asHypothesis(summary: string | undefined): Hypothesis {
  return { hypothesis: summary === undefined ? undefined : { summary } };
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

export function setReportComment(
  { variant, title, log }: VariantEdit,
  wanted: string,
  seen?: { commentText?: string },
): void {
  const before = variant.reportComment?.text ?? '';
  const { commentText } = replaced({ commentText: before }, { commentText: wanted }, seen, () =>
    nowReads(`Report comment on ${title}`, before),
  );
  if (commentText === before) return;
  variant.reportComment = commentText ? { text: commentText } : undefined;
  log('REPORT_COMMENT_UPDATED', commentText);
}
