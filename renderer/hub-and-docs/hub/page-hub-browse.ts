/*
 * Searches the hub with a form whose first values come from the address. Typing changes only
 * `draft`; a submit copies it into `searched`, and that change makes `results` rewrite the address
 * and ask the service. The first search needs no submit, since `searched` begins as a copy of the
 * initial draft.
 */
import { Location } from '@angular/common';
import { Component, inject, input, linkedSignal, untracked, ViewEncapsulation } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { RouterLink } from '@angular/router';
import { NgSelectComponent } from '@ng-select/ng-select';
import { queryString } from '#shared/api/outgoing';
import { AnnotationKeyType, UploadedFileState } from '#shared/enumerations';
import { LoadState } from '../../frame/loading/load-state';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { Field } from '../../frame/widgets/field';
import { Section } from '../../frame/widgets/section';
import { DatabasesList } from './databases-list';
import { hubTags } from './hub-id';
import { HubService } from './hub-service';
import { typedTag } from './typed-tag';

/** Finds databases by a form that stands in the address. */
@Component({
  selector: 'app-page-hub-browse',
  imports: [DatabasesList, Field, FormField, FormRoot, LoadState, NgSelectComponent, RouterLink, Section],
  styleUrl: '../../frame/widgets/ng-select.css',
  encapsulation: ViewEncapsulation.None,
  host: { class: 'mx-auto grid w-full max-w-7xl items-start gap-4 p-4 sm:p-6 md:grid-cols-[18rem_minmax(0,1fr)]' },
  templateUrl: './page-hub-browse.component.html',
})
export class PageHubBrowseComponent {
  private readonly hub = inject(HubService);
  private readonly location = inject(Location);
  protected readonly user = inject(AppSignalStateService).user;

  readonly name = input<string>();
  readonly type = input<string>();
  readonly owner = input<string>();
  readonly species = input<string>();
  readonly genome = input<string>();
  readonly status = input<string>();

  protected readonly types = Object.values(AnnotationKeyType);
  protected readonly statuses = Object.values(UploadedFileState);
  protected readonly hubTags = hubTags;
  protected readonly typedTag = typedTag;

  /** Starts from the address, which is read once: later it only follows. */
  private readonly draft = linkedSignal(() =>
    untracked(() => ({
      name: this.name() ?? '',
      tags: [] as string[],
      type: this.type() ?? '',
      owner: this.owner() ?? '',
      species: this.species() ?? '',
      genome: this.genome() ?? '',
      status: this.status() || 'ACTIVE',
    })),
  );
  /**
   * The empty schema checks nothing, so a form with blank fields can be submitted too. The copy
   * matters: setting the same object again would not count as a change, and submitting unchanged
   * fields would not repeat the search.
   */
  protected readonly form = form(this.draft, () => {}, {
    submission: { action: async () => this.searched.set({ ...this.draft() }) },
  });

  /**
   * Read untracked, or each keystroke in the form would start a search.
   */
  private readonly searched = linkedSignal(() => untracked(this.draft));
  protected readonly results = rxResource({
    params: this.searched,
    stream: ({ params: { tags, ...fields } }) => {
      // Blank fields go neither into the address nor into the request: with only a name 'x' and
      // the status 'ACTIVE', just these two remain.
      const filled = Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== ''));
      // The address holds the tags as one text, ['a', 'b'] as 'a,b', while the request keeps the
      // list. Without tags the spread of `false` adds no key.
      const address = queryString({ ...filled, ...(tags.length > 0 && { tags: tags.join(',') }) });
      // Replaces the current history entry, so searches do not pile up behind the Back button. The
      // entry's state is handed on because it would otherwise be overwritten.
      this.location.replaceState('/hub/_browse', address, this.location.getState());
      return this.hub.browse({ ...filled, tags });
    },
  });
}
