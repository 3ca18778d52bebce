/*
 * Supplies the filter bar of the samples list with its form, its inputs and the entries of its
 * selects. The form edits the draft that SampleList holds, while the counts and the chosen ids are
 * taken from the filters of the address. People to choose from are loaded for the user's
 * organizations and completed with assignees found in the loaded rows, so an assignee on screen
 * can be picked as a filter.
 */
import { Component, computed, inject, resource, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideChevronDown, lucideSearch, lucideSlidersHorizontal } from '@ng-icons/lucide';
import { ExperimentType } from '#shared/enumerations';
import { ApiService } from '../../frame/api/api-service';
import { KeepFocus } from '../../frame/directives/keep-focus';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { QueryOperatorSwitch } from '../query-operator-switch';
import { assigneeChoices } from './assignee-choices';
import { FilterSelect } from './filter-select';
import { filtersSet, STATUSES } from './list-filters';
import { SampleList } from './sample-list';

/**
 * The keys are those of ListFilters, which name both the form fields and the parameters of the
 * address. The const assertion keeps them as literal types instead of plain strings.
 */
const INPUTS = [
  { key: 'labels', caption: 'Label', type: 'text', example: 'e.g. urgent' },
  { key: 'createdAfter', caption: 'Created After', type: 'date', example: '' },
  { key: 'createdBefore', caption: 'Created Before', type: 'date', example: '' },
  { key: 'sampleName', caption: 'Sample Name', type: 'text', example: 'e.g. NA12878' },
  { key: 'projectName', caption: 'Project Name', type: 'text', example: 'e.g. MyProject' },
  { key: 'sequencingId', caption: 'Sequencing ID', type: 'text', example: 'e.g. SEQ-001' },
  { key: 'target', caption: 'Target', type: 'text', example: 'e.g. WGS, exome' },
] as const;

/** Its content stands at the end of the search box's row. */
@Component({
  selector: 'app-sample-filter-bar',
  imports: [FilterSelect, FormField, KeepFocus, NgIcon, QueryOperatorSwitch],
  viewProviders: [provideIcons({ lucideChevronDown, lucideSearch, lucideSlidersHorizontal })],
  host: { class: 'panel block p-3' },
  templateUrl: './sample-filter-bar.component.html',
})
export class SampleFilterBar {
  private readonly api = inject(ApiService);
  private readonly session = inject(AppSignalStateService);
  protected readonly list = inject(SampleList);

  /**
   * Works on the list's own draft signal and not on a copy: search() and goToPage() read that
   * draft, so they see what is typed here.
   */
  protected readonly filterForm = form(this.list.address.draft);
  protected readonly showAdvancedFilters = signal(false);
  protected readonly showMobileFilters = signal(false);
  protected readonly inputs = INPUTS;

  /**
   * Without a user there are no organizations, and the select offers none but a chosen one.
   */
  private readonly organizations = computed(() => this.session.user()?.organizationsTyped ?? []);
  /**
   * Loads again when the organizations change. The empty default gives the computed values below a
   * list to work with before the first answer.
   */
  private readonly users = resource({
    params: this.organizations,
    loader: ({ params }) => assigneeChoices(this.api, params),
    defaultValue: [],
  });

  /** Who has left the organisation may still have cases on the list. */
  private readonly others = computed(() => {
    // These people have an entry from the loaded users already and would otherwise appear twice.
    const staff = new Set(this.users.value().map(({ id }) => id));
    // The empty list makes flatMap skip rows that are assigned to nobody.
    const assignees = this.list.rows().flatMap(({ assignment }) => assignment ?? []);
    // The map is keyed by id, so someone assigned to three rows gives one entry.
    return [...new Map(assignees.map((one) => [one.id, one])).values()].filter(({ id }) => !staff.has(id));
  });

  protected readonly selects = computed(() => {
    // Only these two have options that depend on the data, so only their chosen ids may need an
    // entry added.
    const { assignment, organization } = this.list.address.filters();
    return [
      { key: 'computationalStatus', caption: 'Status', any: 'All Statuses', options: STATUSES },
      {
        key: 'assignment',
        caption: 'Assignment',
        any: 'Any Assignee',
        options: idOptions([...this.users.value(), ...this.others()], assignment),
      },
      {
        key: 'organization',
        caption: 'Organization',
        any: 'Any Organization',
        options: idOptions(this.organizations(), organization),
      },
      {
        key: 'experimentType',
        caption: 'Experiment Type',
        any: 'Any Type',
        options: Object.values(ExperimentType),
      },
    ] as const;
  });

  // A link may set filters, and a closed panel must not hide that.
  protected readonly filterCount = computed(() => Object.keys(filtersSet(this.list.address.filters())).length);
  /**
   * The search text is not counted as an advanced filter: with a text and a status set,
   * filterCount is 2 and this is 1.
   */
  protected readonly advancedCount = computed(() => this.filterCount() - (this.list.address.filters().q ? 1 : 0));
}

/** An id of the address that nobody here has still filters, so it gets an entry too. */
function idOptions(known: readonly { id: number; name?: string }[], chosen: string) {
  // The ids become texts because the filters hold them so, and the comparison below is strict.
  const options = known.map(({ id, name = '' }) => ({ value: String(id), label: name }));
  // An empty choice means no filter and adds nothing; "12" without a match gets the entry "#12".
  const isMissing = chosen && !options.some(({ value }) => value === chosen);
  return isMissing ? [...options, { value: chosen, label: `#${chosen}` }] : options;
}
