/*
 * Builds the common ground for notebook tests: sample data, providers, a signed-in user and a
 * handle on the rendered screen. `provideNotebook` has to run first, since `signIn` and
 * `openNotebook` inject from the TestBed and so fix its configuration. `openNotebook` then signs
 * in, points the store at a workspace and answers the request for it. `screenOf` wraps a component
 * fixture, and its actions wait for rendering, so a test can compare right after them.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { ToastrService } from 'ngx-toastr';
import type { VariantSnapshot, Workspace, WorkspaceVariant } from '#shared/workspace';
import { provideTestApi } from '../frame/api/api.fixture';
import { AppSignalStateService } from '../frame/session/app-signal-state-service';
import { answer, buttons, press, rendered } from '../screen.fixture';
import { LayoutStore } from './layout/layout-store';
import { WorkspaceStore } from './record/workspace-store';
import { IgvStore } from './tracks/igv-store';
import { RightPanelService } from './view/right-panel-service';
import { WorkspaceViewStore } from './view/workspace-view-store';

export const WORKSPACE_PATH = '/api-x/v1/workspace/W1';
export const ACTOR = { userPublicId: 'u1', displayName: 'Dr Lis' };

/** A variant whose id is its gene in lower case. */
export function variantIn(
  gene: string,
  fields: Partial<WorkspaceVariant> = {},
  snapshot: VariantSnapshot = {},
): WorkspaceVariant {
  // `snapshot` is merged over the default gene, but `fields` come last and replace whole
  // properties: a `variantRef` given there drops the default one entirely. Two variants of the
  // same gene share an id unless `fields` sets it.
  return {
    id: gene.toLowerCase(),
    variantRef: { type: 'NUCLEAR_SNV', sourceId: 'vcf', variantId: `{"gene":"${gene}"}` },
    variantSnapshot: { gene: { symbol: gene }, ...snapshot },
    ...fields,
  };
}

export function notebook(fields: Partial<Workspace> = {}): Workspace {
  return { id: 'W1', status: 'DRAFT', samplePublicId: 'S1', ...fields };
}

/** The stores of a workspace route over an API answered by hand. Answers the open toasts. */
export function provideNotebook(): () => string[] {
  // Toasts by id, in the order of opening. The returned function reads this map at each call, so
  // it shows the toasts open at that moment.
  const open = new Map<number, string>();
  let lastId = 0;
  const toast = (kind: string) => (message: string, title?: string) => {
    // Missing parts are left out: an error with the message "Gone" and no title is kept as "error:
    // Gone".
    open.set(++lastId, [kind, title, message].filter(Boolean).join(': '));
    return { toastId: lastId };
  };
  const toastr = {
    ...Object.fromEntries(['success', 'info', 'warning', 'error'].map((kind) => [kind, toast(kind)])),
    remove: (id: number) => open.delete(id),
  };
  // The catch-all route lets a test navigate to any address and read it back without a real page
  // behind it.
  TestBed.configureTestingModule({
    providers: [
      provideTestApi(),
      provideRouter([{ path: '**', children: [] }]),
      { provide: ToastrService, useValue: toastr },
      [WorkspaceStore, WorkspaceViewStore, LayoutStore, IgvStore, RightPanelService],
    ],
  });
  return () => [...open.values()];
}

export function signIn(): void {
  TestBed.inject(AppSignalStateService).setUser({
    id: 1,
    publicId: ACTOR.userPublicId,
    displayName: ACTOR.displayName,
  });
}

export async function openNotebook(workspace: Workspace): Promise<void> {
  signIn();
  TestBed.inject(WorkspaceStore).setWorkspaceContext({ workspaceId: workspace.id });
  // The answer is given at the fixed path of W1, so the workspace has to keep the default id of
  // `notebook`.
  await answer('GET', WORKSPACE_PATH, workspace);
}

/** What a user does with a rendered screen. */
export function screenOf(fixture: ComponentFixture<unknown>) {
  const root: HTMLElement = fixture.nativeElement;
  // Runs of white space become one space, so line breaks in a template do not matter to the
  // comparisons.
  const textOf = (element: Element) => element.textContent.replaceAll(/\s+/g, ' ').trim();
  return {
    root,
    buttons,
    text: () => textOf(root),
    texts: (selector: string) => [...root.querySelectorAll(selector)].map(textOf),
    async press(name: string, index = 0) {
      press(name, index);
      await rendered();
    },
    async click(selector: string) {
      // Without a match nothing is clicked and no error is raised, unlike in `enter`.
      root.querySelector<HTMLElement>(selector)?.click();
      await rendered();
    },
    value: (selector: string) => root.querySelector<HTMLInputElement>(selector)?.value,
    async enter(selector: string, value: string) {
      const field = root.querySelector<HTMLInputElement>(selector);
      if (!field) throw new Error(`No field "${selector}"`);
      field.value = value;
      // A select reports its choice with `change`, other fields with `input`. The event does not
      // bubble, so the listener has to be on the field itself.
      field.dispatchEvent(new Event(field.tagName === 'SELECT' ? 'change' : 'input'));
      await rendered();
    },
  };
}
