import { inject, Injectable, signal } from '@angular/core';
import type { ConversionResult } from '#shared/genome-records';
import { inTurn } from '#shared/in-turn';
import { otherReadingsNote } from '#shared/other-readings';
import { variantParts, variantText } from '#shared/variant-text';
import { MirevoApiService } from '../../frame/api/mirevo-api-service';
import type { MutationEffectEngine, RegionType } from '../mutation-effect-engine';
import { parseMutations } from '../transcript-input';
import { ColumnAxis } from '../viewer/column-axis';
import { type AppliedMutation, positionOf, strangeAllele } from '../viewer/open-transcript';
import { placedInExon } from '../viewer/placed-in-exon';
import { TranscriptView } from '../viewer/transcript-view';
import { changeBase, deleteBases, insertBases } from './base-edits';
import type { BoundaryChange } from './splice-site-boundary-editor';

const ERROR_MS = 5000;

/** What the popups and the panel ask of the shown transcript. */
@Injectable()
export class TranscriptEditing {
  private readonly view = inject(TranscriptView);
  private readonly axis = inject(ColumnAxis);
  private readonly api = inject(MirevoApiService);
  private readonly inOrder = inTurn();

  /** Typed variants that are still being read. */
  readonly onTheirWay = signal<readonly string[]>([]);
  /** Why the last typed variant was refused. */
  readonly variantError = signal('');
  private errorTimer: ReturnType<typeof setTimeout> | undefined;

  /** Variants take effect in the order in which they were typed, and only in the transcript that was shown then. */
  async applyVariantString(text: string): Promise<void> {
    const original = text.trim();
    if (!original) return;
    const transcript = this.view.inputData();
    const reading = this.normalize(original);
    this.onTheirWay.update((texts) => [...texts, original]);
    await this.inOrder(async () => {
      const { fault = '', ...read } = await reading;
      this.onTheirWay.update(([, ...others]) => others);
      if (this.view.inputData() === transcript) this.apply({ original, ...read }, fault);
    });
  }

  changeBase(column: number, base: string): void {
    this.edit((engine, forward) => changeBase(engine, column, base, forward));
  }

  deleteBases(column: number, count: number): void {
    this.edit((engine, forward) => deleteBases(engine, column, count, forward));
  }

  insertBases(column: number, bases: string): void {
    this.edit((engine, forward) => insertBases(engine, column, bases, forward));
  }

  setRegionType({ arrayIndex, newType }: { arrayIndex: number; newType: RegionType }): void {
    this.view.edit((engine) => engine.setStructureTypeByIndex(arrayIndex, newType));
  }

  splitRegion({ arrayIndex }: { arrayIndex: number }): void {
    this.view.edit((engine) => engine.splitRegionAtIndex(arrayIndex));
  }

  removeRegion({ arrayIndex }: { arrayIndex: number }): void {
    this.view.edit((engine) => engine.removeSplitRegion(arrayIndex));
  }

  moveBoundary({ arrayIndex, field, value }: BoundaryChange): void {
    this.view.edit((engine) => {
      if (field === 'genStart') engine.moveRegionBoundary(arrayIndex, 'start', value);
      else if (field === 'genEnd') engine.moveRegionBoundary(arrayIndex, 'end', value);
      else engine.moveRegionBoundaryByTranscriptPos(arrayIndex, field, value);
    });
  }

  selectVariant(variant: AppliedMutation): void {
    const position = positionOf(variant);
    if (position !== undefined) this.axis.centerOnGenomicPosition(position);
  }

  /** Itself, not its place: a second click can come before the list has closed up. */
  removeVariant(variant: AppliedMutation): void {
    this.view.reopen(this.view.appliedMutations().filter((one) => one !== variant));
  }

  /** A region begins at a position of the edited sequence. */
  showRegion(start: number): void {
    const column = this.view.engine().columnOfVariantPos(start);
    if (column !== undefined) this.axis.readColumn(this.view.shownAt(column));
  }

  private edit(change: (engine: MutationEffectEngine, forward: boolean) => AppliedMutation | undefined): void {
    const variant = this.view.edit((engine) => change(engine, this.view.viewStrand()));
    if (variant) this.view.appliedMutations.update((variants) => [...variants, variant]);
  }

  private apply(typed: AppliedMutation, fault: string): void {
    const engine = this.view.engine();
    const message = strangeAllele(typed.normalized) ?? engine.checkGenomicVariant(typed.normalized).message ?? '';
    clearTimeout(this.errorTimer);
    this.variantError.set(message && fault ? `${message}. ${fault}` : message);
    if (!message) {
      const bare = withoutAnchor(typed.normalized);
      // Behind the last base of the window there is nothing to insert before.
      const variant = engine.checkGenomicVariant(bare).success ? { ...typed, normalized: bare } : typed;
      const placed = placedInExon(this.view.reference(), variant.normalized);
      this.view.edit(() => engine.applyGenomicVariant(placed));
      this.view.appliedMutations.update((variants) => [...variants, { ...variant, placed }]);
      const position = positionOf(variant);
      if (position !== undefined) this.axis.centerOnGenomicPosition(position);
    } else {
      this.errorTimer = setTimeout(() => this.variantError.set(''), ERROR_MS);
    }
  }

  /** A text that the service can't read goes to the engine as it is. If that refuses it too, the fault says more. */
  private async normalize(text: string): Promise<{ normalized: string; note?: string; fault?: string }> {
    try {
      const [answer] = await this.api.parseVariantRepresentation({ id: text, genome: 'hg38', ignoreErrors: true });
      const { chr, pos, ref, alt } = (!answer?.error && answer?.variants?.[0]) || {};
      return chr && pos !== undefined && ref !== undefined && alt !== undefined
        ? { normalized: variantText({ chr, pos, ref, alt }), note: noteOf(answer) }
        : { normalized: text, fault: answer?.error ?? answer?.note };
    } catch (error) {
      console.warn('Failed to normalize variant via API, trying direct application:', error);
      return { normalized: text };
    }
  }
}

function noteOf(answer: ConversionResult = {}): string | undefined {
  return [otherReadingsNote(answer), answer.note].filter(Boolean).join(' ') || undefined;
}

/** The base that an insertion or a deletion is only hung on would undo an earlier change of that base. */
function withoutAnchor(text: string): string {
  const [change, ...others] = parseMutations(text);
  if (!change || others.length > 0 || change.type === 'sub' || change.ref === change.alt) return text;
  return variantText({ ...change, chr: variantParts(text)?.chr });
}
