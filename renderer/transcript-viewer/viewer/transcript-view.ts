import { computed, Directive, inject, input, linkedSignal, output, signal } from '@angular/core';
import { API_BASE_URL } from '../../frame/boot/runtime-tokens';
import { demonstrationTranscript } from '../demonstration-transcript';
import type { MutationEffectEngine, TranscriptMutationInput, ViewTrack } from '../mutation-effect-engine';
import { type AppliedMutation, openTranscript, positionOf, variantsOf } from './open-transcript';
import { isMismatch, residueCodes, runsOf } from './sequence-changes';
import { TrackChoice } from './track-choice';

type ResidueTrack = Extract<ViewTrack, { type: 'aminoacid' }>;

/**
 * The transcript that a viewer shows, and every edit of it. It stands on the viewer's element, where each part of the
 * screen can ask for it.
 */
@Directive()
export class TranscriptView {
  private readonly choice = inject(TrackChoice);

  /** Without one, a demonstration is shown. */
  readonly inputData = input<TranscriptMutationInput>();
  readonly transcriptId = input('Unknown Transcript');
  readonly geneSymbol = input('Unknown Gene');
  /** True shows the plus strand from left to right. */
  readonly viewStrandInput = input(true);
  readonly allowMutations = input(true);
  readonly possibleTranscriptIds = input<readonly string[]>([]);
  readonly hideIntronsInput = input(false);
  readonly showPhylop = input(false);
  readonly phylopUrl = input(`${inject(API_BASE_URL)}/public-browser-data/hg38.phyloP100way.bw`);
  readonly transcriptSelected = output<string>();

  /** The demonstration keeps its variants: they belong to what it demonstrates. */
  readonly reference = computed(() => {
    const input = this.inputData();
    return input ? { ...input, mutations: [] } : demonstrationTranscript();
  });
  private readonly opened = computed(() => {
    const input = this.inputData();
    return openTranscript(this.reference(), input ? variantsOf(input) : []);
  });
  /** Changes in place: do that in `edit`. */
  readonly engine = linkedSignal(() => this.opened().engine);
  readonly appliedMutations = linkedSignal<readonly AppliedMutation[]>(() => this.opened().applied);
  /** What could not be applied, and why. */
  readonly variantError = linkedSignal(() => this.opened().refusals.join(' '));
  /** None when the input has no variant that could be applied. */
  readonly firstVariantPosition = computed(() => positionOf(this.opened().applied[0]));
  private readonly version = signal(0);

  readonly viewStrand = linkedSignal(() => this.viewStrandInput());
  readonly isCoding = computed(() => this.reference().structureDef.some(({ type }) => type === 'exon'));
  /** Only the coding columns take room. */
  readonly hideIntrons = linkedSignal(() => this.hideIntronsInput() && this.isCoding());
  readonly managementPanelOpen = signal(false);

  readonly model = computed(() => {
    this.version();
    return this.engine().buildViewModel(this.viewStrand());
  });
  readonly columns = computed(() => this.model().columns);
  /** Those that are drawn. */
  readonly tracks = computed(() => {
    const isShown: Record<string, boolean> = {
      'mut-aa': this.allowMutations() && this.choice.isOn('altAA'),
      'mut-nt': this.allowMutations() && this.choice.isOn('altSeq'),
    };
    return this.model().tracks.filter(({ id }) => isShown[id] ?? true);
  });
  /** The residues of both versions, whether or not their tracks are drawn. */
  readonly referenceResidues = computed(() => this.segmentsOf('wild'));
  readonly editedResidues = computed(() => this.segmentsOf('mutated'));
  /** For each column the letter that the reference has there, as a character code. */
  readonly referenceCodes = computed(() => residueCodes(this.referenceResidues(), this.columns().length));

  /** Stretches of columns in which the two versions differ. */
  readonly baseChanges = computed(() => {
    const columns = this.columns();
    return runsOf(columns.length, (column) => {
      const one = columns[column];
      return one !== undefined && isMismatch(one);
    });
  });
  readonly residueChanges = computed(() => {
    const [reference, edited] = [this.referenceCodes(), residueCodes(this.editedResidues(), this.columns().length)];
    return runsOf(reference.length, (column) => reference[column] !== edited[column]);
  });

  readonly wildStructureRows = computed(() => this.structureOf('wild'));
  readonly mutatedStructureRows = computed(() => this.structureOf('mutated'));
  readonly modifiedSpliceCount = computed(() => {
    this.version();
    return this.engine().countModifiedStructureSegments();
  });
  readonly totalPendingChanges = computed(() => this.appliedMutations().length + this.modifiedSpliceCount());

  /** The one way to change the engine: everything that is drawn follows. */
  edit<Result>(change: (engine: MutationEffectEngine) => Result): Result {
    const result = change(this.engine());
    this.version.update((version) => version + 1);
    return result;
  }

  /** Starts again from the reference with these variants. Whatever else was edited is gone. */
  reopen(variants: readonly AppliedMutation[]): void {
    const { engine, applied } = openTranscript(this.reference(), variants);
    this.engine.set(engine);
    this.appliedMutations.set(applied);
  }

  /** The column as shown of a reference base. */
  columnOf(genomicPos: number): number | undefined {
    this.version();
    const column = this.engine().columnOfGenomicPos(genomicPos);
    return column === undefined ? undefined : this.shownAt(column);
  }

  /** From a column of the engine to the one that shows it. */
  shownAt(alignedIndex: number): number {
    return this.viewStrand() ? alignedIndex : this.columns().length - 1 - alignedIndex;
  }

  private segmentsOf(source: ResidueTrack['source']): ResidueTrack['segments'] {
    const track = this.model().tracks.find(
      (one): one is ResidueTrack => one.type === 'aminoacid' && one.source === source,
    );
    return track?.segments ?? [];
  }

  private structureOf(which: ResidueTrack['source']) {
    this.version();
    return this.engine().getStructureSegments(which);
  }
}
