/*
 * Collects terms from the autosuggest, the sample's phenotypes and saved lists in one
 * `PanelDraft`, which holds the selected terms, their genes and the chosen symbols. The draft
 * calls back here to fetch the genes of a term. Applying waits until the draft has settled, adds
 * other names for the genes and closes the dialog with the selection. Saving opens a second dialog
 * on a snapshot of the same draft and leaves this one open.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import {
  PHENOTYPE_TERM_TYPES,
  type PhenotypeTerm,
  type PhenotypeTermType,
  type TermGeneMapping,
} from '#shared/phenotype-terms';
import { causeText } from '../../frame/api/failure-text';
import { injectDialogRef } from '../../frame/dialogs/dialog-ref';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { action } from '../../frame/loading/action';
import { InlineError } from '../../frame/loading/inline-error';
import { Section } from '../../frame/widgets/section';
import type { GenePanelSelection, GenesPanelBuilderData } from '../../query/bar/gene-panel-picker';
import { GeneNamesService } from '../../query/genes/gene-names-service';
import { toggled } from '../../query/toggled';
import { GenePanelBuilderService } from '../../submission/terms/gene-panel-builder-service';
import { TermAutosuggest } from '../../submission/terms/term-autosuggest';
import { TERM_KINDS } from '../../submission/terms/term-kind';
import { GenesListApi } from '../genes-lists/genes-list-api';
import { GenesListSaver } from '../genes-lists/genes-list-saver';
import { numberedGenes, panelSelection } from './connected-genes';
import { ConnectedGenesCard } from './connected-genes-card';
import { PanelDraft } from './panel-draft';
import { SavePanelDialog } from './save-panel-dialog';
import { type SavedListOption, SavedListsPicker } from './saved-lists-picker';

/** Turns phenotypes, diseases and saved lists into a set of genes. */
@Component({
  selector: 'app-genes-panel-builder',
  imports: [ConnectedGenesCard, InlineError, SavedListsPicker, Section, TermAutosuggest],
  hostDirectives: [KeepFocus],
  host: { class: 'flex h-[min(54rem,calc(100dvh-3.25rem))] w-4xl max-w-full flex-col' },
  templateUrl: './genes-panel-builder.component.html',
})
export class GenesPanelBuilder {
  readonly dialog = injectDialogRef<GenesPanelBuilderData | undefined, GenePanelSelection>();
  private readonly terms = inject(GenePanelBuilderService);
  private readonly geneNames = inject(GeneNamesService);
  private readonly lists = inject(GenesListApi);
  private readonly dialogs = inject(DialogService);
  /**
   * A required query throws when it is read before the view exists, so it may not be read while
   * the fields are being set.
   */
  private readonly picker = viewChild.required(TermAutosuggest);

  protected readonly sources = PHENOTYPE_TERM_TYPES.map((type) => ({ type, ...TERM_KINDS[type] }));
  protected readonly enabledSources = signal<readonly PhenotypeTermType[]>(PHENOTYPE_TERM_TYPES);
  protected readonly draft = new PanelDraft((term) => this.fetchGenesForTerm(term));
  protected readonly sampleTerms = this.dialog.data?.samplePhenotypeHO ?? [];
  protected readonly samplePhenotypePreview = this.sampleTerms.map(({ name }) => name).join(', ');

  /**
   * Holds the outcome of the last run for the sample's terms; each run replaces it.
   */
  private readonly unresolved = signal<{ id: string; name: string; reason: string }[]>([]);
  /**
   * A term that was reported missing but is selected by now drops out of the message without a new
   * run.
   */
  protected readonly missingSampleTerms = computed(() =>
    this.unresolved().filter(({ id }) => !this.draft.selectedTerms().some((term) => term.id === id)),
  );
  /**
   * Kept between openings of the save dialog, so that an attempt that was broken off can go on
   * with the same saver.
   */
  private saver = new GenesListSaver(this.lists);

  protected readonly useSamplePhenotype = action(async () => {
    // The ids go in as one comma-separated text, the way a user could paste them, so they are
    // subject to the sources chosen in the picker.
    const resolution = await this.picker().bulkAddText(this.sampleTerms.map(({ id }) => id).join(', '));
    // Keyed by the piece of text that was looked up, which has to equal the term's id to be found
    // below. An id in both groups keeps the failure, as later entries of a `Map` win.
    const reasons = new Map([
      ...(resolution?.notFound ?? []).map((id) => [id, 'It was not found in the chosen sources.'] as const),
      ...(resolution?.failed ?? []).map(({ piece, cause }) => [piece, causeText(cause)] as const),
    ]);
    this.unresolved.set(
      this.sampleTerms.flatMap((term) => {
        const reason = reasons.get(term.id);
        // No reason means nothing went wrong with the term, so it is left out of the report.
        return reason ? [{ ...term, reason }] : [];
      }),
    );
  });

  protected readonly selectSavedList = action(async ({ id, label }: SavedListOption) => {
    const { entries } = await this.lists.getGenesListWithEntries(id);
    // The prefix sets a saved list apart from real gene terms, which share its type. Its genes
    // have to be handed over with it: for `GENELIST:12` the fetch below finds no number and would
    // bring none.
    const termId = `GENELIST:${id}`;
    this.draft.addLoadedTerm(
      { id: termId, type: 'GENE', name: label, description: '', geneCount: entries.length },
      entries.map(({ symbol, hgncId }) => ({
        termId,
        hgncId,
        geneSymbol: symbol,
        geneName: symbol,
        confidence: 'none',
        chromosome: '',
      })),
    );
  }, 'The saved list could not be read.');

  /** Which genes these will bring is not known yet. */
  protected readonly isAddingTerms = computed(() => this.picker().isFetching() || this.selectSavedList.isRunning());

  /** Genes that are still on their way belong to the panel. If they fail to come, the dialog stays to say so. */
  protected readonly apply = action(async () => {
    // Text left in the picker stops the dialog first, before any waiting. `settled` gives false
    // when a term failed meanwhile.
    if (this.picker().refusesUnusedText() || !(await this.draft.settled())) return;
    // Read after the wait, so late genes are included, and before the next one, so the names and
    // the result describe the same selection.
    const [symbols, mappings] = [[...this.draft.selectedGeneSymbols()], this.draft.geneMappingsCache()];
    const otherNames = await this.geneNames.otherNames(numberedGenes(symbols, mappings));
    // Genes without a number stay in the symbols and are missing from the numbers, so the two
    // arrays cannot be paired by index.
    this.dialog.close({ ...panelSelection(symbols, mappings), otherNames });
  }, 'The former symbols of the genes could not be loaded.');

  protected toggleSource(type: PhenotypeTermType): void {
    this.enabledSources.update((types) => toggled(types, type));
  }

  protected async toggleSaveModal(): Promise<void> {
    // Symbols and counts are fixed at the moment of opening; only the saver is shared by
    // reference.
    const panel = {
      genes: numberedGenes([...this.draft.selectedGeneSymbols()], this.draft.geneMappingsCache()),
      termCount: this.draft.selectedTerms().length,
      sampleOrganizations: this.dialog.data?.sampleOrganizations ?? [],
      saver: this.saver,
    };
    // A truthy result ends the use of this saver, and the next save starts with a new one. After a
    // dismissal the old one stays.
    if (await this.dialogs.open(SavePanelDialog, panel, {}, { closeOnEsc: false }))
      this.saver = new GenesListSaver(this.lists);
  }

  /**
   * HPO and MONDO are asked by their full id, the others by number: `HGNC:4284` becomes 4284, and
   * a bare `4284` works too.
   */
  private async fetchGenesForTerm({ id, type }: PhenotypeTerm): Promise<TermGeneMapping[]> {
    if (type === 'HPO') return this.terms.getHpoGenes(id);
    if (type === 'MONDO') return this.terms.getMondoGenes(id);
    const number = Number.parseInt(id.replace(/^(PANEL|HGNC):/i, ''), 10);
    // An id without a leading number brings no genes rather than an error, so its term does not
    // count as failed.
    if (!Number.isFinite(number)) return [];
    // Each type not handled above ends up at PanelApp, so a new type needs its own branch before
    // this line.
    return type === 'GENE' ? this.terms.getGeneGenes(number) : this.terms.getPanelAppGenes(number);
  }
}
