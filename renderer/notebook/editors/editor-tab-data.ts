import { InjectionToken } from '@angular/core';
import type { EditorTab } from '../layout/editor-tab';

/** The tab that an editor shows. */
export const EDITOR_TAB_DATA = new InjectionToken<EditorTab>('EDITOR_TAB_DATA');
