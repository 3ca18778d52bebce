import {
  afterNextRender,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationError, ResolveEnd, Router, RouterOutlet } from '@angular/router';
import { filter, map, take } from 'rxjs';
import type { LocalFileOpenResult } from '#shared/desktop-api';
import { environment } from '../../frame/boot/environment';
import { DESKTOP_BRIDGE, injectIsBrowser } from '../../frame/boot/runtime-tokens';
import { AppSignalStateService } from '../../frame/session/app-signal-state-service';
import { DesktopBackendLogConsole } from './desktop-backend-log-console';
import { SlidingSidebar } from '../../frame/widgets/sliding-sidebar';
import { BulkDownloadService } from '../../samples/bulk-download-service';
import { DownloadProgressWidget } from '../../samples/download-progress-widget';
import { PageTitles } from '../routes/page-titles';
import { EmailConfirmationAlert } from './email-confirmation-alert';
import { FooterComponent } from './footer';
import { HeaderComponent } from './header';
import { SidebarComponent } from './sidebar';

/** The frame around every screen, and the page's end of its conversations with the host. */
@Component({
  selector: 'app-root',
  imports: [
    DownloadProgressWidget,
    EmailConfirmationAlert,
    FooterComponent,
    HeaderComponent,
    RouterOutlet,
    SidebarComponent,
    SlidingSidebar,
  ],
  host: {
    class: 'flex',
    '[class]': 'fullscreen() ? "h-dvh overflow-hidden" : "min-h-dvh"',
    '(window:focus)': 'session.noticeChangedUser()',
  },
  templateUrl: './app-root.component.html',
})
export class AppComponent {
  private readonly router = inject(Router);
  private readonly pageTitles = inject(PageTitles);
  private readonly injector = inject(Injector);
  private readonly navigationEnds = this.router.events.pipe(filter((event) => event instanceof NavigationEnd));
  protected readonly session = inject(AppSignalStateService);
  protected readonly bridge = inject(DESKTOP_BRIDGE);
  protected readonly downloads = inject(BulkDownloadService);

  protected readonly kwt = environment.kwt;
  private readonly content = viewChild.required<ElementRef<HTMLElement>>('content');

  protected readonly isSidebarOpen = signal(false);
  /** A route and its children agree on the flag, so the outermost decides. */
  protected readonly fullscreen = toSignal(
    this.navigationEnds.pipe(map(() => this.router.routerState.snapshot.root.firstChild?.data['fullscreen'] === true)),
    { initialValue: false },
  );

  constructor() {
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof ResolveEnd) this.pageTitles.name(event.state);
    });
    if (!injectIsBrowser()) return;
    void this.session.checkIfLogged();
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationEnd && event.id > 1) this.keepPlace();
      if (event instanceof NavigationError) console.error('[desktop-renderer] navigation error', event.error);
    });
    if (!this.bridge) return;

    // The bridge replays to its first listeners in this order: log lines, then opened files.
    const backendLog = inject(DesktopBackendLogConsole);
    backendLog.start();
    const stopListening = this.bridge.onLocalGenomicFileOpened((result) => void this.showOpened(result));
    inject(DestroyRef).onDestroy(() => {
      stopListening();
      backendLog.stop();
    });

    // The router starts only after the root component exists, so no navigation can have been missed.
    this.navigationEnds.pipe(take(1), takeUntilDestroyed()).subscribe(() => this.notifyDesktopRendererReady());
  }

  /** Loaded with the first file, so that neither the portal nor the first paint pays for it. */
  private async showOpened(result: LocalFileOpenResult): Promise<void> {
    const { OpenedFileHandler } = await import('../../workspace/opening/opened-file-handler');
    await this.injector.get(OpenedFileHandler).handleDesktopLocalFileOpen(result);
  }

  /** In a workspace the content is its open tab. */
  protected skipToContent(): void {
    const main = this.content().nativeElement;
    (main.querySelector<HTMLElement>('[role=tabpanel]') ?? main).focus();
  }

  /** A page takes the focused link with it when it goes. A screen reader would start at the top again. */
  private keepPlace(): void {
    afterNextRender(
      () => {
        const main = this.content().nativeElement;
        const page = main.ownerDocument;
        if (page.activeElement === page.body) main.focus({ preventScroll: true });
      },
      { injector: this.injector },
    );
  }

  /** The host shows the window on this notice, so the page gets a frame to paint first. */
  private notifyDesktopRendererReady(): void {
    console.log('[desktop-renderer] renderer ready after navigation', this.router.url);
    requestAnimationFrame(() => this.bridge?.notifyRendererReady());
  }
}
