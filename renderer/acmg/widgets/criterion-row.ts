import {
  afterNextRender,
  computed,
  Directive,
  type ElementRef,
  inject,
  Injector,
  input,
  output,
  viewChild,
} from '@angular/core';
import type { AcmgCriterion, CriterionAssessment } from '#shared/acmg';
import { AcmgStrength, memberFor } from '#shared/enumerations';

/** Of 255. */
const OPACITY: Record<AcmgStrength, number> = {
  SUPPORTING: 0x11,
  MODERATE: 0x44,
  STRONG: 0x77,
  VERY_STRONG: 0xaa,
  STAND_ALONE: 0xaa,
};

/** What both rows of a criterion do. A row shows what its parent gives it, and reports what its controls show. */
@Directive({ host: { '[style.background-color]': 'background()' } })
export abstract class CriterionRow {
  private readonly injector = inject(Injector);

  readonly criterium = input.required<AcmgCriterion>();
  readonly assasement = input<CriterionAssessment>();
  /** Of the comment. Switch and strength can always be changed. */
  readonly editable = input(false);
  readonly levelChanged = output<CriterionAssessment>();

  private readonly toggle = viewChild.required<ElementRef<HTMLInputElement>>('toggle');
  private readonly strength = viewChild.required<ElementRef<HTMLSelectElement>>('strength');
  protected readonly commentArea = viewChild<ElementRef<HTMLTextAreaElement>>('commentArea');

  protected readonly isMet = computed(() => this.assasement()?.type === 'PASS');
  protected readonly level = computed(() => this.assasement()?.level ?? this.criterium().level);
  protected readonly comment = computed(() => this.assasement()?.comment ?? '');

  /** A strength that the list lacked would be replaced by the next change of the row. */
  protected readonly levels = computed(() => {
    const { possibleLevels, level } = this.criterium();
    return Object.values(AcmgStrength).filter((one) => [...possibleLevels, level, this.level()].includes(one));
  });

  protected readonly background = computed(() => {
    if (!this.isMet()) return 'var(--color-base-100)';
    const color = `var(--color-met-${this.criterium().significance.toLowerCase()})`;
    return `color-mix(in srgb, ${color} ${(OPACITY[this.level()] / 255) * 100}%, transparent)`;
  });

  protected report(): void {
    const [toggle, strength] = [this.toggle().nativeElement, this.strength().nativeElement];
    this.levelChanged.emit({
      rule: this.criterium().rule,
      level: memberFor(AcmgStrength, strength.value),
      type: toggle.checked ? 'PASS' : 'NOT_MET',
      comment: this.editable()
        ? (this.commentArea()?.nativeElement.value ?? this.comment())
        : this.assasement()?.comment,
    });
    // If the parent ignores the change, no binding changes, and none would put the controls back.
    this.afterRender(() => {
      toggle.checked = this.isMet();
      strength.value = this.level();
    });
  }

  protected afterRender(work: () => void): void {
    afterNextRender(work, { injector: this.injector });
  }
}
