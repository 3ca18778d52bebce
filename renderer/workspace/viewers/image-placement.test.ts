/*
 * Checks the zoom and fit arithmetic against placements worked out by hand.
 */
import { expect, it } from 'vitest';
import { fitEntireImage, fitWidth, zoomAround } from './image-placement';

const VIEWPORT = { width: 1000, height: 800 };

it('centres what fits, and starts a tall image at its top', () => {
  // At zoom 0.5 the image is 250 high, which leaves (800 - 250) / 2 = 275 above it.
  expect(fitWidth({ width: 2000, height: 500 }, VIEWPORT)).toEqual({ zoom: 0.5, panX: 0, panY: 275 });
  expect(fitWidth({ width: 500, height: 2000 }, VIEWPORT)).toEqual({ zoom: 2, panX: 0, panY: 0 });
  expect(fitEntireImage({ width: 500, height: 2000 }, VIEWPORT)).toEqual({ zoom: 0.4, panX: 400, panY: 0 });
});

// The target 50 is cut to 20, so the ratio is 2 and panX becomes 130 - 2 * (130 - 30) = -70.
it('keeps the point under the anchor in place, also where the zoom meets its limit', () => {
  // The image's pixel (10, 5) lies at (130, 10).
  expect(zoomAround({ zoom: 10, panX: 30, panY: -40 }, 50, 130, 10)).toEqual({ zoom: 20, panX: -70, panY: -90 });
});
