import { computed, inject, Injectable, signal } from '@angular/core';
import { firstValueFrom, retry } from 'rxjs';
import type { WorkspaceStatus } from '#shared/enumerations';
import { ACCOUNT_HEADER } from '#shared/backend-access';
import { errorMessage } from '#shared/error-message';
import { ApiService } from '../api/api-service';
import { isRefusal } from '../api/failure-text';
import { ONCE_UNANSWERED } from '../api/lost-answer';
import { injectIsBrowser } from '../boot/runtime-tokens';
import { LeaveGuard } from '../browser/leave-guard';
import { PageLoader } from '../browser/page-loader';
import { AppConsole, type AppConsoleLevel } from './app-console';
import type { ImpersonationStatus, SignedInUser } from '#shared/signed-in-user';

export interface WorkspaceHeaderContext {
  samplePublicId: string;
  workspaces: readonly { id: string; name?: string; status?: WorkspaceStatus }[];
  activeWorkspaceId?: string | null;
  /** The sample's list could not be read: `workspaces` holds the open one at most. */
  isIncomplete?: true;
}

type Link = string | readonly string[];

interface TopTitle {
  title?: string;
  link?: Link;
  /** The tooltip, if it is not the title itself. */
  hint?: string;
}

/** In session storage while an administrator acts as another user. */
const IMPERSONATING_KEY = 'impersonating';

/** Who is signed in, and what the top bar says. */
@Injectable({ providedIn: 'root' })
export class AppSignalStateService {
  private readonly api = inject(ApiService);
  private readonly appConsole = inject(AppConsole);
  private readonly pageLoader = inject(PageLoader);
  private readonly leaveGuard = inject(LeaveGuard);
  private readonly isBrowser = injectIsBrowser();

  /** The account whose texts and patients the page holds, also after its session has ended. */
  private holder?: number;

  private readonly currentUser = signal<SignedInUser | undefined>(undefined);
  private readonly checked = signal(false);
  private readonly unanswered = signal(false);
  private readonly impersonation = signal<ImpersonationStatus>({ active: false });
  private readonly title = signal<TopTitle | undefined>(undefined);
  private readonly subtitle = signal<{ subtitle?: string; link?: Link } | undefined>(undefined);
  private readonly headerContext = signal<WorkspaceHeaderContext | null>(null);

  readonly user = this.currentUser.asReadonly();
  /** The user, unless that is the computer's own. */
  readonly account = computed(() => (this.user()?.local ? undefined : this.user()));
  readonly userCheckDone = this.checked.asReadonly();
  /** Nobody passes for signed in, because the last check got no answer. */
  readonly isUserUnknown = this.unanswered.asReadonly();
  readonly impersonationStatus = this.impersonation.asReadonly();
  readonly topTitle = computed(() => this.title()?.title);
  readonly topTitleHint = computed(() => this.title()?.hint ?? this.topTitle());
  readonly topTitleLink = computed(() => this.title()?.link);
  readonly topSubtitle = computed(() => this.subtitle()?.subtitle);
  readonly topSubtitleLink = computed(() => this.subtitle()?.link);
  readonly workspaceHeaderContext = this.headerContext.asReadonly();

  setUser(user: SignedInUser | undefined): void {
    this.currentUser.set(user);
  }

  setTopTitle(title: string | undefined): void {
    this.setTopTitleAndSubtitle({ title });
  }

  setTopTitleAndSubtitle(title?: TopTitle, subtitle?: { subtitle?: string; link?: Link }): void {
    this.title.set(title);
    this.subtitle.set(subtitle);
  }

  setWorkspaceHeaderContext(context: WorkspaceHeaderContext | null): void {
    this.headerContext.set(context);
  }

  /** A page that holds another account's texts and patients starts afresh, at the start page unless told otherwise. */
  async checkIfLogged(startAfresh = () => this.pageLoader.load('/')): Promise<void> {
    console.log('Fire AppLoginCheckAction');
    try {
      const me = await firstValueFrom(this.api.getMe().pipe(retry(ONCE_UNANSWERED)));
      this.unanswered.set(false);
      if (me && me.id > 0) {
        this.leaveToOther(me, startAfresh);
        this.endCheck(me, 'success', `Signed in as ${me.displayName ?? me.login ?? me.name ?? `#${me.id}`}`);
      } else {
        this.endCheck(undefined, 'info', 'No active session');
      }
    } catch (error) {
      this.unanswered.set(true);
      this.endCheck(undefined, 'error', `Session check failed: ${errorMessage(error)}`);
    }
    await this.refreshImpersonationStatus();
  }

  /**
   * Nobody tells the page that a connected desktop is back with its local user, or that another tab of the browser has
   * signed in as somebody else. Who has only signed out keeps what is typed, until the service asks for a sign-in.
   * Whoever passes for signed out because the last answer was lost is asked for again.
   */
  async noticeChangedUser(): Promise<void> {
    if (this.isUserUnknown()) return this.checkIfLogged(() => this.pageLoader.reload());
    if (!this.user()) return;
    const me = await firstValueFrom(this.api.getMe()).catch(() => undefined);
    if (me && me.id > 0 && me.id !== this.user()?.id) await this.checkIfLogged(() => this.pageLoader.reload());
  }

  /** For a write of the portal's page. The service refuses it when the browser is signed in as somebody else by now. */
  accountHeader(): Record<string, string> {
    return this.holder === undefined ? {} : { [ACCOUNT_HEADER]: `${this.holder}` };
  }

  async startImpersonation(publicId: string): Promise<void> {
    await firstValueFrom(this.api.startImpersonation({ publicId }));
    sessionStorage.setItem(IMPERSONATING_KEY, 'true');
  }

  /** Fails unless the impersonation is over. A refusal says that it already was: another tab may have ended it. */
  async stopImpersonation(): Promise<void> {
    try {
      await firstValueFrom(this.api.stopImpersonation());
    } catch (failure) {
      if (!isRefusal(failure)) throw failure;
    }
    // Only now: without the key no reload would show the banner again.
    sessionStorage.removeItem(IMPERSONATING_KEY);
  }

  async refreshImpersonationStatus(): Promise<void> {
    try {
      if (!this.isBrowser || sessionStorage.getItem(IMPERSONATING_KEY) !== 'true') return;
      const status = await firstValueFrom(this.api.getImpersonationStatus());
      if (!status.active) sessionStorage.removeItem(IMPERSONATING_KEY);
      this.impersonation.set(status);
    } catch {
      this.impersonation.set({ active: false });
    }
  }

  async logout(): Promise<void> {
    console.log('Fire AppLogout action');
    if (!this.leaveGuard.mayLeave('Sign out? What you have typed and not saved will be lost.')) return;
    // The check after the reload shows whether the session has really ended.
    await firstValueFrom(this.api.logout()).catch(() => undefined);
    this.setUser(undefined);
    this.leaveGuard.letGo();
    if (this.isBrowser) this.pageLoader.reload();
  }

  private leaveToOther({ id, local }: SignedInUser, startAfresh: () => void): void {
    if (local) return;
    this.holder ??= id;
    if (this.holder === id) return;
    this.leaveGuard.letGo();
    startAfresh();
  }

  private endCheck(user: SignedInUser | undefined, level: AppConsoleLevel, message: string): void {
    this.setUser(user);
    this.checked.set(true);
    this.appConsole.log('auth', 'Authentication', message, level);
  }
}
