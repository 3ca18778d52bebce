/*
 * Binds the bridge token to what `idleBridge` makes of the members a test passes.
 */
import type { DesktopBridge } from '#shared/desktop-api';
import { idleBridge } from '#shared/idle-bridge.fixture';
import { DESKTOP_BRIDGE } from '../boot/runtime-tokens';

export function provideTestBridge(members: Partial<DesktopBridge> = {}) {
  return { provide: DESKTOP_BRIDGE, useValue: idleBridge(members) };
}
