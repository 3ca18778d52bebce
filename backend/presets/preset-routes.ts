/*
 * Binds the calls on saved filters, saved views and default views to their stores, for signed-in
 * callers. The handlers only pass on the caller with the parts of the query or body, and the
 * stores decide what that caller may see or change.
 */
import * as api from '#shared/api/presets';
import { route, type Route } from '../http/route.ts';
import type { Presets } from './presets.ts';
import type { UserSettingsStore } from './user-settings.ts';

/**
 * Filters have one call for both the list and a single preset, and an id in the query picks the
 * latter; views have a call for each. Clearing a default view uses the same method as setting one,
 * just without a preset's name.
 */
export function presetRoutes(filters: Presets<'filter'>, views: Presets<'view'>, settings: UserSettingsStore): Route[] {
  return [
    route(api.getFilterPresets, 'signed-in', ({ caller, query }) =>
      query.id ? filters.get(caller, query.id) : filters.list(caller, query.page, query.pageSize),
    ),
    route(api.saveFilterPreset, 'signed-in', ({ caller, body }) => filters.save(caller, body)),
    route(api.deleteFilterPreset, 'signed-in', ({ caller, query }) => filters.delete(caller, query.id)),

    route(api.listViewPresets, 'signed-in', ({ caller, query }) => views.list(caller, query.page, query.pageSize)),
    route(api.getViewPreset, 'signed-in', ({ caller, query }) => views.get(caller, query.id)),
    route(api.saveViewPreset, 'signed-in', ({ caller, body }) => views.save(caller, body)),
    route(api.deleteViewPreset, 'signed-in', ({ caller, query }) => views.delete(caller, query.id)),

    route(api.getUserSettings, 'signed-in', ({ caller }) => settings.get(caller)),
    route(api.setDefaultViewPreset, 'signed-in', ({ caller, body }) =>
      settings.setDefaultView(caller, body.semanticDescriptor, body.selectedColumnsFullName),
    ),
    route(api.clearDefaultViewPreset, 'signed-in', ({ caller, body }) =>
      settings.setDefaultView(caller, body.semanticDescriptor),
    ),
  ];
}
