/*
 * Checks that damaged stored text costs no more than the damaged members, and that a change
 * outlives a failed write. The first part calls the parser directly; the second goes through the
 * service and `localStorage`, which is cleared after each test.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { LocalPreferences } from './local-preferences';
import { readPreferences } from './stored-preferences';

/**
 * The result when nothing in the text is usable; each case below lists only what differs from it.
 */
const DEFAULTS = {
  version: 1,
  samplesPageUnlocked: false,
  samplesVisibleColumns: null,
  samplesColumnWidths: null,
  transcriptViewerVisibleTracks: null,
};

afterEach(() => {
  vi.restoreAllMocks();
  localStorage.clear();
});

describe('local preferences', () => {
  it.each([
    ['{"samplesPage', {}],
    ['null', {}],
    ['7', {}],
    ['{"version":3,"samplesPageUnlocked":"true","other":1}', {}],
    ['{"samplesVisibleColumns":["a",1],"transcriptViewerVisibleTracks":[]}', { transcriptViewerVisibleTracks: [] }],
    ['{"samplesColumnWidths":{"a":"9"},"samplesPageUnlocked":true}', { samplesPageUnlocked: true }],
    ['{"samplesColumnWidths":[9]}', {}],
  ])('reads %s member by member', (text, kept) => {
    expect(readPreferences(text)).toEqual({ ...DEFAULTS, ...kept });
  });

  it('stores a change beside what was there, and keeps it for this page when storage is full', () => {
    // This must come before the service is injected, which reads the storage once, on creation.
    localStorage.setItem('mirevo.preferences', '{"samplesColumnWidths":{"a":9}}');
    const preferences = TestBed.inject(LocalPreferences);
    preferences.setSamplesVisibleColumns(['a']);
    expect(JSON.parse(localStorage.getItem('mirevo.preferences') ?? '')).toEqual({
      ...DEFAULTS,
      samplesColumnWidths: { a: 9 },
      samplesVisibleColumns: ['a'],
    });

    // From here on nothing can be stored, so the value expected below can only come from the
    // service's signal.
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new Error('full');
    });
    preferences.unlockSamplesPage();
    expect(preferences.samplesPageUnlocked()).toBe(true);
  });
});
