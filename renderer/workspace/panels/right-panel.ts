/*
 * Shows the chosen variant in one of two tabs, its details or its raw properties.
 * RightPanelService supplies the id, type, genome and properties, and the computed signals turn
 * them into the branch the template takes. A missing genome is tested first, then whether the
 * variant has no page, and only then is the CNV or the variant page picked. Both pages are used
 * inside defer blocks only, which lets them load on demand; using one elsewhere in this component
 * would pull it into the eager bundle.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  inject,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideMaximize2, lucideMousePointerClick } from '@ng-icons/lucide';
import { ScreenState } from '../../frame/widgets/screen-state';
import { LayoutStore } from '../../notebook/layout/layout-store';
import { RightPanelService } from '../../notebook/view/right-panel-service';
import { isRangeBasedVariantType } from '../../table/rows/variant-type';
import { variantWithoutPage } from '../../table/rows/without-page';
import { PageCnvComponent } from '../../variant/cnv/page-cnv';
import { PageVariantComponent } from '../../variant/page-variant';
import { type PanelTab, PanelTabBar } from '../bars/panel-tab-bar';
import { AssumedGenomeNotice } from './assumed-genome-notice';
import { DetailsWithoutPage } from './details-without-page';
import { PropertiesTable } from './properties-table';

/**
 * Ties the tab bar's ids to the active tab, so a misspelt id does not compile.
 */
type TabId = 'details' | 'properties';

/** The variant that was last chosen for details. Outside a workspace none ever is. */
@Component({
  selector: 'app-variants-table-right-panel',
  imports: [
    AssumedGenomeNotice,
    DetailsWithoutPage,
    NgIcon,
    PageCnvComponent,
    PageVariantComponent,
    PanelTabBar,
    PropertiesTable,
    ScreenState,
  ],
  viewProviders: [provideIcons({ lucideMaximize2, lucideMousePointerClick })],
  host: { class: 'flex h-full min-h-0 flex-col bg-base-100' },
  template: `
    <app-panel-tab-bar
      [tabs]="tabs"
      [activeTabId]="activeTab()"
      (tabActivated)="activeTab.set($event)"
      (closePanel)="closePanel.emit()"
    />
    <div #body class="flex min-h-0 flex-1 flex-col gap-1 overflow-y-auto" role="tabpanel">
      @if (activeTab() === 'details' && selection() && service?.isGenomeAssumed()) {
        <app-assumed-genome-notice class="mx-3 mt-2 text-xs" />
      }
      @if (activeTab() === 'properties') {
        <app-properties-table [properties]="properties()" />
      } @else if (selection() && !selection()?.genome) {
        <app-screen-state
          state="loading"
          heading="Loading..."
          detail="The file is still to say which genome it is on."
        />
      } @else if (withoutPage(); as variant) {
        <app-details-without-page
          [variant]="variant"
          [genome]="selection()?.genome ?? 'hg38'"
          [properties]="properties()"
        />
      } @else if (selection(); as variant) {
        <button
          type="button"
          class="z-1 mx-3 mt-2 flex link items-center gap-1 self-end text-xs link-primary link-hover"
          (click)="openInTab()"
        >
          <ng-icon name="lucideMaximize2" />Open fullscreen
        </button>
        @if (variant.isRange) {
          @defer (on immediate) {
            <app-page-cnv [range]="variant.id" [genome]="variant.genome ?? 'hg38'" />
          } @error {
            <app-screen-state state="failed" heading="The CNV page could not be loaded." />
          }
        } @else {
          @defer (on immediate) {
            <app-page-variant class="-mt-3" [query]="variant.id" [genome]="variant.genome ?? 'hg38'" />
          } @error {
            <app-screen-state state="failed" heading="The variant page could not be loaded." />
          }
        }
      } @else {
        <app-screen-state
          state="empty"
          icon="lucideMousePointerClick"
          heading="Details"
          detail="Select a variant to see details"
        />
      }
    </div>
  `,
})
export class RightPanelComponent {
  readonly closePanel = output();

  /**
   * Optional, as is the layout store, so that the panel also renders where no workspace provides
   * them.
   */
  protected readonly service = inject(RightPanelService, { optional: true });
  private readonly layoutStore = inject(LayoutStore, { optional: true });
  /**
   * The element stands outside the template's conditions, so the required query finds it whichever
   * branch is shown.
   */
  private readonly body = viewChild.required<ElementRef<HTMLElement>>('body');

  protected readonly tabs: readonly PanelTab<TabId>[] = [
    { id: 'details', label: 'Details' },
    { id: 'properties', label: 'Properties' },
  ];
  /**
   * Kept when another variant is chosen, so a user reading properties stays on that tab.
   */
  protected readonly activeTab = signal<TabId>('details');
  protected readonly properties = computed(() => this.service?.variantDetailsProperties() ?? []);
  /**
   * Undefined without a service or an id, which leads to the prompt to select a variant. The
   * genome may still be missing while the rest is known, and the template then shows a loading
   * state. A change of id, type or genome yields a new object, which also triggers the scroll
   * effect below.
   */
  protected readonly selection = computed(() => {
    const id = this.service?.variantDetailsId();
    if (!this.service || !id) return undefined;
    // Decides both which page is shown here and which tab openInTab opens, so the two cannot
    // disagree.
    const isRange = isRangeBasedVariantType(this.service.variantDetailsType());
    return { id, isRange, genome: this.service.variantDetailsGenome() };
  });
  /**
   * Judged by the id alone and ahead of the range test. The range type NUCLEAR_SV with the id
   * 17-29422327-N-<DEL> therefore gets the substitute view and not the CNV page.
   */
  protected readonly withoutPage = computed(() => variantWithoutPage(this.selection()?.id ?? ''));

  constructor() {
    // Another variant is read from its name on.
    afterRenderEffect(() => {
      // Reading the selection makes it the effect's dependency. The scroll position belongs to the
      // shared body element, so without the reset the next variant would open at the depth the
      // last one was left at.
      if (this.selection()) this.body().nativeElement.scrollTop = 0;
    });
  }

  protected openInTab(): void {
    const variant = this.selection();
    // Turns false into undefined, so the flag is handed to the layout store only when the genome
    // really is assumed.
    const isAssumed = this.service?.isGenomeAssumed() || undefined;
    // Without a selection or a layout store the call does nothing.
    if (variant?.isRange) this.layoutStore?.openCnvTab(variant.id, variant.genome, isAssumed);
    else if (variant) this.layoutStore?.openVariantTab(variant.id, variant.genome, isAssumed);
  }
}
