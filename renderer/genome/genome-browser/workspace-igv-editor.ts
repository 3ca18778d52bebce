import { Component, computed, inject } from '@angular/core';
import { WorkspaceStore } from '../../notebook/record/workspace-store';
import { toSeedTracks } from '../../notebook/tracks/seed-tracks';
import { IgvViewerComponent } from './igv-viewer';

/** The workspace's one IGV tab. While the workspace has no tracks, it starts with the sample's first alignment. */
@Component({
  selector: 'app-workspace-igv-editor',
  imports: [IgvViewerComponent],
  host: { class: 'block min-h-0' },
  template: `<app-igv-viewer [seedTracks]="seedTracks()" />`,
})
export class WorkspaceIgvEditor {
  private readonly workspace = inject(WorkspaceStore);

  protected readonly seedTracks = computed(() => {
    const [first] = this.workspace.bamFiles();
    return toSeedTracks(first?.samplePublicId, first?.location, first?.fileType, first?.displayName, first?.path);
  });
}
