/*
 * Shows one fixed sample with tabs and an activity timeline that takes new comments. The sample
 * stays constant, while the events sit in a signal that starts with the shared demo list. Adding a
 * comment puts a longer list into that signal, and the computed timeline turns the events into
 * entries again. The added comments live in the component, so they are gone once it is created
 * anew.
 */
import { DatePipe, formatDate } from '@angular/common';
import { Component, computed, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { NgIcon, provideIcons } from '@ng-icons/core';
import {
  lucideChartColumn,
  lucideEllipsis,
  lucideFile,
  lucideFileText,
  lucideFolder,
  lucideLock,
  lucidePaperclip,
  lucidePlus,
  lucideRefreshCw,
  lucideTriangleAlert,
  lucideUserPlus,
  lucideWrench,
} from '@ng-icons/lucide';
import { Section } from '../../frame/widgets/section';
import { getCompStatusColor, getStatusColor } from '../../notebook/sample/sample-status-colors';
import { ToTop } from '../parts/to-top';
import { ActivityTimeline, type TimelineEntry } from './activity-timeline';
import { type SampleEvent, SAMPLE, SAMPLE_EVENTS } from './sample-page-data';
import { TabStrip } from './tab-strip';

/**
 * The count of files is written out and has to agree with the files of SAMPLE.
 */
const TABS = [
  { id: 'overview', label: 'Overview', icon: lucideFileText },
  { id: 'files', label: 'Files', count: 3, icon: lucideFolder },
  { id: 'qc', label: 'QC & Statistics', icon: lucideChartColumn },
];

/** The page of one sample, with its activity beside the facts. Only tabs and comments work. */
@Component({
  selector: 'app-sample-page-mockup',
  imports: [ActivityTimeline, DatePipe, FormField, NgIcon, Section, TabStrip, ToTop],
  viewProviders: [
    provideIcons({
      lucideEllipsis,
      lucideFile,
      lucideLock,
      lucidePaperclip,
      lucidePlus,
      lucideRefreshCw,
      lucideUserPlus,
    }),
  ],
  host: { class: 'flex flex-col gap-4 wrap-anywhere' },
  templateUrl: './sample-page-mockup.component.html',
})
export class SamplePageMockupComponent {
  protected readonly sample = SAMPLE;
  protected readonly tabs = TABS;
  protected readonly getStatusColor = getStatusColor;
  protected readonly getCompStatusColor = getCompStatusColor;

  protected readonly activeTab = signal('overview');
  protected readonly newComment = signal('');
  /**
   * The form works on the signal itself, so typing writes to newComment, and clearing newComment
   * empties the field.
   */
  protected readonly commentField = form(this.newComment);

  private readonly events = signal(SAMPLE_EVENTS);
  protected readonly timeline = computed(() => this.events().map(timelineEntry));

  protected addComment(): void {
    const content = this.newComment();
    // Blanks alone add nothing and stay in the field. Other text is stored untrimmed.
    if (!content.trim()) return;
    const now = new Date();
    // A new array is needed, since a signal compares by identity and would not notice a push into
    // the old one. The id is the time in milliseconds, far above the small ids of the demo events.
    this.events.update((events) => [
      ...events,
      { id: now.getTime(), type: 'comment', author: 'Current User', content, timestamp: now },
    ]);
    this.newComment.set('');
  }
}

function timelineEntry({ id, type, author, content, timestamp }: SampleEvent): TimelineEntry {
  // The first two characters of the author make the text: "Current User" gives "CU", and "Dr.
  // Marit Solheim" gives "DR".
  const avatars = {
    comment: { text: author.slice(0, 2).toUpperCase() },
    system: { icon: lucideWrench },
    alert: { icon: lucideTriangleAlert, look: 'text-warning' },
  };
  // Angular has the data of en-US built in, while other locales must be registered first. The
  // first demo event gives "Oct 15, 9:30 AM".
  const when = formatDate(timestamp, 'MMM d, h:mm a', 'en-US');
  return { id, author, when, avatar: avatars[type], content, isMarkup: type !== 'comment' };
}
