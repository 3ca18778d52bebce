/** A page may hold a thousand frames. */
const MAX_FRAMES = 500;

/**
 * Saves what the address answers as an attachment. A link to another origin would be a navigation: an error answer
 * would replace the page, and each click would cancel the download before it. So each gets a frame of its own.
 *
 * Taking a frame away before its answer has begun stops the download without a word, and nothing tells when that is:
 * the seventh large file waits until one of six has ended. So frames go only to make room.
 */
export function downloadAddress(document: Document, address: string, onRefused: () => void): void {
  const frames = document.querySelectorAll('iframe[data-download]');
  if (frames.length >= MAX_FRAMES) frames[0]?.remove();

  const frame = Object.assign(document.createElement('iframe'), { hidden: true, src: address });
  frame.toggleAttribute('data-download');
  frame.addEventListener('load', () => {
    // A download leaves its frame blank: anything else is an error page.
    if (frame.contentDocument?.URL === 'about:blank') return;
    frame.remove();
    onRefused();
  });
  document.body.append(frame);
}
