import type { ConnectedPosition } from '@angular/cdk/overlay';

/** Under the anchor, or above it when there is no room; flush with its end where the window is too narrow. */
export const ANCHORED_BELOW = (['start', 'end'] as const).flatMap((edge): ConnectedPosition[] => [
  { originX: edge, originY: 'bottom', overlayX: edge, overlayY: 'top', offsetY: 4 },
  { originX: edge, originY: 'top', overlayX: edge, overlayY: 'bottom', offsetY: -4 },
]);
