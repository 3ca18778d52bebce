/*
 * Shows the user's samples as the address describes them, and lets them be filtered, ticked and
 * given commands. The address is the source of truth: a change of its query parameters makes the
 * shared state fetch the list, and the form edits a draft that is written back to it. The state
 * outlives this page, so a command goes on when the user leaves.
 */
import { Component, computed, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { form, FormField } from '@angular/forms/signals';
import { ActivatedRoute, type ParamMap, RouterLink } from '@angular/router';
import type { ComputationalStatus } from '#shared/sample';
import { environment } from '../../frame/boot/environment';
import { injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { SeoTagsService } from '../../frame/browser/seo-tags-service';
import { NumberFormatPipe } from '../../frame/format/number-pipes';
import { InlineError } from '../../frame/loading/inline-error';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Notice } from '../../frame/widgets/notice';
import { Page } from '../../frame/widgets/page';
import { ScreenState } from '../../frame/widgets/screen-state';
import { Section } from '../../frame/widgets/section';
import { SignInToSeeComponent } from '../../frame/widgets/sign-in-to-see';
import { addressForm, pageIn } from '../address-form';
import { LabelsSelect } from '../labels-select';
import { organizationNames } from '../list/sample-sorting';
import { QueryOperatorSwitch } from '../query-operator-switch';
import { SelectAll } from '../select-all';
import { addressOf, filtersIn } from './my-samples-search';
import { MysamplesState } from './mysamples-state';
import { SampleCommandBox } from './sample-command-box';

/**
 * A status without an entry here gets no colour classes.
 */
const STATUS_COLORS: Partial<Record<ComputationalStatus, string>> = {
  OK: 'bg-sample-ok text-black',
  NO_CNV: 'bg-sample-no-cnv text-black',
  NO_MDB: 'bg-sample-no-mdb text-black',
};

/**
 * The classes in `look` hide a figure on narrow windows; `ge20` has none and so stays visible at
 * any width.
 */
const FIGURES = [
  { key: 'meanCov', caption: 'mean', look: 'max-sm:hidden' },
  { key: 'ge10', caption: 'ge10', look: 'max-lg:hidden' },
  { key: 'ge20', caption: 'ge20', look: '' },
  { key: 'pctMapped', caption: 'map%', look: 'max-sm:hidden' },
  { key: 'reads', caption: 'reads', look: 'max-lg:hidden' },
] as const;

@Component({
  selector: 'app-page-mysamples',
  imports: [
    FormField,
    InlineError,
    LabelsSelect,
    Notice,
    NumberFormatPipe,
    Page,
    QueryOperatorSwitch,
    RouterLink,
    SampleCommandBox,
    ScreenState,
    Section,
    SelectAll,
    SignInToSeeComponent,
  ],
  host: { class: 'flex flex-1 flex-col' },
  templateUrl: './page-mysamples.component.html',
})
export class PageMysamplesComponent {
  protected readonly session = inject(AppSignalStateService);
  protected readonly state = inject(MysamplesState);

  protected readonly address = addressForm({ read: filtersIn, write: addressOf, pauseMs: 500 });
  protected readonly searchForm = form(this.address.draft);
  protected readonly kwt = environment.kwt;
  protected readonly statusColors = STATUS_COLORS;
  protected readonly figures = FIGURES;
  protected readonly organizationNames = organizationNames;

  // Whatever the address filters by has an entry, so that it can be seen and cleared.
  protected readonly statuses = computed(() =>
    [...new Set(['NO_MDB', 'NO_MITO', 'NO_CNV', 'OK', this.address.filters().status])].filter(Boolean),
  );
  protected readonly otherAssignee = computed(() => {
    const { assignment } = this.address.filters();
    // With a user whose id is 12, the assignments "0" and "12" give undefined and "7" gives "7".
    // When nobody is signed in, anything but "0" counts as another assignee.
    return [0, this.session.user()?.id].includes(Number(assignment)) ? undefined : assignment;
  });

  constructor() {
    inject(SeoTagsService).noindexNofollow();
    // On the server nothing is fetched; the list is loaded in the browser.
    if (!injectIsBrowser()) return;
    inject(ActivatedRoute)
      .queryParamMap.pipe(takeUntilDestroyed())
      .subscribe((params) => this.fetchSamples(params));
  }

  /** Drops every filter but these two. */
  protected async submit(): Promise<void> {
    const { query, includeDeleted } = this.address.draft();
    // A successful change of address leaves the fetching to the subscription in the constructor.
    // Otherwise nothing would load, so the draft is set back to the address's filters and the list
    // is fetched here, which lets a repeated submit serve as a reload.
    if (await this.address.go({ q: query, includeDeleted })) return;
    this.address.draft.set(this.address.filters());
    this.fetchSamples(this.address.params());
  }

  /**
   * The state has to take the click first, since the box is then set from the resulting selection.
   */
  protected selectSampleClick({ shiftKey }: MouseEvent, id: number, box: HTMLInputElement): void {
    this.state.clickSample(id, shiftKey);
    // The browser has unticked a box that a range leaves ticked, and the binding sees no change.
    box.checked = this.state.selectedIds().has(id);
  }

  /**
   * The page number is read apart from the filters, because a change of filters does not carry it
   * along.
   */
  private fetchSamples(params: ParamMap): void {
    this.state.fetchSamples({ ...filtersIn(params), page: pageIn(params) });
  }
}
