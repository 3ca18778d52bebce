/*
 * Feeds backend log lines from the desktop bridge to the app console. Starting subscribes to live
 * lines and then asks for a snapshot; both go through one relay that drops sequence numbers it has
 * already seen. Without a bridge, starting does nothing.
 */
import { inject, Injectable } from '@angular/core';
import type { BackendLogEntry, Unsubscribe } from '#shared/desktop-api';
import { errorMessage } from '#shared/error-message';
import { DESKTOP_BRIDGE } from '../../frame/boot/runtime-tokens';
import { AppConsole } from '../../frame/session/app-console';

const REMEMBERED_LINES = 2000;

/** Copies the local backend's output into the in-app console. Replay and snapshot overlap; each line shows once. */
@Injectable({ providedIn: 'root' })
export class DesktopBackendLogConsole {
  private readonly bridge = inject(DESKTOP_BRIDGE);
  private readonly appConsole = inject(AppConsole);
  /** Oldest first, as every set iterates. */
  private readonly seenSequences = new Set<number>();
  private disposeBackendLogListener?: Unsubscribe;

  start(): void {
    // A second start while listening would subscribe twice, so it is ignored.
    if (!this.bridge || this.disposeBackendLogListener) return;
    // Subscribing before the snapshot is requested keeps lines that arrive while it loads.
    this.disposeBackendLogListener = this.bridge.onBackendLog((line) => this.relay(line));
    void this.loadSnapshot();
  }

  stop(): void {
    this.disposeBackendLogListener?.();
    // Cleared so that start() can subscribe again; the seen numbers stay, so a restart does not
    // repeat them.
    this.disposeBackendLogListener = undefined;
  }

  async loadSnapshot(): Promise<void> {
    try {
      for (const line of (await this.bridge?.getBackendLogs()) ?? []) this.relay(line);
    } catch (error) {
      this.appConsole.warn('backend.logs', 'Backend logs', `Could not load backend logs: ${errorMessage(error)}`);
    }
  }

  private relay({ sequence, stream, message, timestamp }: BackendLogEntry): void {
    if (this.seenSequences.has(sequence)) return;
    this.seenSequences.add(sequence);
    // The first element is the earliest added. Adding number 2001 evicts it and leaves 2000.
    const [oldest = sequence] = this.seenSequences;
    if (this.seenSequences.size > REMEMBERED_LINES) this.seenSequences.delete(oldest);

    // An unparseable timestamp gives NaN, which is falsy, so the present time is used.
    const time = new Date(Date.parse(timestamp) || Date.now());
    this.appConsole.log(
      `backend.${stream}`,
      `Backend ${stream}`,
      message,
      stream === 'stderr' ? 'error' : 'info',
      time,
    );
  }
}
