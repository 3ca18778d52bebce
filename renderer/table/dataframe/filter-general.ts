/*
 * Holds the chosen filter kind and the texts of up to two boxes, and turns them into conditions on
 * submit. The error display and the submit both work from filteredField, so they judge a text by
 * the same column rules. Nothing is emitted while a needed value is missing or malformed. A reset
 * empties the texts and tells the host which column to clear.
 */
import { Component, computed, input, linkedSignal, output, signal } from '@angular/core';
import type { Condition } from '#shared/query-model';
import { HelpIconComponent } from '../../frame/widgets/help-icon';
import { randomElementId } from '../../frame/widgets/random-element-id';
import { NUMBER_FORMAT_ERROR } from '../../query/typed-values';
import { isNumericDataframeType } from './dataframe-column';
import { filterChoices } from './filter-choices';
import { conditionsOfForm, failsNumberCheck, type FilterOption } from './general-filter';

/**
 * Each call creates new signals, so the two boxes share neither text nor touched state.
 */
function valueBox() {
  return { text: signal(''), isTouched: signal(false) };
}

/** The filter form of one dataframe column. It never reads the query, so it always starts empty. */
@Component({
  selector: 'app-filter-general',
  imports: [HelpIconComponent],
  host: { class: 'block' },
  templateUrl: './filter-general.component.html',
})
export class FilterGeneral {
  readonly field = input.required<string>();
  readonly type = input('string');
  readonly multiValued = input(false);
  readonly allowIn = input(false);
  readonly allowLowerGreater = input(false);
  readonly allowEmpty = input(false);
  readonly allowContains = input(false);
  readonly allowContainsAny = input(false);
  readonly allowBetween = input(false);
  readonly title = input<string>();
  readonly labelLT = input<string>();
  readonly placehoder = input('');
  readonly suggestions = input<readonly string[]>([]);
  readonly filter = output<Condition[]>();
  readonly clear = output<string[]>();

  protected readonly numberFormatError = NUMBER_FORMAT_ERROR;
  protected readonly id = randomElementId();
  /**
   * Can be set by the user and is worked out again when multiValued changes. A list column starts
   * at CONTAINS_ANY, because EQUAL is not offered there. A plain one keeps the earlier choice, or
   * takes EQUAL at the start.
   */
  protected readonly filterOption = linkedSignal<boolean, FilterOption>({
    source: this.multiValued,
    computation: (isList, previous) => (isList ? 'CONTAINS_ANY' : (previous?.value ?? 'EQUAL')),
  });
  private readonly lower = valueBox();
  private readonly upper = valueBox();

  protected readonly choices = computed(() =>
    filterChoices(
      {
        in: this.allowIn(),
        lowerGreater: this.allowLowerGreater(),
        empty: this.allowEmpty(),
        contains: this.allowContains(),
        containsAny: this.allowContainsAny(),
        between: this.allowBetween(),
      },
      this.multiValued(),
    ),
  );
  /**
   * The two tests for emptiness need no value, so they also skip the number check.
   */
  protected readonly allowInput = computed(() => !['EMPTY', 'NOT_EMPTY'].includes(this.filterOption()));
  /**
   * Spreading a box copies references to its signals, so typing writes to lower and upper
   * themselves. The lower text therefore survives a switch between BETWEEN and a choice with one
   * box.
   */
  protected readonly boxes = computed(() =>
    this.filterOption() === 'BETWEEN'
      ? [
          { ...this.lower, label: 'Lower value' },
          { ...this.upper, label: 'Upper value' },
        ]
      : [{ ...this.lower, label: this.labelLT() }],
  );
  private readonly filteredField = computed(() => ({
    field: this.field(),
    typeIsNumber: isNumericDataframeType(this.type()),
    multiValued: this.multiValued(),
    allowIn: this.allowIn(),
  }));

  protected hasNumberValidationError({ text, isTouched }: ReturnType<typeof valueBox>): boolean {
    // An untouched box reports no error, so a new form does not open with a complaint.
    return isTouched() && this.allowInput() && failsNumberCheck(text(), this.filterOption(), this.filteredField());
  }

  protected onSubmit(): void {
    // Marks the boxes before the conditions are built, so a bad number shows its error even when
    // the submit emits nothing.
    for (const box of this.boxes()) box.isTouched.set(true);
    const form = {
      filterOption: this.filterOption(),
      inputField: this.lower.text(),
      inputFieldUpper: this.upper.text(),
    };
    const conditions = conditionsOfForm(form, this.filteredField());
    // BETWEEN with 1 and an empty upper box gives no conditions, and the query stays as it was.
    if (conditions.length > 0) this.filter.emit(conditions);
  }

  /**
   * The choice and the touched marks stay. Emptied boxes still show no error, because a blank text
   * passes the number check.
   */
  protected reset(): void {
    this.lower.text.set('');
    this.upper.text.set('');
    this.clear.emit([this.field()]);
  }
}
