import { clamp } from '../../frame/format/clamp';

/** The image's pixel (x, y) is drawn at (panX + zoom * x, panY + zoom * y) of the viewport. */
export interface Placement {
  zoom: number;
  panX: number;
  panY: number;
}

export interface Size {
  width: number;
  height: number;
}

export const ZOOM_STEP = 1.15;
const MIN_ZOOM = 0.05;
const MAX_ZOOM = 20;

/** The point of the image under the anchor stays under it. */
export function zoomAround(from: Placement, target: number, anchorX: number, anchorY: number): Placement {
  const zoom = clamp(target, MIN_ZOOM, MAX_ZOOM);
  const ratio = zoom / from.zoom;
  return { zoom, panX: anchorX - ratio * (anchorX - from.panX), panY: anchorY - ratio * (anchorY - from.panY) };
}

/** A short image is centred; a tall one starts at its top. */
export function fitWidth(image: Size, viewport: Size): Placement {
  const zoom = viewport.width / image.width;
  return { zoom, panX: 0, panY: Math.max(0, (viewport.height - image.height * zoom) / 2) };
}

export function fitEntireImage(image: Size, viewport: Size): Placement {
  const zoom = Math.min(viewport.width / image.width, viewport.height / image.height);
  return { zoom, panX: (viewport.width - image.width * zoom) / 2, panY: (viewport.height - image.height * zoom) / 2 };
}
