/*
 * Lets a user collect terms by search or by pasted text, and saves the resulting gene panel in the
 * browser. The chosen terms and genes live in PanelGenes; the suggestions are computed from the
 * search text and the ids already chosen, so they follow each change of either. Saving and
 * deleting both go through one method that writes to localStorage first and changes the shown list
 * after that.
 */
import { Component, computed, signal } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { DialogHostComponent } from '../../../frame/dialogs/dialog-host';
import { InlineError } from '../../../frame/loading/inline-error';
import { Field } from '../../../frame/widgets/field';
import { Section } from '../../../frame/widgets/section';
import { GeneChoiceCard } from '../../../genes-and-lists/panel/gene-choice-card';
import { PanelGenes } from '../../../genes-and-lists/panel/panel-genes';
import { TermChips } from '../../../submission/terms/term-chips';
import { TermFacts } from '../../../submission/terms/term-facts';
import { briefNotices } from '../../parts/brief-notice';
import { readPanels, resolveTerms, type SavedGenePanel, suggestTerms } from './gene-panel';
import { SavedPanelsMenu } from './saved-panels-menu';
import { MOCK_TERM_GENES, MOCK_TERMS, type MockTerm } from './term-catalog';

/**
 * Used for reading and for writing. Under another name, panels saved before would no longer be
 * found.
 */
const STORAGE_KEY = 'genetics_saved_panels';
const FIRST_TERMS = ['HP:0001250', 'PANEL:285'];
const QUERY_MS = 180;

/** Makes a gene panel of terms that are built in. Only the saved panels outlive the screen. */
@Component({
  selector: 'app-genes-panel-builder-mockup',
  imports: [
    DialogHostComponent,
    Field,
    FormField,
    FormRoot,
    GeneChoiceCard,
    InlineError,
    SavedPanelsMenu,
    Section,
    TermChips,
    TermFacts,
  ],
  host: { class: 'mx-auto flex max-w-4xl flex-col gap-4' },
  templateUrl: './genes-panel-builder-mockup.component.html',
})
export class GenesPanelBuilderMockupComponent {
  protected readonly panel = new PanelGenes();
  /**
   * Read once, when the component is made; after that the signal changes through store alone.
   */
  protected readonly savedPanels = signal(loadLocalStoragePanels());

  protected readonly searchInput = signal('');
  protected readonly isSearchFocused = signal(false);
  protected readonly isBulkMode = signal(false);
  protected readonly bulkInputText = signal('');
  /** Each letter asks for itself, and the first answer ends the sign. */
  protected readonly query = briefNotices('any notice', QUERY_MS);
  /**
   * What suggestTerms, resolveTerms and addTerm use to keep a term from being chosen twice.
   */
  private readonly activeIds = computed(() => this.panel.selectedTerms().map(({ id }) => id));
  protected readonly filteredSuggestions = computed(() => suggestTerms(this.searchInput(), this.activeIds()));

  protected readonly showSaveModal = signal(false);
  protected readonly saveFailure = signal('');
  protected readonly newPanel = form(signal({ name: '', description: '' }), {
    submission: { action: async () => this.saveCurrentPanel() },
  });

  constructor() {
    this.panel.geneMappingsCache.set(MOCK_TERM_GENES);
    // The terms come in the catalogue's order, not in that of FIRST_TERMS.
    this.panel.selectedTerms.set(MOCK_TERMS.filter(({ id }) => FIRST_TERMS.includes(id)));
  }

  protected onSearchInputChange(text: string): void {
    this.searchInput.set(text);
    // A text of blanks brings no suggestions, so it shows no notice either.
    if (text.trim()) this.query.show('Querying Portal API...');
  }

  protected addTerm(term: MockTerm): void {
    // A term already chosen changes nothing: the search text and the open list stay as well.
    if (this.activeIds().includes(term.id)) return;
    this.panel.selectedTerms.update((terms) => [...terms, term]);
    this.searchInput.set('');
    this.isSearchFocused.set(false);
  }

  protected chooseByKey(term: MockTerm, field: HTMLElement): void {
    this.addTerm(term);
    // The field gets the focus back even if addTerm turned the term down.
    field.focus();
  }

  protected removeTerm(id: string): void {
    this.panel.selectedTerms.update((terms) => terms.filter((term) => term.id !== id));
  }

  protected parseAndAddBulkTerms(): void {
    // Chosen terms are left out here already, so the result can be appended without a check for
    // duplicates.
    const found = resolveTerms(this.bulkInputText(), this.activeIds());
    // The pasted text stays in the field, to be corrected.
    if (found.length === 0) return;
    this.panel.selectedTerms.update((terms) => [...terms, ...found]);
    this.bulkInputText.set('');
    this.isBulkMode.set(false);
  }

  protected openSaveModal(): void {
    // The locale is fixed, so the proposed name reads like "Panel-Mar 5" in every browser.
    const today = new Date().toLocaleDateString('en-US', { month: 'short', day: 'numeric' });
    this.newPanel.name().value.set(`Panel-${today}`);
    // A message from an earlier attempt must not greet the next one.
    this.saveFailure.set('');
    this.showSaveModal.set(true);
  }

  /**
   * Replaces the current choice instead of adding to it. The symbols were stored as an array and
   * become a set again.
   */
  protected loadSavedPanel({ terms, geneSymbols }: SavedGenePanel): void {
    this.panel.selectedTerms.set(terms);
    this.panel.selectedGeneSymbols.set(new Set(geneSymbols));
  }

  protected deleteSavedPanel(id: string): void {
    // If the write fails, the panel stays in the list, because store leaves the signal alone.
    this.store(this.savedPanels().filter((panel) => panel.id !== id));
  }

  private saveCurrentPanel(): void {
    const { name, description } = this.newPanel().value();
    if (!name.trim()) return;
    // The symbols are spread into an array because JSON turns a Set into an empty object, which
    // isPanel would refuse on the next start, and the whole list with it. The date is kept as text
    // in the form of the user's locale at the time of saving.
    const saved: SavedGenePanel = {
      id: `PANEL-LOCAL-${Date.now()}`,
      name: name.trim(),
      description: description.trim(),
      createdAt: new Date().toLocaleDateString(),
      terms: this.panel.selectedTerms(),
      geneSymbols: [...this.panel.selectedGeneSymbols()],
    };
    // The newest panel goes first. After a failure the dialog stays open with the message, and
    // what was typed is kept.
    if (!this.store([saved, ...this.savedPanels()])) {
      this.saveFailure.set('The panel could not be saved: this browser refuses to store it, or has no room left.');
      return;
    }
    this.showSaveModal.set(false);
    this.newPanel().value.set({ name: '', description: '' });
  }

  /** The list takes up only what will still be there after a restart. */
  private store(panels: SavedGenePanel[]): boolean {
    try {
      // Must come before the signal is set: it throws when storage is full or blocked, and the
      // list then still shows what is really stored.
      localStorage.setItem(STORAGE_KEY, JSON.stringify(panels));
      this.savedPanels.set(panels);
      return true;
    } catch (error) {
      console.warn('LocalStorage save warning', error);
      return false;
    }
  }
}

/**
 * A text that cannot be read gives an empty list and a warning instead of stopping the component
 * from being made. Reaching localStorage can itself throw, so that happens inside the try as well.
 */
function loadLocalStoragePanels(): SavedGenePanel[] {
  try {
    return readPanels(localStorage.getItem(STORAGE_KEY));
  } catch (error) {
    console.warn('Failed to parse saved panels', error);
    return [];
  }
}
