/*
 * Saves a blob under one contract in two ways. The desktop hands it to the bridge and waits for
 * the outcome; the web starts a browser download and has no outcome to wait for.
 */
import { DOCUMENT, inject, Injectable } from '@angular/core';
import type { SaveFileFilter } from '#shared/desktop-api';
import { DESKTOP_BRIDGE } from '../boot/runtime-tokens';
import { downloadBlob } from '../browser/download-blob';

export abstract class FileExporter {
  /** True when the file was saved, false when the user cancelled; fails when writing did. */
  abstract saveBlob(blob: Blob, suggestedName: string, filters: SaveFileFilter[]): Promise<boolean>;
}

@Injectable()
export class DesktopFileExporter implements FileExporter {
  private readonly bridge = inject(DESKTOP_BRIDGE);

  async saveBlob(blob: Blob, suggestedName: string, filters: SaveFileFilter[]): Promise<boolean> {
    // Without a bridge the answer is the same as for a cancelled save.
    if (!this.bridge) return false;
    const { canceled, error } = await this.bridge.saveFileToDisk({ suggestedName, data: blob, filters });
    // Checked before `canceled`, so that a failure is not taken for a cancelled save.
    if (error) throw new Error(error);
    return !canceled;
  }
}

@Injectable()
export class WebFileExporter implements FileExporter {
  private readonly document = inject(DOCUMENT);

  async saveBlob(blob: Blob, suggestedName: string): Promise<boolean> {
    downloadBlob(this.document, blob, suggestedName);
    return true;
  }
}
