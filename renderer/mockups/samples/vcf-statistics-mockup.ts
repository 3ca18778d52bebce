/*
 * Presents one fixed VCF file in a choice of views. The search term is a single signal: the raw
 * lines and the grouped definitions are both computed from it, so either header mode shows the
 * result of the same search. The statistics and the sample names don't depend on it.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideFileText, lucideSearch, lucideTable } from '@ng-icons/lucide';
import { ScreenState } from '../../frame/widgets/screen-state';
import { Section } from '../../frame/widgets/section';
import { sampleNames } from '../../local-files/vcf/raw/vcf-header-entries';
import { VcfChromosomeBars } from '../../local-files/vcf/statistics/vcf-chromosome-bars';
import { VcfHistogram } from '../../local-files/vcf/statistics/vcf-histogram';
import { VCF_HEADER, VCF_STATISTICS } from './vcf-demo-file';
import { definitionGroups, keyColor, linesWith, lineTokens } from './vcf-header';

const VIEWS = [
  { id: 'dataframe', label: 'Dataframe (Table)' },
  { id: 'header', label: 'Raw Header & Metadata' },
  { id: 'qc', label: 'Statistics & QC' },
] as const;

const HEADER_MODES = [
  { id: 'raw', label: 'Raw View' },
  { id: 'structured', label: 'Structured' },
] as const;

/** One VCF file: its header, searched as text or by definition, and its quality figures. */
@Component({
  selector: 'app-vcf-statistics-mockup',
  imports: [DecimalPipe, FormField, NgIcon, ScreenState, Section, VcfChromosomeBars, VcfHistogram],
  viewProviders: [provideIcons({ lucideFileText, lucideSearch, lucideTable })],
  host: { class: '@container flex flex-col gap-3 py-4' },
  templateUrl: './vcf-statistics-mockup.component.html',
})
export default class VcfStatisticsMockupComponent {
  protected readonly views = VIEWS;
  protected readonly headerModes = HEADER_MODES;
  protected readonly stats = VCF_STATISTICS;
  protected readonly samples = sampleNames(VCF_HEADER);
  /**
   * Handed on as a member so that the template can call it.
   */
  protected readonly keyColor = keyColor;

  /**
   * The type is the union of the ids in VIEWS, so a view added there is allowed here as well.
   */
  protected readonly currentView = signal<(typeof VIEWS)[number]['id']>('qc');
  protected readonly headerMode = signal<(typeof HEADER_MODES)[number]['id']>('structured');
  protected readonly searchTerm = signal('');
  /**
   * The form works on the signal itself, not on a copy: a choice in the field changes currentView,
   * and setting currentView changes the field.
   */
  protected readonly viewField = form(this.currentView);
  protected readonly searchField = form(this.searchTerm);

  /**
   * The same term serves twice, first to choose the lines and then to mark its occurrences in
   * them.
   */
  protected readonly lines = computed(() =>
    linesWith(VCF_HEADER, this.searchTerm()).map((line) => lineTokens(line, this.searchTerm())),
  );
  protected readonly groups = computed(() => definitionGroups(VCF_HEADER, this.searchTerm()));
}
