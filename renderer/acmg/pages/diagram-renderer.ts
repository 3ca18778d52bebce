import { afterRenderEffect, Component, type ElementRef, input, viewChild } from '@angular/core';
import mermaid from 'mermaid';
import { downloadBlob } from '../../frame/browser/download-blob';
import { randomElementId } from '../../frame/widgets/random-element-id';
import { panAndZoom } from './pan-and-zoom';

// Labels are SVG text: markup in one stays text, and a saved drawing opens in any program.
mermaid.initialize({ startOnLoad: false, securityLevel: 'strict', htmlLabels: false, suppressErrorRendering: true });

/** Mount it under `@defer`: it brings a large library, which needs a browser. */
@Component({
  selector: 'app-diagram-renderer',
  host: { class: 'relative block h-100 overflow-clip rounded-box border bg-white' },
  template: `
    <div
      #area
      tabindex="0"
      role="group"
      aria-label="Diagram"
      class="flex size-full cursor-grab touch-none items-center justify-center p-2 *:max-h-full"
    ></div>
    <button type="button" class="btn absolute top-2 right-2 btn-xs" (click)="downloadSvg()">Download SVG</button>
  `,
})
export class DiagramRendererComponent {
  /** In the language of Mermaid. The empty text leaves what is drawn. */
  readonly graph = input('');

  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  private endPanAndZoom?: () => void;

  constructor() {
    afterRenderEffect(() => void this.draw(this.graph()));
  }

  protected downloadSvg(): void {
    const drawing = this.area().nativeElement.querySelector('svg');
    if (!drawing) return;
    const markup = new XMLSerializer().serializeToString(drawing);
    downloadBlob(document, new Blob([markup], { type: 'image/svg+xml' }), 'diagram.svg');
  }

  /** The library draws one text after the other, so the newest is also the last to arrive. */
  private async draw(graph: string): Promise<void> {
    if (!graph) return;
    const area = this.area().nativeElement;
    try {
      // Under the last id, the library would take the old drawing out of the page before the new one is there.
      area.innerHTML = (await mermaid.render(randomElementId(), graph)).svg;
    } catch (failure) {
      const className = 'overflow-auto whitespace-pre-wrap text-tier-1';
      area.replaceChildren(
        Object.assign(document.createElement('pre'), { className, textContent: `Mermaid error: ${String(failure)}` }),
      );
    }
    this.endPanAndZoom?.();
    const drawing = area.querySelector('svg');
    this.endPanAndZoom = drawing ? panAndZoom(drawing, area) : undefined;
  }
}
