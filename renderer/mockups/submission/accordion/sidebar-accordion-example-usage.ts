/*
 * Fills the shared accordion with four fixed panels, from a file explorer to extensions, to show
 * it at the size of a side bar. Each panel is a template with a title and an icon, so its content
 * is inert until the accordion renders it. Nothing inside works: the search input is bound to
 * nothing and the file names are plain text. The height is given twice, as an input of 500 and as
 * the class h-125!, which is 500 pixels at the usual root font size, so the two should change
 * together.
 */
import { Component } from '@angular/core';
import { AccordionComponent, AccordionItemDirective } from '../../../frame/widgets/accordion';

/** The shared accordion as the side bar of a code editor. */
@Component({
  selector: 'app-sidebar-accordion-example-usage',
  imports: [AccordionComponent, AccordionItemDirective],
  host: { class: 'panel inline-block max-w-full p-4' },
  template: `
    <app-accordion
      class="h-125! overflow-clip rounded-field border"
      [height]="500"
      [width]="350"
      [headerHeight]="40"
      [showBadges]="true"
      [initiallyOpen]="initiallyOpen"
    >
      <ng-template appAccordionItem title="Explorer" icon="📂">
        <div class="flex flex-col gap-2 p-3">
          <h3 class="text-section"><span class="glyph" aria-hidden="true">📂</span> Explorer Content</h3>
          <p class="text-muted">Project files, workspace settings, and open editors.</p>
          <ul class="space-y-1 font-mono text-xs">
            <li><span class="glyph" aria-hidden="true">📄</span> src/app/variant-table.ts</li>
            <li><span class="glyph" aria-hidden="true">📄</span> src/app/report-page.ts</li>
          </ul>
        </div>
      </ng-template>
      <ng-template appAccordionItem title="Search" icon="🔍">
        <div class="flex flex-col gap-2 p-3">
          <h3 class="text-section"><span class="glyph" aria-hidden="true">🔍</span> Search</h3>
          <input class="input w-full input-sm" aria-label="Search" placeholder="Search in workspace..." />
          <p class="text-muted">Search and replace functionality across the entire project workspace.</p>
        </div>
      </ng-template>
      <ng-template appAccordionItem title="Source Control" icon="🌿">
        <div class="flex flex-col gap-2 p-3">
          <h3 class="text-section"><span class="glyph" aria-hidden="true">🌿</span> Git</h3>
          <p class="text-muted">Git integration, diff views, and commit management.</p>
          <ul class="space-y-1 font-mono text-xs *:flex *:gap-2">
            <li><span class="font-semibold text-warning">M</span> variant-table.ts</li>
            <li><span class="font-semibold text-success">A</span> report-page.ts</li>
          </ul>
        </div>
      </ng-template>
      <ng-template appAccordionItem title="Extensions" icon="🧩">
        <div class="flex flex-col gap-2 p-3">
          <h3 class="text-section"><span class="glyph" aria-hidden="true">🧩</span> Extensions</h3>
          <p class="text-muted">Manage your VS Code extensions here.</p>
        </div>
      </ng-template>
    </app-accordion>
  `,
})
export class SidebarAccordionExampleUsageComponent {
  /**
   * Counting from 0, these are Explorer and Source Control. The list is a field rather than
   * written in the template, which keeps it typed and in one place.
   */
  protected readonly initiallyOpen = [0, 2];
}
