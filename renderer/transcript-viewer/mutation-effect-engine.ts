/*
 * Keeps a reference stretch and an edited copy of it as two letter arrays of equal length, so that
 * one column index names the same place in both. An edit that adds or removes bases goes through
 * #placeEdits, which recounts positions and then reads the region bounds from them; the regions
 * need the fresh positions, so that order matters. The borders of edited regions are stored as
 * columns, while their `start` and `end` are derived from these. Changes to the regions themselves
 * end in #placeRegions too. Queries and buildViewModel read the derived state, and an edit that
 * cannot be made is answered with a message.
 */
import { chromosomeKey } from '#shared/chromosome-key';
import { variantParts } from '#shared/variant-text';
import { geneticCodeOf } from '#shared/genetic-code';
import { demonstrationTranscript } from './demonstration-transcript.ts';
import type { SequenceMutation, TranscriptMutationInput } from './transcript-mutations.ts';
import {
  isTranscribed,
  regionIndexAt,
  type RegionPlace,
  regionPlaces,
  type RegionType,
  relabelled,
  type StructureRegion,
  type StructureSegment,
  structureSegments,
} from './transcript-regions.ts';
import {
  type AlignedColumn,
  type AlignedSequence,
  type SequenceVersion,
  transcriptViewModel,
  type TranscriptViewModel,
} from './transcript-view-model.ts';

export { complementBase } from '#shared/genetic-code';
export type { SequenceMutation, TranscriptMutationInput } from './transcript-mutations.ts';
export type { RegionDefinition, RegionType, StructureRegion, StructureSegment } from './transcript-regions.ts';
export type {
  AlignedColumn,
  AminoAcidSegment,
  BaseCell,
  RegionItem,
  SequenceVersion,
  TranscriptViewModel,
  VersionTexts,
  ViewStats,
  ViewTrack,
} from './transcript-view-model.ts';

interface Refusal {
  success: false;
  message: string;
}

/**
 * Declaring `message` on both sides lets a caller read it without testing `success` first.
 */
export type EditResult = { success: true; message?: undefined } | Refusal;

/** Both count from 1. */
export interface TranscriptPosition {
  transcriptIndex: number;
  /** Only in a coding exon. */
  cdsIndex?: number;
  inCDS: boolean;
}

/**
 * The transcript fields are absent where getTranscriptInfo has no answer, as in a region that is
 * not transcribed.
 */
export interface RegionDetails extends Partial<TranscriptPosition> {
  type: RegionType;
  /** Its number among the regions of its type, in transcript order. */
  rank: number;
  label: string;
  /**
   * Both distances follow genomic order on either strand. In a region from 100 up to but not
   * including 110, position 103 has 3 bases to its left and 6 to its right.
   */
  distLeft: number;
  distRight: number;
}

const DONE: EditResult = { success: true };
const refusal = (message: string): Refusal => ({ success: false, message });

/**
 * A window around a transcript in two versions, the reference and an edited copy, aligned column by column. Columns run
 * in genomic order on either strand. Inserted bases have columns of their own, and deleted bases keep theirs.
 */
export class MutationEffectEngine {
  readonly chr: string;
  readonly offset: number;
  readonly geneStrand: boolean;
  /** One letter per column, "-" for a gap. */
  wildSeq: string[];
  mutSeq: string[];
  /** Genomic positions, none for a gap. */
  wildPosCache: (number | undefined)[] = [];
  /** The edited copy's own positions, counted from the same offset. */
  mutPosCache: (number | undefined)[] = [];
  readonly wildStructure: readonly StructureRegion[];
  /**
   * `start` and `end` are written anew by #placeRegions, so a bound set here without moving its
   * border would be lost at the next edit.
   */
  mutStructure: readonly StructureRegion[];
  idCounter = 0;

  /** The column where each edited region begins, and where the last one ends: a region holds what its columns hold. */
  #borders: number[];
  /**
   * Indexed by position minus `offset`, the reverse of `wildPosCache`.
   */
  #wildColumns = new Int32Array();
  #mutColumns = new Int32Array();
  /**
   * Runs parallel to `wildStructure`: one index finds a region and its place.
   */
  readonly #wildPlaces: readonly RegionPlace[];
  #mutPlaces: readonly RegionPlace[];
  #lastColumns: readonly AlignedColumn[] = [];

  constructor(input?: TranscriptMutationInput | null) {
    const { chr, offset, geneStrand, rawWildSeq, structureDef, mutations } = input ?? demonstrationTranscript();
    [this.chr, this.offset, this.geneStrand] = [chr, offset, geneStrand];
    this.wildSeq = rawWildSeq.split('');
    this.mutSeq = this.wildSeq.slice();

    let start = offset;
    this.wildStructure = structureDef
      .toSorted((one, other) => one.start - other.start)
      .map((definition) => {
        const id = this.#newId();
        // A definition's own start serves for sorting and for its length, not as a position.
        // Regions are laid end to end from `offset`: with offset 1000, definitions 0 to 30 and 50
        // to 70 become 1000 to 1030 and 1030 to 1050.
        const end = start + definition.end - definition.start;
        const region = { type: definition.type, start, end, label: definition.label, id, originalId: id };
        start = end;
        return region;
      });
    this.mutStructure = this.wildStructure.map((region) => ({ ...region }));
    this.#wildPlaces = this.#placesOf(this.wildStructure);
    this.#mutPlaces = this.#wildPlaces;
    // When the regions reach the end of the window, an infinite border keeps bases appended behind
    // the last column in the last region. A finite one leaves the tail of the window outside the
    // regions.
    const end = start - offset < rawWildSeq.length ? start - offset : Infinity;
    this.#borders = [...this.wildStructure.map((region) => region.start - offset), end];

    // Needed without mutations as well, because the lookups by column and by position read what
    // this fills.
    this.#countPositions();
    if (mutations.length > 0) this.#applyAll(mutations);
  }

  getGenomicPosAtCol(column: number): number | undefined {
    return this.wildPosCache[column];
  }

  getVariantPosAtCol(column: number): number | undefined {
    return this.mutPosCache[column];
  }

  /**
   * A position before or behind the window gives undefined.
   */
  columnOfGenomicPos(position: number): number | undefined {
    return this.#wildColumns[position - this.offset];
  }

  columnOfVariantPos(position: number): number | undefined {
    return this.#mutColumns[position - this.offset];
  }

  /** "chr-pos-ref-alt" on the plus strand. Either allele may be empty. */
  applyGenomicVariant(text: string): EditResult {
    const place = this.#placeOf(text);
    if ('message' in place) return place;
    // The variant was checked against the reference, not the edited copy, so it overwrites earlier
    // edits in its columns.
    this.#replace(place.column, place.end, place.alt);
    this.#placeEdits();
    return DONE;
  }

  /** What applying it would answer. */
  checkGenomicVariant(text: string): EditResult {
    const place = this.#placeOf(text);
    return 'message' in place ? place : DONE;
  }

  mutate(column: number, base: string): void {
    const current = this.mutSeq[column];
    if (current === undefined) return;
    this.mutSeq[column] = base;
    // One letter in place of another moves no position. Only a change between gap and base calls
    // for a recount.
    if ((current === '-') !== (base === '-')) this.#placeEdits();
  }

  delete(column: number): void {
    this.deleteRange(column, 1);
  }

  deleteRange(column: number, count: number): void {
    // Written as a negation so that NaN is turned away too. A negative column would make `fill`
    // count from the end of the array.
    if (!(count > 0 && column >= 0)) return;
    this.mutSeq.fill('-', column, column + count);
    this.#placeEdits();
  }

  /** Puts the bases before the column. */
  insert(column: number, bases: string): void {
    this.#insertColumns(column, bases);
    this.#placeEdits();
  }

  setStructureType(column: number, type: RegionType): void {
    // A deleted base gives index -1, for which the refusal is dropped and nothing changes.
    this.setStructureTypeByIndex(this.#editedRegionAt(column), type);
  }

  /** The clicked base stays in the first part. */
  splitRegion(column: number): void {
    const index = this.#editedRegionAt(column);
    const region = this.mutStructure[index];
    if (region) this.#split(index, column + 1, region.isNew);
  }

  setStructureTypeByIndex(index: number, type: RegionType): EditResult {
    const region = this.mutStructure[index];
    if (!region) return refusal('Invalid region index');
    // The borders stay, but a new type can shift the numbers of other regions, so this goes
    // through #restructure.
    this.#restructure(this.mutStructure.with(index, { ...region, type }), this.#borders);
    return DONE;
  }

  /** At its middle. */
  splitRegionAtIndex(index: number): EditResult {
    const region = this.mutStructure[index];
    if (!region) return refusal('Invalid region index');
    const length = region.end - region.start;
    if (length < 2) return refusal('Region too small to split');
    // The middle is counted in bases of the edited copy and then turned into a column. A region
    // from 100 to 105 is cut at 102, into 2 and 3 bases.
    this.#split(index, this.#borderAt(region.start + Math.floor(length / 2)), true);
    return DONE;
  }

  removeSplitRegion(index: number): EditResult {
    const region = this.mutStructure[index];
    if (!region) return refusal('Invalid region index');
    if (!region.isNew) return refusal('Only a region created by a split can be removed');
    // Parts split from one loaded region share its `originalId`, however often they were split.
    const isSibling = (at: number) => this.mutStructure[at]?.originalId === region.originalId;
    const joinsPrevious = isSibling(index - 1);
    if (!joinsPrevious && !isSibling(index + 1)) return refusal('No matching sibling region to merge into');
    // Dropping a border gives the columns to the region on its other side. With borders 0, 10, 20
    // and 30, removing region 1 drops 10 if the previous region takes over, or 20 if the next one
    // does.
    const goneBorder = joinsPrevious ? index : index + 1;
    this.#restructure(this.mutStructure.toSpliced(index, 1), this.#borders.toSpliced(goneBorder, 1));
    return DONE;
  }

  /** Moves the border that the region shares with its neighbour; `position` is one of the edited copy. */
  applyBoundaryMove(index: number, side: 'start' | 'end', position: number): EditResult {
    if (!Number.isInteger(position)) return refusal('Position must be an integer');
    const region = this.mutStructure[index];
    if (!region) return refusal('Invalid region index');
    const neighbour = this.mutStructure[side === 'start' ? index - 1 : index + 1];
    if (!neighbour) return refusal(`Cannot move the ${side} of the ${side === 'start' ? 'first' : 'last'} region`);

    // Both regions must keep at least one base. Between a neighbour from 100 to 110 and a region
    // from 110 to 120, the border may go anywhere from 101 to 119.
    const shrinksThis = side === 'start' ? position >= region.end : position <= region.start;
    const shrinksNeighbour = side === 'start' ? position <= neighbour.start : position >= neighbour.end;
    if (shrinksNeighbour) return refusal(`Would shrink "${neighbour.label}" to 0bp or less`);
    if (shrinksThis) return refusal('Would shrink this region to 0bp or less');

    // Border `index` starts the region and border `index + 1` ends it. Types are unchanged, so
    // nothing has to be relabelled.
    this.#borders = this.#borders.with(side === 'start' ? index : index + 1, this.#borderAt(position));
    this.#placeRegions();
    return DONE;
  }

  moveRegionBoundary(index: number, side: 'start' | 'end', position: number): EditResult {
    return this.applyBoundaryMove(index, side, position);
  }

  moveRegionBoundaryByTranscriptPos(index: number, field: 'relStart' | 'relEnd', value: number): EditResult {
    if (!Number.isInteger(value)) return refusal('Position must be an integer');
    const segment = this.getStructureSegments('mutated').find(({ arrayIndex }) => arrayIndex === index);
    if (!segment) return refusal('Invalid region index');
    // `relEnd` names the last base inside the region, while borders lie behind it, hence the 1.
    // With `relStart` 201 and genomic start 1000, moving the end to 250 gives 50 bases and a
    // border at 1050.
    const basesBefore = value - segment.relStart + (field === 'relEnd' ? 1 : 0);
    // On the minus strand the transcript runs from the genomic end downwards, so the sides swap
    // and the bases are subtracted.
    return this.geneStrand
      ? this.applyBoundaryMove(index, field === 'relStart' ? 'start' : 'end', segment.start + basesBefore)
      : this.applyBoundaryMove(index, field === 'relStart' ? 'end' : 'start', segment.end - basesBefore);
  }

  /** In transcript order. */
  getStructureSegments(which: SequenceVersion): StructureSegment[] {
    return structureSegments(which === 'wild' ? this.wildStructure : this.mutStructure, this.geneStrand);
  }

  /** Edited regions are compared by their own positions, so all behind an inserted or deleted base count. */
  countModifiedStructureSegments(): number {
    // Edited regions are matched by `originalId`. Right after a split at the middle both halves
    // count, the first by its earlier end and the second by `isNew`.
    const loaded = new Map(this.wildStructure.map((region) => [region.id, region]));
    return this.mutStructure.filter(({ isNew, originalId, type, start, end }) => {
      const original = loaded.get(originalId);
      return isNew || original?.type !== type || original.start !== start || original.end !== end;
    }).length;
  }

  getTranscriptInfo(column: number, which: SequenceVersion): TranscriptPosition | undefined {
    const found = this.#regionOf(column, which);
    if (!found || !isTranscribed(found.region)) return undefined;
    const { region, place, position } = found;
    // Counts from 1 in the direction of the transcript. As `end` is exclusive, position 109 in a
    // region from 100 to 110 is base 10 on the plus strand and base 1 on the minus strand.
    const within = this.geneStrand ? position - region.start + 1 : region.end - position;
    const transcriptIndex = place.transcriptBefore + within;
    return region.type === 'exon'
      ? { transcriptIndex, cdsIndex: place.codingBefore + within, inCDS: true }
      : { transcriptIndex, inCDS: false };
  }

  getRegionDetails(column: number, which: SequenceVersion): RegionDetails | undefined {
    const found = this.#regionOf(column, which);
    if (!found) return undefined;
    const { region, place, position } = found;
    return {
      type: region.type,
      rank: place.rank,
      label: region.label,
      distLeft: position - region.start,
      distRight: region.end - 1 - position,
      ...this.getTranscriptInfo(column, which),
    };
  }

  /** `forward` shows genomic order; else the columns are reversed and complemented. */
  buildViewModel(forward: boolean): TranscriptViewModel {
    const wild: AlignedSequence = {
      version: 'wild',
      bases: this.wildSeq,
      positions: this.wildPosCache,
      // Looks the column up at the time of the call, so it follows later edits of the engine.
      columnAt: (position) => this.columnOfGenomicPos(position),
      regions: this.wildStructure,
    };
    const mutated: AlignedSequence = {
      version: 'mutated',
      bases: this.mutSeq,
      positions: this.mutPosCache,
      columnAt: (position) => this.columnOfVariantPos(position),
      regions: this.mutStructure,
    };
    const transcript = { wild, mutated, geneStrand: this.geneStrand, code: geneticCodeOf(this.chr) };
    const model = transcriptViewModel(transcript, forward, this.#lastColumns);
    // Kept so that the next call can hand these columns to transcriptViewModel.
    this.#lastColumns = model.columns;
    return model;
  }

  /** The columns that a variant replaces, up to `end`, once its reference bases are found there. */
  #placeOf(text: string): { column: number; end: number; alt: string } | Refusal {
    const parts = variantParts(text.toUpperCase());
    if (!parts) return refusal('Invalid format. Use chr-pos-ref-alt');
    const { chr, pos, ref, alt } = parts;
    if (chromosomeKey(chr) !== chromosomeKey(this.chr)) {
      return refusal(`Incorrect chromosome. Expected ${this.chr}`);
    }
    const position = parseInt(pos, 10);
    if (Number.isNaN(position)) return refusal('Invalid position');
    const column = this.columnOfGenomicPos(position);
    if (column === undefined) return refusal('Position out of range');

    // Columns inserted earlier hold no reference base and are stepped over. With A--CG in the
    // reference, the allele ACG from column 0 ends at column 5. An empty allele leaves `end` at
    // `column`, which makes a pure insertion, and running off the window counts as a mismatch.
    let end = column;
    for (const base of ref) {
      while (this.wildSeq[end] === '-') end++;
      if (this.wildSeq[end] !== base) return refusal(`Reference mismatch at ${position}. Expected ${base}`);
      end++;
    }
    // The allele is cut at its first dash, so a lone "-" stands for no bases.
    return { column, end, alt: alt.replace(/-.*/, '') };
  }

  #newId(): string {
    // Loaded regions and split parts draw on one counter, so their ids never collide.
    return `reg-${this.idCounter++}`;
  }

  /**
   * Walks along the reference once, so that a mutation at or before the last base that the one before it took, or outside
   * the window, is left out with all behind it. Only the number of reference bases counts, not which they are.
   */
  #applyAll(mutations: readonly SequenceMutation[]): void {
    // Taken before any padding, so bases added behind the window accept no further mutation.
    const end = this.offset + this.wildSeq.length;
    let next = this.offset;
    let inserted = 0;
    for (const { pos, type, ref, alt } of mutations.toSorted((one, other) => one.pos - other.pos)) {
      // The negated test also stops at a position that is NaN.
      if (!(pos >= next && pos < end)) break;
      // Earlier insertions lie to the left because of the sorting, so adding their columns is
      // enough. With offset 100 and two bases inserted at 105, position 110 is column 12.
      const column = pos - this.offset + inserted;
      const replaced = type === 'ins' ? 0 : type === 'sub' ? Math.max(ref.length, 1) : ref.length;
      if (type === 'sub') this.#padTo(column + replaced);
      // Read after the padding, so that `inserted` grows only by the columns that #replace adds.
      // It also cuts off a deletion that runs past the window.
      const before = this.wildSeq.length;
      this.#replace(column, Math.min(column + replaced, before), type === 'del' ? '' : alt);
      inserted += this.wildSeq.length - before;
      // An insertion uses up its position too, so a second mutation at the same place ends the
      // walk.
      next = pos + Math.max(replaced, 1);
    }
    this.#placeEdits();
  }

  /** A substitution may run past the end of the window. */
  #padTo(length: number): void {
    // Both sequences get the same letters, which keeps the columns aligned.
    const unknown = Array<string>(Math.max(length - this.wildSeq.length, 0)).fill('N');
    this.wildSeq = this.wildSeq.concat(unknown);
    this.mutSeq = this.mutSeq.concat(unknown);
  }

  /** Writes bases over the columns up to `end`. Those left over go behind them. */
  #replace(column: number, end: number, bases: string): void {
    let used = 0;
    for (let at = column; at < end; at++) {
      // Columns without a reference base are emptied, and those for which no new base is left
      // become gaps: AT over three reference bases gives AT-.
      this.mutSeq[at] = this.wildSeq[at] === '-' ? '-' : (bases[used++] ?? '-');
    }
    if (used < bases.length) this.#insertColumns(end, bases.slice(used));
  }

  /** At a border they join the region that begins there. */
  #insertColumns(column: number, bases: string): void {
    const withColumns = (sequence: string[], added: string[]) =>
      sequence.slice(0, column).concat(added, sequence.slice(column));
    this.wildSeq = withColumns(this.wildSeq, Array<string>(bases.length).fill('-'));
    this.mutSeq = withColumns(this.mutSeq, bases.split(''));
    // Only borders behind the column move. Three bases inserted at column 10 turn borders 0, 10
    // and 20 into 0, 10 and 23.
    this.#borders = this.#borders.map((border) => (border > column ? border + bases.length : border));
  }

  #placeEdits(): void {
    this.#countPositions();
    this.#placeRegions();
  }

  #countPositions(): void {
    // Nothing but added columns changes the reference's.
    if (this.wildPosCache.length !== this.wildSeq.length) {
      [this.wildPosCache, this.#wildColumns] = countBases(this.wildSeq, this.offset);
    }
    [this.mutPosCache, this.#mutColumns] = countBases(this.mutSeq, this.offset);
  }

  /** Reads the edited regions' positions from their columns. */
  #placeRegions(): void {
    const firstPosition = (from = Infinity, to = Infinity) => {
      const end = Math.min(to, this.mutSeq.length);
      for (let column = from; column < end; column++) {
        const position = this.mutPosCache[column];
        if (position !== undefined) return position;
      }
      return undefined;
    };
    // Works from the last region back, because a region without bases takes the start of the one
    // behind it. With offset 100, borders 0, 5 and 10, and columns 5 to 9 deleted, column 10 holds
    // position 105: the second region becomes 105 to 105 and the first 100 to 105.
    let end = firstPosition(this.#borders.at(-1)) ?? this.offset + this.#mutColumns.length;
    this.mutStructure = this.mutStructure
      .toReversed()
      .map((region, fromEnd, { length }) => {
        const index = length - 1 - fromEnd;
        const start = firstPosition(this.#borders[index], this.#borders[index + 1]) ?? end;
        const placed = { ...region, start, end };
        end = start;
        return placed;
      })
      .reverse();
    this.#mutPlaces = this.#placesOf(this.mutStructure);
  }

  /** Takes other regions with their borders, and numbers exons and introns anew. */
  #restructure(regions: readonly StructureRegion[], borders: number[]): void {
    this.mutStructure = regions;
    this.#borders = borders;
    this.#placeRegions();
    // Must follow #placeRegions, which renews the places that the labels are made from.
    this.mutStructure = relabelled(this.mutStructure, this.#mutPlaces);
  }

  #split(index: number, border: number, isNew: boolean | undefined): void {
    const region = this.mutStructure[index];
    if (!region) return;
    const first = { ...region, label: `${region.label}a` };
    const { type, start, end, originalId } = region;
    // Keeps `originalId`, by which removeSplitRegion finds the sibling, but needs an id of its
    // own.
    const second = { type, start, end, label: `${region.label}b`, id: this.#newId(), originalId };
    this.#restructure(
      this.mutStructure.toSpliced(index, 1, first, isNew ? { ...second, isNew } : second),
      this.#borders.toSpliced(index + 1, 0, border),
    );
  }

  #borderAt(position: number): number {
    // A position behind the last base stands for the end of the columns.
    return this.columnOfVariantPos(position) ?? this.mutSeq.length;
  }

  #placesOf(regions: readonly StructureRegion[]): RegionPlace[] {
    return regionPlaces(regions, this.wildStructure, this.geneStrand);
  }

  /** -1 for a deleted base. */
  #editedRegionAt(column: number): number {
    const position = this.mutPosCache[column];
    return position === undefined ? -1 : regionIndexAt(this.mutStructure, position);
  }

  #regionOf(column: number, which: SequenceVersion) {
    const isWild = which === 'wild';
    const position = (isWild ? this.wildPosCache : this.mutPosCache)[column];
    if (position === undefined) return undefined;
    const regions = isWild ? this.wildStructure : this.mutStructure;
    const index = regionIndexAt(regions, position);
    const [region, place] = [regions[index], (isWild ? this.#wildPlaces : this.#mutPlaces)[index]];
    return region && place ? { region, place, position } : undefined;
  }
}

/** The position of each column's base, and the column of each position. */
function countBases(sequence: readonly string[], offset: number): [(number | undefined)[], Int32Array<ArrayBuffer>] {
  const positions = Array<number | undefined>(sequence.length);
  const columns = new Int32Array(sequence.length);
  let count = 0;
  for (let column = 0; column < sequence.length; column++) {
    const isGap = sequence[column] === '-';
    positions[column] = isGap ? undefined : offset + count;
    if (!isGap) columns[count++] = column;
  }
  // Cuts off the unused zeros, so that a position past the last base finds undefined and not
  // column 0. For A-C at offset 100 the positions are 100, undefined and 101, and the columns 0
  // and 2.
  return [positions, columns.subarray(0, count)];
}
