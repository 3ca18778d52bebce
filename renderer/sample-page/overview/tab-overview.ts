import { Component, computed, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCode } from '@ng-icons/lucide';
import { SAMPLE_FACTS } from '#shared/api/sample-facts';
import { DialogService } from '../../frame/dialogs/dialog-service';
import { LoadState } from '../../frame/loading/load-state';
import { UnsentTexts } from '../../frame/loading/unsent-texts';
import { Section } from '../../frame/widgets/section';
import { SamplePublicService } from '../../notebook/sample/sample-public-service';
import { SampleTimeline } from '../activity/sample-timeline';
import { PipelineJobs } from '../jobs/pipeline-jobs';
import { Failures } from '../failures';
import { AssignmentsPanel } from './assignments-panel';
import { DetailsPanel } from './details-panel';
import { LabelsEditor } from './labels-editor';
import { PhenotypeEditor } from './phenotype-editor';
import { WorkspacesPanel } from './workspaces-panel';

/**
 * One sample on one screen, in the sample's page and in a workspace. The sections exist only while the store has a
 * record: so none can write over what has not loaded, and none takes its draft along to the next sample.
 */
@Component({
  selector: 'app-tab-overview',
  imports: [
    AssignmentsPanel,
    DetailsPanel,
    Failures,
    LabelsEditor,
    LoadState,
    NgIcon,
    PhenotypeEditor,
    PipelineJobs,
    RouterLink,
    SampleTimeline,
    Section,
    WorkspacesPanel,
  ],
  viewProviders: [provideIcons({ lucideCode })],
  host: { class: '@container isolate block' },
  templateUrl: './tab-overview.component.html',
})
export class TabOverview {
  private readonly dialogs = inject(DialogService);
  private readonly unsentTexts = inject(UnsentTexts);
  protected readonly store = inject(SamplePublicService);

  protected readonly facts = SAMPLE_FACTS;
  /** One for each sample. A reload that fails does not take a half-written comment. */
  protected readonly comment = computed(() => this.unsentTexts.of('sample comment', this.store.sampleId()));

  protected readonly family = computed(() => {
    const [trio, pair] = [this.store.trioDetails(), this.store.pairDetails()];
    if (trio) {
      const members = [
        { role: 'Child (proband)', sample: trio.child },
        { role: 'Mother', sample: trio.mother },
        { role: 'Father', sample: trio.father },
      ];
      return { heading: 'Trio — Family Members', members };
    }
    const members = [
      { role: 'Wild-type', sample: pair?.wild },
      { role: 'Modified', sample: pair?.modified },
    ];
    return pair && { heading: 'Pair — Sample Comparison', members };
  });

  protected async openApiQueryDialog(publicId: string): Promise<void> {
    const { AnalysisApiQueryDialog } = await import('./analysis-api-query-dialog');
    await this.dialogs.open(AnalysisApiQueryDialog, publicId);
  }
}
