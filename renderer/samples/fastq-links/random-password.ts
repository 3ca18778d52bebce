/**
 * Builds a password of 24 letters and digits from random bytes, drawing again for those it
 * discards.
 */
const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';
const LENGTH = 24;
/** Larger bytes would favour the first letters. */
const FAIR_BYTES = 256 - (256 % ALPHABET.length);

export function randomPassword(): string {
  let password = '';
  while (password.length < LENGTH) {
    for (const byte of crypto.getRandomValues(new Uint8Array(LENGTH - password.length))) {
      // 248 % 62 is 0, so 248 to 255 would give A to H an extra chance.
      if (byte < FAIR_BYTES) password += ALPHABET.charAt(byte % ALPHABET.length);
    }
  }
  return password;
}
