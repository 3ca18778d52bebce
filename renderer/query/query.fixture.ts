/*
 * Gives the query tests their condition trees, their mounted components and their access to
 * controls on the page. `mount` prepares the test module and the user before it creates the
 * component, and returns `update` for later input changes. The control helpers find elements by
 * aria-label, so what they look for must be rendered first.
 */
import type { EnvironmentProviders, OutputRef, Provider, Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { QueryNode } from '#shared/query-model';
import { provideTestApi } from '../frame/api/api.fixture';
import { provideTooltips } from '../frame/boot/tooltips';
import { AppSignalStateService } from '../frame/session/app-signal-state-service';
import { first, textOf } from '../screen.fixture';
import { parseFilterText } from './filter-text';
import { conditionsOf } from './query-nodes';

/** The tree of a filter text. */
export function where(text: string): QueryNode {
  const conditions = conditionsOf(parseFilterText(text));
  if (!conditions) throw new Error(`No conditions in: ${text}`);
  return conditions;
}

/** Shows a component to the user "ana" of the organisation "lab". */
export function mount<Shown>(
  component: Type<Shown>,
  inputs: Record<string, unknown> = {},
  providers: (Provider | EnvironmentProviders)[] = [],
) {
  // Must come before the first `inject`, which creates the module and closes it to new providers.
  // With rethrowing off, an error reported to the application's handler does not break the test's
  // tick.
  TestBed.configureTestingModule({
    providers: [provideTestApi(), provideTooltips(), providers],
    rethrowApplicationErrors: false,
  });
  TestBed.inject(AppSignalStateService).setUser({ id: 1, login: 'ana', organizations: ['lab'] });
  const fixture = TestBed.createComponent(component);
  function update(changed: Record<string, unknown>): void {
    for (const [name, value] of Object.entries(changed)) fixture.componentRef.setInput(name, value);
    TestBed.tick();
  }
  // Sets the inputs before the first change detection, which a component with required inputs
  // needs.
  update(inputs);
  return { shown: fixture.componentInstance, update };
}

/** Fills as the output emits. */
export function emitted<Value>(output: OutputRef<Value>): Value[] {
  // The array is live: it grows after it is returned, but lacks what was emitted before the call.
  const values: Value[] = [];
  output.subscribe((value) => values.push(value));
  return values;
}

export function valueOf(label: string): unknown {
  return Reflect.get(first(`[aria-label="${label}"]`), 'value');
}

export function choose(label: string, value: string): void {
  // Setting `value` from code fires no DOM event, so both are sent by hand.
  const select = Object.assign(first(`[aria-label="${label}"]`), { value });
  for (const name of ['input', 'change']) select.dispatchEvent(new Event(name));
}

export function fire(label: string, eventName: string): void {
  first(`[aria-label="${label}"]`).dispatchEvent(new Event(eventName));
}

export function pageText(): string {
  return textOf('body').join('');
}
