/*
 * Draws the landing page and turns its clicks into calls on the shared Sandbox, keeping no state
 * of its own. The start buttons are drawn from a list of actions, the recent files from a signal,
 * and the walkthrough cards are bound both ways to signals that live in the Sandbox. A click that
 * opens a file or the folder sets activeView there, and this page doesn't navigate by itself. When
 * the recent files are cleared, the "Clear" button goes and the list shows its empty text. A
 * change of completed steps also writes a log line, while expanding a card does not.
 */
import { Component, inject } from '@angular/core';
import { NgIcon, provideIcons } from '@ng-icons/core';
import { lucideCircleHelp, lucideFilePlus, lucideFolder } from '@ng-icons/lucide';
import { WalkthroughCard } from '../../../workspace/home/walkthrough-card';
import { Sandbox } from './sandbox';

/** The ways into the workspace. The shortcuts are labels only. */
@Component({
  selector: 'app-sandbox-start-page',
  imports: [NgIcon, WalkthroughCard],
  viewProviders: [provideIcons({ lucideCircleHelp, lucideFilePlus, lucideFolder })],
  host: { class: 'block bg-canvas' },
  template: `
    <div class="mx-auto flex max-w-5xl flex-col gap-8 px-6 py-8">
      <header>
        <h1 class="text-title">Mirevo</h1>
        <p class="text-muted">Somatic & Germline genomic file analyzer environment.</p>
      </header>

      <div class="grid gap-x-10 gap-y-8 md:grid-cols-12">
        <div class="min-w-0 space-y-8 md:col-span-7">
          <section>
            <h2 class="eyebrow mb-2">Start</h2>
            <div class="grid grid-cols-1 gap-2">
              @for (action of actions; track action.label) {
                <button type="button" class="btn h-11 gap-3 bg-base-100 px-4 hover:bg-base-200" (click)="action.run()">
                  <ng-icon size="18" class="text-primary!" [name]="action.icon" />
                  <span class="min-w-0 flex-1 truncate text-left">{{ action.label }}</span>
                  <kbd class="font-sans text-xs font-normal text-muted">{{ action.shortcut }}</kbd>
                </button>
              }
            </div>
          </section>

          <section>
            <div class="mb-2 flex h-5 items-center justify-between">
              <h2 class="eyebrow">Recent</h2>
              @if (sandbox.recentFiles().length) {
                <button type="button" class="text-button" (click)="sandbox.clearRecent()">Clear</button>
              }
            </div>
            <ul class="panel p-1">
              @for (file of sandbox.recentFiles(); track file.path) {
                <li>
                  <button
                    type="button"
                    class="flex w-full items-center gap-3 rounded-field px-2 py-1.5 text-left hover:bg-base-200"
                    (click)="sandbox.loadRecentFile(file)"
                  >
                    <span class="min-w-0 flex-1">
                      <span class="block truncate font-medium">{{ file.name }}</span>
                      <span class="block truncate text-xs text-muted">{{ file.path }}</span>
                    </span>
                    <span class="text-xs whitespace-nowrap text-muted">{{ file.lastOpened }}</span>
                  </button>
                </li>
              } @empty {
                <li class="px-4 py-6 text-center text-muted italic">No recently accessed bio-tracks.</li>
              }
            </ul>
          </section>
        </div>

        <section class="min-w-0 space-y-2 md:col-span-5">
          <h2 class="eyebrow">Walkthroughs</h2>
          <p class="pb-1 text-muted">Interactive walkthrough guides to master your sequencing visualizers.</p>
          @for (walkthrough of sandbox.walkthroughs; track walkthrough.id) {
            <app-walkthrough-card
              [walkthrough]="walkthrough"
              [(expanded)]="walkthrough.expanded"
              [(completedSteps)]="walkthrough.completedSteps"
              (completedStepsChange)="sandbox.addLog('success', 'Walkthrough checklist updated.')"
            />
          }
        </section>
      </div>

      <footer class="panel flex flex-wrap items-center gap-x-4 gap-y-1 px-4 py-2.5">
        <p class="min-w-0 flex-1 basis-80">
          <span class="mr-1.5 inline-block size-2 rounded-full bg-info"></span><strong>News:</strong> Integrated ClinVar
          live variant annotations directly with the integrated Mirevo annotation sandbox.
        </p>
        <button type="button" class="text-button" (click)="sandbox.loadMockWorkspace()">
          Load interactive workspace folder →
        </button>
      </footer>
    </div>
  `,
})
export class StartPage {
  /**
   * The Sandbox is not provided in root, so this page needs an ancestor that provides it, and
   * shares that instance with the other views below the same provider. Because walkthrough
   * progress is kept there, it outlasts this component if the page is destroyed and drawn again.
   */
  protected readonly sandbox = inject(Sandbox);
  /**
   * The template tracks these by label, so labels have to differ. Each icon has to be among those
   * given to provideIcons above, or it can't be found by name. The run functions are arrows, which
   * keeps "this" bound to the page when the template calls action.run().
   */
  protected readonly actions = [
    {
      label: 'Open Genetics Data File (VCF, BED)...',
      shortcut: 'Ctrl+O',
      icon: 'lucideFilePlus',
      // Raises the flag for the file picker and opens nothing yet. Sandbox.importSimulatedTrack
      // lowers it again once a file is passed to it.
      run: () => this.sandbox.showFilePickerModal.set(true),
    },
    {
      label: 'Open Workspace Folder...',
      shortcut: 'Ctrl+K Ctrl+O',
      icon: 'lucideFolder',
      // Does the same as the button in the footer: marks the workspace as loaded and opens
      // README.md, which switches activeView to 'workspace'.
      run: () => this.sandbox.loadMockWorkspace(),
    },
    {
      label: 'Interactive Reference Guides',
      shortcut: 'Ctrl+Shift+H',
      icon: 'lucideCircleHelp',
      // Writes a tip to the log and leaves view and file as they are.
      run: () => this.sandbox.addLog('info', 'Interactive tip: Hold Ctrl+O to prompt virtual system file selections.'),
    },
  ];
}
