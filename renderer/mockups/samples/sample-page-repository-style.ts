/*
 * Keeps the state of a page for one fixed sample, with its jobs, reads and activity. Only the open
 * tab and the reads can change, so these are signals. Assignments, statistics and tags are worked
 * out once, when the component is created. Selecting reads replaces the list in its signal and
 * leaves the shared sample data as it was.
 */
import { DatePipe } from '@angular/common';
import { Component, computed, signal } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideBuilding2, lucideCheck, lucideFile, lucidePlay } from '@ng-icons/lucide';
import { formatBytes } from '../../samples/sample-file-entry';
import { initials } from '../parts/initials';
import { ActivityTimeline } from './activity-timeline';
import { ACTIVITY, JOBS, type ReadFile, REPOSITORY_SAMPLE } from './repository-sample-data';
import { TabStrip } from './tab-strip';

export { ExperimentType } from '#shared/enumerations';

/**
 * A status that is not listed here or in JOB_COLORS gets an empty class from the methods below.
 */
const ANALYSIS_COLORS = new Map([
  ['COMPLETED', 'text-success'],
  ['IN_REVIEW', 'text-warning'],
  ['PROCESSING', 'text-info'],
]);

const JOB_COLORS = new Map([
  ['success', 'text-success'],
  ['running', 'text-info'],
  ['failed', 'text-error'],
  ['pending', 'text-muted'],
]);

/** The page of one sample, laid out like that of a project in a source-code repository. */
@Component({
  selector: 'app-sample-page-repository-style-mockup',
  imports: [ActivityTimeline, DatePipe, NgIcon, TabStrip],
  viewProviders: [provideIcons({ lucideBuilding2, lucideCheck, lucideFile, lucidePlay })],
  host: { class: 'panel block wrap-anywhere' },
  templateUrl: './sample-page-repository-style.component.html',
})
export class SamplePageRepositoryStyleComponent {
  protected readonly sample = REPOSITORY_SAMPLE;
  protected readonly jobs = JOBS;
  protected readonly activity = ACTIVITY;
  protected readonly initials = initials;

  protected readonly activeTab = signal('overview');
  protected readonly reads = signal<readonly ReadFile[]>(REPOSITORY_SAMPLE.reads ?? []);
  /**
   * Computed for the sake of the reads, whose count follows the signal. The count of jobs is
   * constant.
   */
  protected readonly tabs = computed(() => [
    { id: 'overview', label: 'Overview' },
    { id: 'jobs', label: 'Pipeline Jobs', count: JOBS.length },
    { id: 'reads', label: 'Reads & Files', count: this.reads().length },
  ]);

  /**
   * Fields are set in the order in which they are written, so sample has to stay above this one.
   * An assignment of the sample itself wins, and the one in its summary counts only where that is
   * null or undefined. If both are absent, the name is undefined.
   */
  protected readonly assignments = [
    { role: 'Owner', name: this.sample.summary.owner?.name, look: 'text-primary' },
    {
      role: 'Assigned Lead',
      name: (this.sample.assignment ?? this.sample.summary.assignment)?.name,
      look: 'text-accent',
    },
    {
      role: 'Review Assignment',
      name: (this.sample.reviewAssignment ?? this.sample.summary.reviewAssignment)?.name,
      look: 'text-success',
    },
  ];
  /**
   * Puts a blank before each capital: "meanCoverage" gives "mean Coverage". A key that starts with
   * a capital would get a leading blank, which trim removes. Capitals in a row are set apart one
   * by one.
   */
  protected readonly statistics = Object.entries(this.sample.statistics ?? {}).map(([key, value]) => ({
    label: key.replaceAll(/[A-Z]/g, ' $&').trim(),
    value,
  }));
  protected readonly tags = Object.entries(this.sample.tags ?? {});

  protected analysisColor(status: string): string {
    return ANALYSIS_COLORS.get(status) ?? '';
  }

  protected jobColor(status: string): string {
    return JOB_COLORS.get(status) ?? '';
  }

  protected sizeOf({ fileSize }: ReadFile): string {
    return formatBytes(fileSize, 2);
  }

  /**
   * Without a second argument all reads get the value, otherwise just that one. It is found by
   * identity, so it must come from the current list: an object from before its last change matches
   * nothing, and no read is altered.
   */
  protected selectReads(selected: boolean, only?: ReadFile): void {
    this.reads.update((reads) => reads.map((read) => (only && read !== only ? read : { ...read, selected })));
  }
}
