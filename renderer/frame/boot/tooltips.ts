/*
 * Configures the tooltips and menus of the application and loads tippy.js by a dynamic import,
 * apart from this module's own code.
 */
import {
  popperVariation,
  provideTippyConfig,
  provideTippyLoader,
  tooltipVariation,
  withContextMenuVariation,
} from '@ngneat/helipopper/config';

/** A later tooltip always lies above an earlier one. */
let stackingLevel = 99999;

export function provideTooltips() {
  return [
    provideTippyLoader(() => import('tippy.js')),
    provideTippyConfig({
      defaultVariation: 'tooltip',
      // Hands out 99999 first, then 100000 and so on; the level is never lowered again.
      zIndexGetter: () => stackingLevel++,
      variations: {
        tooltip: tooltipVariation,
        popper: popperVariation,
        menu: { ...popperVariation, appendTo: 'parent', arrow: false, offset: [0, 0] },
        contextMenu: withContextMenuVariation(popperVariation),
        popperBorder: { ...popperVariation, theme: 'light-border' },
      },
    }),
  ];
}
