/** In pixels. */
const ROOM_OF_BORDER = 40;

/** A gene with hundreds of exons would be hidden behind their borders, so crowded ones are faint. */
export function borderOpacity(count: number, width: number): number {
  return Math.min(1, width / count / ROOM_OF_BORDER);
}
