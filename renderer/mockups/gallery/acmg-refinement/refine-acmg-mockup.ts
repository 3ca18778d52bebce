/*
 * Lets a user revise the criteria of one sample variant and shows the resulting verdict at once.
 * One signal holds the list of criteria, and every edit replaces that list through the pure
 * functions of the refinement module. Points, verdict, groups and the text to copy are all
 * computed from it, so none of them has to be updated by hand.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown, lucideCopy, lucideDna, lucidePlus, lucideUsers } from '@ng-icons/lucide';
import { DEFAULT_ACMG_TREE, DEFAULT_ACMG_VERSION, verdictPoints } from '#shared/acmg';
import type { AcmgStrength } from '#shared/enumerations';
import { getCriterion } from '../../../acmg/core/criterion-catalog';
import { VERDICT_COLORS } from '../../../acmg/widgets/verdict-colors';
import { CopyService } from '../../../frame/browser/copy-service';
import { DialogHostComponent } from '../../../frame/dialogs/dialog-host';
import { ScreenState } from '../../../frame/widgets/screen-state';
import {
  addEvidence,
  appliedText,
  AUTOMATED_CRITERIA,
  type CLINICAL_EVIDENCE,
  groupCriteria,
  type Grouping,
  isModified,
  pointsOf,
  type RefinementCriterion,
  STRENGTH_NAMES,
  strengthChoices,
  toggleApplied,
  totalPoints,
  VERDICT_NAMES,
} from './refinement';

const VARIANT = { gene: 'BRCA1', transcript: 'NM_007294.4', cdna: 'c.5266dupC', protein: 'p.Gln1756Profs*74' };

/**
 * The literal codes match the keys of CLINICAL_EVIDENCE, which is what applyEvidence accepts.
 */
const OBSERVATIONS = [
  {
    code: 'PS2',
    icon: 'lucideDna',
    title: 'De Novo Variant (Confirmed)',
    text: 'Paternity and maternity confirmed. Applies',
  },
  {
    code: 'PP1',
    icon: 'lucideUsers',
    title: 'Segregates with Disease',
    text: 'Found in multiple affected family members. Applies',
  },
] as const;

/** An expert goes over the criteria that annotation assigned, and sees the verdict follow. */
@Component({
  selector: 'app-refine-acmg-mockup',
  imports: [DialogHostComponent, NgIcon, ScreenState],
  viewProviders: [provideIcons({ lucideChevronDown, lucideCopy, lucideDna, lucidePlus, lucideUsers })],
  host: { class: 'flex flex-col gap-4' },
  templateUrl: './refine-acmg-mockup.component.html',
})
export class RefineAcmgMockupComponent {
  private readonly clipboard = inject(CopyService);

  protected readonly variant = VARIANT;
  protected readonly observations = OBSERVATIONS;
  /**
   * Template expressions reach only members of the class, so the imported names and functions are
   * repeated here as fields.
   */
  protected readonly strengthNames = STRENGTH_NAMES;
  protected readonly isModified = isModified;
  protected readonly pointsOf = pointsOf;
  protected readonly appliedText = appliedText;
  protected readonly strengthChoices = strengthChoices;

  protected readonly criteria = signal(AUTOMATED_CRITERIA);
  /**
   * Holds the id and not the criterion, because each edit puts a new object in the list and a kept
   * reference would show old values.
   */
  private readonly selectedCriterionId = signal<string | undefined>(undefined);
  protected readonly groupBy = signal<Grouping>('Pathogenicity');
  /**
   * Names of groups in either grouping. The two groupings share no name, so what is expanded in
   * one is still there after switching to the other and back.
   */
  protected readonly expandedGroups = signal<ReadonlySet<string>>(new Set());
  protected readonly showEvidenceModal = signal(false);

  protected readonly selectedCriterion = computed(() =>
    this.criteria().find(({ id }) => id === this.selectedCriterionId()),
  );
  protected readonly groupedCriteria = computed(() => groupCriteria(this.criteria(), this.groupBy()));
  protected readonly appliedCriteria = computed(() => appliedText(this.criteria()));
  protected readonly activeCount = computed(() => this.criteria().filter(({ userStrength }) => userStrength).length);
  /**
   * At the start PVS1, PM2 and PP3 give 8 + 2 + 1 = 11, which the verdict below turns into
   * Pathogenic; BP4 is not applied and adds 0.
   */
  protected readonly totalPoints = computed(() => totalPoints(this.criteria()));
  private readonly verdict = computed(() => verdictPoints(this.totalPoints()));
  protected readonly verdictName = computed(() => VERDICT_NAMES[this.verdict()]);
  protected readonly verdictColor = computed(() => VERDICT_COLORS[this.verdict()]);

  protected definitionOf({ id }: RefinementCriterion): string {
    return getCriterion(DEFAULT_ACMG_TREE, DEFAULT_ACMG_VERSION, id)?.description ?? '';
  }

  protected selectCriterion({ id }: RefinementCriterion): void {
    this.selectedCriterionId.set(id);
  }

  protected toggleGroup(name: string): void {
    this.expandedGroups.update((names) => {
      // Copied first, because a signal given the same Set again would see no change. The delete
      // reports whether the name was there, and only a missing one is added.
      const changed = new Set(names);
      if (!changed.delete(name)) changed.add(name);
      return changed;
    });
  }

  protected toggleCriterion(id: string): void {
    this.update(id, toggleApplied);
  }

  /**
   * Also applies a criterion that did not count before: giving BP4 a strength makes it part of the
   * total.
   */
  protected updateStrength(id: string, userStrength: AcmgStrength): void {
    this.update(id, (criterion) => ({ ...criterion, userStrength }));
  }

  protected updateNotes(id: string, userNotes: string): void {
    this.update(id, (criterion) => ({ ...criterion, userNotes }));
  }

  /**
   * Undoes strength and notes together. A criterion that annotation left out has no automated
   * strength, so resetting BP4 takes it out of the total again.
   */
  protected resetToAutomated(id: string): void {
    this.update(id, (criterion) => ({ ...criterion, userStrength: criterion.automatedStrength, userNotes: '' }));
  }

  /**
   * The evidence goes in before its code is selected, so selectedCriterion finds it in the list.
   * Choosing a code that is already listed restores its assigned strength and adds no second
   * entry.
   */
  protected applyEvidence(code: keyof typeof CLINICAL_EVIDENCE): void {
    this.criteria.update((criteria) => addEvidence(criteria, code));
    this.selectedCriterionId.set(code);
    this.showEvidenceModal.set(false);
  }

  protected copyApplied(): void {
    void this.clipboard.copyToClipboard(this.appliedCriteria());
  }

  protected saveAssessment(): void {
    console.log('Saving Assessment:', {
      variant: this.variant,
      criteria: this.appliedCriteria(),
      classification: this.verdictName(),
      points: this.totalPoints(),
    });
  }

  /**
   * Only the matching criterion is replaced; the others keep their identity, and an id that is not
   * in the list changes no criterion.
   */
  private update(id: string, change: (criterion: RefinementCriterion) => RefinementCriterion): void {
    this.criteria.update((criteria) => criteria.map((one) => (one.id === id ? change(one) : one)));
  }
}
