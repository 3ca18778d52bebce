// The genome-wide plot is a study of the form: all that it draws is made up here.
import { GENOME_LENGTH, type GenomeSpan } from './genome-axis';

const POINTS = 300;

export function mockData({ start, end }: GenomeSpan, base: number, spread: number) {
  return Array.from({ length: POINTS }, (_, index) => {
    const position = start + (index * (end - start)) / POINTS;
    const wave = (Math.sin(position / 12_000_000) * spread) / 1.5;
    return { position, value: base + (Math.random() * 2 - 1) * spread + wave };
  });
}

export function generateRandomRanges(count: number): GenomeSpan[] {
  return Array.from({ length: count }, () => {
    const start = Math.random() * GENOME_LENGTH;
    return { start, end: start + 1_000_000 + Math.random() * 5_000_000 };
  });
}
