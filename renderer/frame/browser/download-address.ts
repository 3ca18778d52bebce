const FRAME_LIFE_MS = 60_000;

/**
 * Saves what the address answers as an attachment. A link to another origin would be a navigation: an error answer
 * would replace the page, and each click would cancel the download before it. So each gets a frame of its own.
 */
export function downloadAddress(document: Document, address: string): void {
  const frame = Object.assign(document.createElement('iframe'), { hidden: true, src: address });
  document.body.append(frame);
  // Taking it away before the answer has begun would stop the download.
  setTimeout(() => frame.remove(), FRAME_LIFE_MS);
}
