/*
 * Shows the shell commands that pull a database and annotate a VCF file with it, set between
 * explanatory paragraphs. What varies derives from the one `id` input: the computed `commands`
 * builds four blocks from it, and the template gives each to a markdown block. The links come from
 * the environment and are read once, when the component is created.
 */
import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { environment } from '../../frame/boot/environment';
import { ExternalLinkComponent } from '../../frame/widgets/external-link';
import { MarkdownBlock } from '../../frame/widgets/markdown-block';
import { Notice } from '../../frame/widgets/notice';
import { annotateCommand, pullCommand, shellBlock } from './hub-commands';

/** How the maker's client takes a database. */
@Component({
  selector: 'app-hub-usage',
  imports: [ExternalLinkComponent, MarkdownBlock, Notice, RouterLink],
  template: `
    <div class="max-w-4xl space-y-3">
      <h2 class="text-section">Usage</h2>
      <app-notice tone="info" icon>
        <p>
          Currently this page shows only how to pull the database and annotate your VCF file with the Java Mirevo
          Client. Find out more information in
          <app-external-link [href]="formatUrl">the Mirevo Hub documentation</app-external-link>.
        </p>
        <p>
          The client is not part of this installation.
          <app-external-link [href]="startUrl">How to do without it</app-external-link>
        </p>
      </app-notice>
      <p>
        First download the newest Mirevo Client from <app-external-link [href]="releasesUrl">GitHub</app-external-link>.
        To run, you have to install Java 21 or newer.
      </p>
      <p>
        Use the following command to pull this database. This may require you to login in Mirevo using the API key. Read
        more <a routerLink="/about/api-account" class="link link-primary link-hover">here</a>.
      </p>
      <app-markdown [data]="commands().pullVersion" />
      <p>You don't have to specify the version if you want to pull the latest one (this is probably what you want).</p>
      <app-markdown [data]="commands().pullLatest" />
      <p>
        After pulling the database, you can use it in your analysis. For example, you can use it in Mirevo Client to
        annotate your VCF file.
      </p>
      <app-markdown [data]="commands().annotate" />
      <p>Hint 1: if you did not pull annotations yet, they will be automatically downloaded now.</p>
      <p>Hint 2: you can omit version here, the latest localy available version will be used.</p>
      <p>Hint 3: you can add multiple annotations at once. They should be space delimited, .</p>
      <app-markdown [data]="commands().annotateWithSeveral" />
    </div>
  `,
})
export class HubUsage {
  /** The version's full id. */
  readonly id = input.required<string>();

  protected readonly formatUrl = environment.hubDocs.format;
  protected readonly startUrl = environment.hubDocs.start;
  protected readonly releasesUrl = environment.clientReleasesUrl;
  protected readonly commands = computed(() => {
    const id = this.id();
    // `split` gives at least one item here, so the default is never used and only settles the
    // type. An id without a colon stays whole, and both pull blocks are then the same.
    const [anyVersion = ''] = id.split(':');
    // Example ids, one without a version and one with, to show that both forms can stand in one
    // command.
    const others = ['other/annotation-without-version-specified', 'yet-another/different-annotation:2.0.0'];
    return {
      pullVersion: shellBlock(pullCommand(id)),
      pullLatest: shellBlock(pullCommand(anyVersion)),
      annotate: shellBlock(annotateCommand(id)),
      annotateWithSeveral: shellBlock(annotateCommand(anyVersion, ...others)),
    };
  });
}
