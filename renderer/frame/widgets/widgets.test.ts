/*
 * Renders several widgets and checks what reaches the DOM: which accordion panels are open, what
 * the code block copies, what becomes of unsafe markdown, and how linked data is written on the
 * server. The tests share one helper, which creates a component with its inputs and providers and
 * returns its element with a function that changes inputs and renders again.
 */
import { Component, input, PLATFORM_ID, type Provider, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import { settle } from '../api/api.fixture';
import { CopyService } from '../browser/copy-service';
import { AccordionComponent, AccordionItemDirective } from './accordion';
import { CodeHighlightComponent } from './code-highlight';
import { JsonLdComponent } from './json-ld';
import { MarkdownBlock } from './markdown-block';

function render<Shown>(component: Type<Shown>, inputs: Record<string, unknown>, providers: Provider[] = []) {
  const fixture = TestBed.configureTestingModule({ providers }).createComponent(component);
  const element: HTMLElement = fixture.nativeElement;
  // Called without arguments it just renders, which is how a test brings the effect of a click
  // into the DOM.
  function update(changed: Record<string, unknown> = {}): void {
    for (const [name, value] of Object.entries(changed)) fixture.componentRef.setInput(name, value);
    TestBed.tick();
  }
  // Has to come before the first rendering, since reading a required input such as `mode` throws
  // while it is unset.
  update(inputs);
  return { element, update };
}

@Component({
  imports: [AccordionComponent, AccordionItemDirective],
  template: `
    <app-accordion [mode]="mode()" [initiallyOpen]="[2, 0]" [openPanel]="openPanel()">
      @for (id of ['a', 'b', 'c']; track id) {
        <ng-template appAccordionItem [title]="id" [panelId]="id">{{ id }}</ng-template>
      }
    </app-accordion>
  `,
})
class Panels {
  readonly mode = input.required<'single' | 'multiple'>();
  readonly openPanel = input<string>();
}

describe('accordion', () => {
  // Each string joins the open panels after one step. In single mode the initial [2, 0] opens just
  // index 2, "c"; the first click puts "a" in its place and the second closes it. `openPanel`
  // leaves "b" alone open even in multiple mode, and an unknown id changes nothing.
  it.each([
    ['single', ['c', 'a', '', 'b', 'b']],
    ['multiple', ['ac', 'c', 'ac', 'b', 'b']],
  ])('opens and closes in %s mode', (mode, expected) => {
    const { element, update } = render(Panels, { mode });
    const clickFirst = () => element.querySelector('button')?.click();
    const steps = [
      () => {},
      clickFirst,
      clickFirst,
      () => update({ openPanel: 'b' }),
      () => update({ openPanel: 'unknown' }),
    ];
    const seen = steps.map((step) => {
      step();
      update();
      return [...element.querySelectorAll('[role=region]')].map((region) => region.textContent).join('');
    });
    expect(seen).toEqual(expected);
  });
});

describe('code block', () => {
  it.each([
    [true, 'Copied!'],
    [false, 'Copy code'],
  ])('copies the plain text and confirms only a success (%s)', async (works, title) => {
    const copyToClipboard = vi.fn(async () => works);
    const content = '{"a": "<b>"}';
    const { element, update } = render(CodeHighlightComponent, { language: 'json', content }, [
      { provide: CopyService, useValue: { copyToClipboard } },
    ]);
    // Had `<b>` been taken for markup, it would be gone from the text content.
    expect(element.querySelector('.hljs-string')?.textContent).toBe('"<b>"');
    element.querySelector('button')?.click();
    // The copy answers through a promise, so the title is read only after waiting and rendering
    // again.
    await settle();
    update();
    expect(copyToClipboard).toHaveBeenCalledWith(content);
    expect(element.querySelector('button')?.title).toBe(title);
  });
});

describe('markdown block', () => {
  it('renders through the safe renderer and then the sanitizer', async () => {
    const { element } = render(MarkdownBlock, { data: '[a](javascript:alert(1)) ![b](https://tracker.example/p.png)' });
    await vi.waitFor(() => expect(element.textContent).toContain('Image from tracker.example is not allowed.'));
    // Angular's sanitizer puts `unsafe:` before a `javascript:` address, so this protocol shows
    // that the link went through it.
    expect(element.querySelector('a')?.protocol).toBe('unsafe:');
  });
});

describe('linked data', () => {
  it('is one script on the server, which no text can close', () => {
    const { element, update } = render(JsonLdComponent, { json: { name: 'first' } }, [
      { provide: PLATFORM_ID, useValue: 'server' },
    ]);
    update({ json: { name: '</script>' } });
    expect(element.innerHTML).toBe(String.raw`<script type="application/ld+json">{"name":"\u003c/script>"}</script>`);
  });
});
