/*
 * Turns stored text of unknown shape into a complete preferences object. Each member is checked by
 * itself against its type and unknown members are dropped, so the rest of the program can rely on
 * the declared types.
 */
import { isRecord, parseJson } from '#shared/json';

function isTextList(value: unknown): value is string[] {
  // An empty list passes and stays an empty list; it does not turn into null.
  return Array.isArray(value) && value.every((item) => typeof item === 'string');
}

/** Null stands for the screen's own default. */
export interface StoredPreferences {
  version: 1;
  samplesPageUnlocked: boolean;
  samplesVisibleColumns: string[] | null;
  samplesColumnWidths: Record<string, number> | null;
  transcriptViewerVisibleTracks: string[] | null;
}

/**
 * One wrong width drops the whole map: {"a":"9"} gives null.
 */
function isWidthMap(value: unknown): value is Record<string, number> {
  return isRecord(value) && Object.values(value).every((width) => typeof width === 'number');
}

/** A damaged member falls back alone; damaged text gives all defaults. */
export function readPreferences(text: string): StoredPreferences {
  const parsed = parseJson(text);
  const stored = isRecord(parsed) ? parsed : {};
  const { samplesPageUnlocked, samplesVisibleColumns, samplesColumnWidths, transcriptViewerVisibleTracks } = stored;
  // The result has version 1 whatever was stored, even 3. `samplesPageUnlocked` must be exactly
  // true: the text "true" counts as false.
  return {
    version: 1,
    samplesPageUnlocked: samplesPageUnlocked === true,
    samplesVisibleColumns: isTextList(samplesVisibleColumns) ? samplesVisibleColumns : null,
    samplesColumnWidths: isWidthMap(samplesColumnWidths) ? samplesColumnWidths : null,
    transcriptViewerVisibleTracks: isTextList(transcriptViewerVisibleTracks) ? transcriptViewerVisibleTracks : null,
  };
}
