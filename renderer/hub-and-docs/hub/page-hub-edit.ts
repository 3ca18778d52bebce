/*
 * Edits the description of one version: the record is loaded by `id`, `draftOf` turns it into form
 * values, and `bodyOf` turns these back into the body of a save. A `Draft` stands between record
 * and form and knows whether there are unsaved changes. Saving and deleting both end in
 * `leaveFor`, and `isReady` is false while either runs or the record is missing.
 */
import { Component, computed, DestroyRef, inject, input, ViewEncapsulation } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { form, FormField, FormRoot, pattern, required } from '@angular/forms/signals';
import { Router } from '@angular/router';
import { NgSelectComponent } from '@ng-select/ng-select';
import { firstValueFrom } from 'rxjs';
import type { HubColumn, HubDatabaseDetails } from '#shared/api/hub';
import { DataLicenseType } from '#shared/enumerations';
import { tidyLabels } from '#shared/sample-labels';
import { askBeforeLeaving, WITHOUT_ASKING } from '../../frame/browser/leave-guard';
import { ToastService } from '../../frame/dialogs/toast-service';
import { TypedText } from '../../frame/directives/typed-text';
import { action } from '../../frame/loading/action';
import { Draft } from '../../frame/loading/draft';
import { InlineError } from '../../frame/loading/inline-error';
import { LoadState } from '../../frame/loading/load-state';
import { keepUpToDate, valueIn } from '../../frame/loading/on-return';
import { Field } from '../../frame/widgets/field';
import { Page } from '../../frame/widgets/page';
import { hubTags, parseHubId, versionId } from './hub-id';
import { HubService } from './hub-service';
import { typedTag } from './typed-tag';

/**
 * Fills the gaps of a record, so the form has a value for each field even when there is no record
 * at all. Labels and columns are copied, which keeps edits out of the loaded record.
 */
function draftOf(record?: HubDatabaseDetails) {
  const { title, species, genome, labels, githubUrl, licenseType, licenseAcceptRequired, columns } =
    record?.description ?? {};
  return {
    title: title ?? '',
    species: species ?? '',
    /** Null for none: the select would show an empty text as a choice. */
    genome: genome || null,
    labels: [...(labels ?? [])],
    githubUrl: githubUrl ?? '',
    /** A bare list would be merged item by item, and have a column twice that two people described. */
    columns: { list: (columns ?? []).map((column): HubColumn => ({ ...column })) },
    descriptionText: record?.descriptionText ?? '',
    publiclyAvailable: record?.publiclyAvailable ?? false,
    licenseAcceptRequired: licenseAcceptRequired ?? false,
    licenseType: licenseType ?? '',
    licenseText: record?.licenseText ?? '',
  };
}

/**
 * Undoes the two shapes that exist only for the form: a genome of null becomes '' again, and `{
 * list: [...] }` becomes the bare list.
 */
function bodyOf({ genome, columns, ...draft }: ReturnType<typeof draftOf>) {
  return { ...draft, genome: genome ?? '', columns: columns.list };
}

/** Edits what is said about one version of a database. Its rows stay as they are. */
@Component({
  selector: 'app-page-hub-edit',
  imports: [Field, FormField, FormRoot, InlineError, LoadState, NgSelectComponent, Page, TypedText],
  styleUrl: '../../frame/widgets/ng-select.css',
  encapsulation: ViewEncapsulation.None,
  templateUrl: './page-hub-edit.component.html',
})
export class PageHubEditComponent {
  private readonly hub = inject(HubService);
  private readonly router = inject(Router);
  private readonly toasts = inject(ToastService);
  private readonly destroyRef = inject(DestroyRef);

  /** The version's full id. */
  readonly id = input<string>();

  protected readonly genomes = ['GRCh38', 'GRCh37'];
  protected readonly hubTags = hubTags;
  protected readonly typedTag = typedTag;
  protected readonly tidyLabels = tidyLabels;
  /**
   * A value such as 'ODC_ODbL' is shown as 'ODC ODbL', but is chosen and saved with its
   * underscore.
   */
  protected readonly licenseTypes = Object.values(DataLicenseType).map((value) => ({
    value,
    label: value.replaceAll('_', ' '),
  }));

  /**
   * While `id` is undefined the resource stays idle and sends no request.
   */
  protected readonly database = rxResource({ params: this.id, stream: ({ params }) => this.hub.findById(params) });
  /**
   * `save` and `deleteDatabase` are declared further down. That works because a computed reads
   * them only when it is first asked, not while the fields are being set.
   */
  protected readonly isReady = computed(
    () => this.database.hasValue() && !this.save.isRunning() && !this.deleteDatabase.isRunning(),
  );
  /** Empty until the record of this very id is there: one database's texts must never be saved into another. */
  private readonly draft = new Draft(
    () => draftOf(this.database.hasValue() ? this.database.value() : undefined),
    bodyOf,
    () => this.database.hasValue() && this.id(),
  );
  /**
   * The form works on the draft's own signal, so what is typed is in the draft without a copying
   * step.
   */
  protected readonly values = this.draft.value;
  protected readonly form = form(
    this.values,
    ({ title, githubUrl }) => {
      required(title);
      pattern(githubUrl, /^https?:\/\/.+$/);
    },
    { submission: { action: () => this.save.run() } },
  );

  /**
   * The caller passes the id, so it stays the same through all steps even if the input changes
   * meanwhile. A failed request throws at the first step, and neither the message nor the
   * navigation follows.
   */
  protected readonly deleteDatabase = action(async (id: string) => {
    await firstValueFrom(this.hub.deleteById(id));
    this.toasts.open(null, { message: 'Database deleted', duration: 15_000 });
    await this.leaveFor(['/hub'], id);
  }, 'The database was not deleted.');

  protected readonly save = action(async () => {
    // Parsed before anything is sent: a missing or malformed id throws here. It also fixes the id
    // for the whole save, however long the request takes.
    const id = parseHubId(this.id() ?? '');
    await this.draft.save((body) => firstValueFrom(this.hub.save({ ...body, id: versionId(id) })));
    await this.leaveFor(['/hub', id.owner, id.name, id.version], versionId(id));
  }, 'The database was not saved.');

  constructor() {
    // Without a record there is nothing of the user's to lose, so leaving needs no question.
    askBeforeLeaving(() => this.database.hasValue() && this.draft.isUnsaved());
    keepUpToDate({
      shown: () => valueIn(this.database),
      read: () => this.hub.findById(this.id() ?? ''),
      show: (stored) => this.database.set(stored),
    });
  }

  /** Unless the user has gone elsewhere meanwhile. */
  private async leaveFor(next: string[], id: string): Promise<void> {
    // The page may be gone, or may show another id by now: a save of 'ana/a:1' that ends while
    // 'ana/b:1' is open must not pull the user away. For a save, this needs `versionId` to give
    // back exactly the text that `parseHubId` took apart.
    if (!this.destroyRef.destroyed && this.id() === id) await this.router.navigate(next, WITHOUT_ASKING);
  }
}
