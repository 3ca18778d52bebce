/** A fraction in percent with two decimals. "Very rare" and "never seen" are different evidence, so only 0 reads as 0. */
export function exactPercent(fraction: number): string {
  const percent = (fraction * 100).toFixed(2);
  return fraction > 0 && percent === '0.00' ? '<0.01%' : `${percent}%`;
}

/** The same for the screen, without a second decimal of 0. */
export function shortPercent(fraction: number | null | undefined): string {
  return fraction == null ? '—' : exactPercent(fraction).replace(/0%$/, '%');
}

/** With that many decimals, or with two digits where those would make a subclone's fraction read as 0. */
export function toFixedAboveZero(value: number, decimals: number): string {
  const fixed = value.toFixed(decimals);
  return value > 0 && Number(fixed) === 0 ? String(Number(value.toPrecision(2))) : fixed;
}
