/*
 * Puts one variant to the debug service in one of four ways and holds the answer as text or as
 * diagrams. The inputs from outside fill the form, and submitting it or calling run puts an
 * operation with its question into lastRun. The resource depends on lastRun alone, so setting that
 * signal is what sends a request. Inputs that name chr, pos, ref and alt fill lastRun by
 * themselves; with one of them lacking it stays undefined and nothing is sent.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { map, type Observable } from 'rxjs';
import type { DiagramEntry } from '#shared/api/acmg';
import { failureText } from '../../frame/api/failure-text';
import { safeJson } from '../../frame/format/safe-json-pipe';
import { InlineError } from '../../frame/loading/inline-error';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { isAdmin } from '../../frame/session/roles';
import { Field } from '../../frame/widgets/field';
import { Page } from '../../frame/widgets/page';
import { Section } from '../../frame/widgets/section';
import { DiagramRendererComponent } from './diagram-renderer';
import { AcmgDebugApiService, DEBUG_TREE, DEBUG_VERSION, type DebugQuestion } from './acmg-debug-api-service';

type Operation = 'classify' | 'decisionPath' | 'decisionPathText' | 'decisionTree';

/**
 * The operation and its question travel as one value, so a request can't pair a new operation with
 * an old question. The question is a tuple in the order of the service's parameters, which lets
 * send spread it into a call.
 */
interface Run {
  operation: Operation;
  question: DebugQuestion;
}

@Component({
  selector: 'app-page-acmg-debug',
  imports: [DiagramRendererComponent, Field, FormField, FormRoot, InlineError, Page, Section],
  templateUrl: './page-acmg-debug.component.html',
})
export class PageAcmgDebugComponent {
  private readonly acmgService = inject(AcmgDebugApiService);
  private readonly user = inject(AppSignalStateService).user;

  readonly chr = input<string>();
  readonly pos = input<string>();
  readonly ref = input<string>();
  readonly alt = input<string>();
  readonly tree = input<string>();
  readonly version = input<string>();

  protected readonly isAdmin = computed(() => isAdmin(this.user()));

  /**
   * Edits stay until one of the inputs changes, which resets all six fields at once. A pos of
   * "abc" gives NaN and one of "0" gives 0; both become null, which the required rule then
   * rejects.
   */
  private readonly values = linkedSignal(() => ({
    chr: this.chr() ?? '17',
    pos: Number(this.pos() ?? 7674220) || null,
    ref: this.ref() ?? 'C',
    alt: this.alt() ?? 'T',
    tree: this.tree() ?? DEBUG_TREE,
    version: this.version() ?? DEBUG_VERSION,
  }));
  protected readonly form = form(
    this.values,
    ({ chr, pos, ref, alt }) => {
      for (const text of [chr, ref, alt]) required(text);
      required(pos);
    },
    { submission: { action: async () => this.run('classify') } },
  );

  /** An address that names a variant classifies it without a click. */
  private readonly lastRun = linkedSignal((): Run | undefined => {
    const [chr, pos, ref, alt] = [this.chr(), this.pos(), this.ref(), this.alt()];
    // Undefined params keep the resource idle, so a partly filled address sends nothing.
    if (!chr || !pos || !ref || !alt) return undefined;
    return { operation: 'classify', question: [chr, Number(pos), ref, alt, this.tree(), this.version()] };
  });
  protected readonly result = rxResource({ params: this.lastRun, stream: ({ params }) => this.send(params) });

  protected readonly errorMessage = computed(() => {
    const failure = this.result.error();
    const status = failure instanceof HttpErrorResponse ? failure.status : 0;
    return failure && `Error ${status}: ${failureText(failure, '', ['message'])}`;
  });

  protected run(operation: Operation): void {
    const { chr, pos, ref, alt, tree, version } = this.values();
    // A new object each time, so asking the same question again sends it again. It holds until an
    // input that lastRun reads changes.
    this.lastRun.set({ operation, question: [chr, Number(pos), ref, alt, tree, version] });
  }

  private send({ operation, question }: Run): Observable<{ text?: string; diagrams?: DiagramEntry[] }> {
    switch (operation) {
      case 'classify':
        return this.acmgService.classify(...question).pipe(map((answer) => ({ text: safeJson(answer) })));
      case 'decisionPathText':
        return this.acmgService.decisionPathText(...question).pipe(map((text) => ({ text })));
      case 'decisionPath':
        return this.acmgService.decisionPath(...question);
      case 'decisionTree': {
        // The tree does not depend on the variant, so the first four parts are skipped.
        const [, , , , tree, version] = question;
        return this.acmgService.decisionTree(tree, version);
      }
    }
  }
}
