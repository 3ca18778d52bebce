import { EventEmitter } from 'node:events';
import { setImmediate } from 'node:timers/promises';
import type { ReleaseUpdater } from './update-flow.ts';

/** Behaves as the release updater does: both automatisms start on, and a failure is reported twice. */
export class FakeUpdater extends EventEmitter implements ReleaseUpdater {
  autoDownload = true;
  autoInstallOnAppQuit = true;
  downloads = 0;
  /** What the feed offers: a version, nothing, or a failure. */
  feed: string | Error | undefined = '2.0.0';

  async checkForUpdates(): Promise<void> {
    this.emit('checking-for-update');
    await setImmediate();
    if (this.feed instanceof Error) {
      this.emit('error', this.feed);
      throw this.feed;
    }
    this.emit(this.feed ? 'update-available' : 'update-not-available', { version: this.feed ?? '1.0.0' });
    if (this.feed && this.autoDownload) await this.downloadUpdate();
  }

  async downloadUpdate(): Promise<void> {
    this.downloads++;
    this.emit('download-progress', { percent: 100 });
    this.emit('update-downloaded', { version: this.feed });
  }
}
