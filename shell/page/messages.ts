// What the shell and its script in a page say to each other. Declarations only.

export interface DrawnMenuItem {
  id: string;
  /** Empty for a separator. */
  label: string;
  enabled: boolean;
  /** Such as "Ctrl+Shift+O". */
  shortcut?: string;
  /** The browser acts on the shortcut by itself. */
  builtIn: boolean;
  submenu?: DrawnMenuItem[];
}

export type FromPage =
  | { kind: 'invoke'; id: number; channel: string; args: unknown[] }
  | { kind: 'send'; channel: string; args: unknown[] }
  | { kind: 'navigate' | 'open'; url: string }
  | { kind: 'menu'; id: string }
  | { kind: 'visibility'; hidden: boolean }
  | { kind: 'start' | 'focus' };

export type ToPage =
  | { kind: 'answer'; id: number; value?: unknown; error?: string }
  | { kind: 'send'; channel: string; args: unknown[] }
  | { kind: 'menu'; items: DrawnMenuItem[] };

export interface PageSetup {
  /** Names the events between the two worlds of the page. */
  secret: string;
  argv: string[];
  env: Record<string, string | undefined>;
}

/** Both exist in the isolated world only. */
declare global {
  function shellPost(json: string): void;
  var shellReceive: (json: string) => void;
}
